#pragma once

#include <string>
#include <string_view>

#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/text.h"
#include "gui/widgets/gui_button_base.h"

/// A button with a word in the player's language. It pales while it can't be used.
class GUIInteractableButton : public GUIButtonBase {
public:
    /// Both write its word anew.
    void Show() override;
    void Show(std::string_view lang);
    GameEvent::Event<>& EventClick() override { return event_click; }

    virtual void SetDisabled(bool disabled);
    /// Pale but still answering, so that the player can be told what he lacks.
    void SetFakeDisabled(bool disabled);

    /// For the next `Show`.
    void SetTextKey(std::string_view key) { textKey = key; }
    /// At once, until the next `Show`.
    void SetText(std::string_view key);

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Text> text;
    std::string textKey;
    engine::Ref<engine::CanvasGroup> canvasGroup;  // may be absent
    float normalAlpha = 1, disabledAlpha = 0.5f;
    GameEvent::EventInvoker<> event_click;
};
