/*
 * Runs effects that fade in, stay for their lifetime, fade out and then release themselves.
 * Enabling restarts the timer and both animations, so an object can be used repeatedly. The end of
 * the reversed fade, and not the timer, triggers the release. Sprite effects add a second stage:
 * their parts start moving when the main movement has ended.
 */
#include "items/vfx/vfx_fading_effect.h"

#include <utility>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/animations/alpha_animations.h"
#include "core/animations/position_animation.h"
#include "engine/scene/clock.h"
#include "gui/cameras/game_camera.h"

using AnimationAction = AnimationBase::AnimationAction;

void FaceCamera(engine::SceneObject& turned) {
    const engine::Camera* const camera = GameCamera::GetCurrentCamera();
    const Player* const player = GamePlayer::Player();
    // The direction runs from the player to the camera, not from the turned object, so everything
    // turned this way stands parallel wherever it is.
    if (camera && player)
        turned.SetRotation(engine::LookRotation(camera->Object().Position() - player->Position()));
}

VFXFadingEffect::VFXFadingEffect(std::unique_ptr<AnimationBase> fade)
    : showAnimation(std::move(fade)), positionAnimation(std::make_unique<PositionAnimation>()) {}

void VFXFadingEffect::Describe(engine::Fields& fields) {
    fields("lifeTime", lifeTime);
    fields("objectTransform", objectTransform);
    fields("showAnimation", showAnimation);
    fields("positionAnimation", positionAnimation);
}

void VFXFadingEffect::Created() {
    showAnimation->EventAction().Connect(connections, [this](AnimationAction action) {
        // The fade in ends with the same event, so the direction has to be checked, or the effect
        // would go as soon as it was fully visible.
        const bool is_faded_out = action == AnimationAction::Ended && showAnimation->IsReversed();
        if (is_faded_out) AssetsManager::Release(Object());
    });
}

void VFXFadingEffect::Enabled() {
    life_timer = 0;
    for (const auto& animation : {positionAnimation.get(), showAnimation.get()}) {
        // Reset before playing, because a used effect was left faded out and moved.
        animation->ToStartValue();
        animation->Play();
    }
}

void VFXFadingEffect::Update() {
    showAnimation->Update();
    positionAnimation->Update();
    // The fade above may just have released the object. Once the life is over, this also keeps the
    // fade out from being started again in every update.
    if (!Object().IsActive() || life_timer > lifeTime) return;
    life_timer += engine::Clock::Delta();
    // With a lifetime of 2 and steps of 0.5, the timer at 2.0 isn't over yet; the fade starts in
    // the step that reaches 2.5.
    if (life_timer > lifeTime) showAnimation->PlayReverse();
    if (objectTransform) FaceCamera(*objectTransform);
}

VFXTextEffect::VFXTextEffect() : VFXFadingEffect(std::make_unique<TextAlphaAnimation>()) {}

VFXSpritesEffect::VFXSpritesEffect() : VFXFadingEffect(std::make_unique<SpriteRenderersAlphaAnimation>()) {}

void VFXSpritesEffect::Describe(engine::Fields& fields) {
    VFXFadingEffect::Describe(fields);
    fields("partsPositionAnimations", partsPositionAnimations);
}

void VFXSpritesEffect::Created() {
    VFXFadingEffect::Created();
    positionAnimation->EventAction().Connect(connections, [this](AnimationAction action) {
        // Other events of the movement, such as its start, must not set the parts going.
        if (action != AnimationAction::Ended) return;
        for (const auto& part : partsPositionAnimations) part->Play();
    });
}

void VFXSpritesEffect::Enabled() {
    // The parts go back to their start before the main movement begins, and wait there until it
    // ends.
    for (const auto& part : partsPositionAnimations) part->ToStartValue();
    VFXFadingEffect::Enabled();
}

void VFXSpritesEffect::Update() {
    VFXFadingEffect::Update();
    for (const auto& part : partsPositionAnimations) part->Update();
}
