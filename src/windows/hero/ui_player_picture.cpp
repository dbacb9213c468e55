#include "windows/hero/ui_player_picture.h"

#include "engine/interface/image.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_camera_picture.h"
#include "windows/hero/ui_player.h"

namespace {
engine::Ref<UIPlayerRotator> rotator;
}

void UIPlayerPicture::LateUpdate() {
    UIPlayer* const figure = UIPlayer::Instance();
    GUIParts::ShowCamera(Object().Find<engine::Image>(), figure ? figure->FigureCamera() : nullptr);
}

void UIPlayerRotator::EnableAutoRotation(float speed) {
    if (!rotator) return;
    rotator->auto_rotation_speed = speed;
    rotator->is_auto_rotation_on = true;
}

void UIPlayerRotator::DisableAutoRotation() {
    if (rotator) rotator->is_auto_rotation_on = false;
}

void UIPlayerRotator::Describe(engine::Fields& fields) {
    fields.Optional("UIPlayerTransform", UIPlayerTransform);
    fields.Optional("hudRect", hudRect);
    fields("playerRotationSpeed", playerRotationSpeed);
}

void UIPlayerRotator::Enabled() {
    rotator = this;
}

void UIPlayerRotator::Update() {
    if (is_auto_rotation_on) turn(-auto_rotation_speed);
}

void UIPlayerRotator::Dragged(const engine::PointerEvent& event) {
    turn(event.moved.x * playerRotationSpeed * (hudRect ? hudRect->LocalScale().x : 1));
}

void UIPlayerRotator::turn(float speed) {
    if (!UIPlayerTransform && UIPlayer::Instance()) UIPlayerTransform = UIPlayer::Instance()->Object();
    if (!UIPlayerTransform) return;
    const Quat step = glm::angleAxis(glm::radians(speed * engine::Clock::RealDelta()), -engine::kUp);
    UIPlayerTransform->SetLocalRotation(glm::normalize(step * UIPlayerTransform->LocalRotation()));
}
