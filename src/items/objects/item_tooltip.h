#pragma once

#include <memory>

#include "characters/i_interactable.h"
#include "core/animations/animation_base.h"
#include "engine/drawing/world_text.h"

/// Names the selected thing, floating over it, when the player wants names to be shown.
class ItemTooltip : public engine::Component {
public:
    ItemTooltip();

    void Describe(engine::Fields& fields) override;
    void Started() override;
    void Update() override;

private:
    void show(const IInteractable& interactable);
    void hide();
    void keep_off_his_face();

    engine::Ref<engine::SceneObject> rotateObject;  // the part that faces the camera
    std::unique_ptr<AnimationBase> showAnimation;
    engine::Ref<engine::WorldText> tooltip_text;
    Vec3 text_place{0};  // where it stands if the hero isn't in the way
    engine::Ref<IInteractable> last_interactable;
    bool is_shown = false;
};
