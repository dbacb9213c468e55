#include "gui/hud/gui_move_stick.h"

#include "engine/animation/animator.h"

void GUIMoveStick::Show(Vec2 position) {
    if (!stickObject || !stickParentTransform) return;
    stickObject->SetActive(true);
    SetPosition(Vec2(0));
    if (position == Vec2(0))
        stickParentTransform->SetLocalPosition(Vec3(0));
    else
        stickParentTransform->SetPosition({position, 0});
    showAnimation.Play(0);
}

void GUIMoveStick::Hide() {
    if (stickObject) stickObject->SetActive(false);
}

void GUIMoveStick::SetPosition(Vec2 position) {
    if (stick) stick->SetLocalPosition({position, 0});
}

bool GUIMoveStick::StickInMaxCircle() const {
    return stick && stick->IsActive() && glm::length(stick->LocalPosition()) > minCircleRadius;
}

void GUIMoveStick::Describe(engine::Fields& fields) {
    fields("minCircleRadius", minCircleRadius);
    fields("maxCircleRadius", maxCircleRadius);
    fields("stickObject", stickObject);
    fields("stickParentTransform", stickParentTransform);
    fields("stick", stick);
    fields("showAnimation", showAnimation);
}

void GUITutorialMoveStick::Show(Mode mode) {
    if (!stickObject) return;
    stickObject->SetActive(true);
    auto* const animator = stickObject->Find<engine::Animator>();
    if (!animator) return;
    animator->SetRealTime(true);  // the help that it belongs to pauses the game
    animator->Set("IsShown", 1);
    animator->Set("Mode", static_cast<float>(mode));
}

void GUITutorialMoveStick::Hide() {
    if (stickObject) stickObject->SetActive(false);
}

void GUITutorialMoveStick::Describe(engine::Fields& fields) {
    fields("stickObject", stickObject);
}

void GUITutorialMoveStick::Created() {
    instance = this;
    Hide();
}
