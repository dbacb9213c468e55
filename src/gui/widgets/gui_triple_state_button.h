#pragma once

#include "engine/interface/image.h"
#include "engine/interface/pointer.h"
#include "gui/widgets/gui_button_base.h"

/// The three pictures of a `GUITripleStateButton`; each may be absent.
struct TSBSpriteList {
    engine::Asset<engine::Sprite> mainSprite, activeSprite, disabledSprite;

    void Describe(engine::Fields& fields);
};

/// A button that is a picture: a plain one, one for when it is chosen or pressed, one for when it is
/// disabled.
class GUITripleStateButton : public GUIButtonBase,
                             public engine::IPressHandler,
                             public engine::IClickHandler {
public:
    GameEvent::Event<>& EventClick() override { return event_click; }

    /// Chosen, as the open one of some tabs is.
    void SetActive(bool active);
    void SetDisabled(bool disabled);
    void SetSpriteList(const TSBSpriteList& list);

    void Describe(engine::Fields& fields) override;
    void PointerPressed(const engine::PointerEvent&) override;
    void PointerReleased(const engine::PointerEvent&) override;
    void PointerClicked(const engine::PointerEvent&) override;

private:
    bool answers() const;
    void choose_sprite();
    void show(const engine::Asset<engine::Sprite>& sprite);

    engine::Ref<engine::Image> image;
    TSBSpriteList sprites;
    bool is_active = false, is_disabled = false;
    GameEvent::EventInvoker<> event_click;
};
