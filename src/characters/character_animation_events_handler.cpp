#include "characters/character_animation_events_handler.h"

#include "characters/character_base.h"

void CharacterAnimationEventsHandler::OnAnimationEvent(engine::AnimationEvent& event) {
    if (!character) return;
    CharacterBase& fighter = *character;

    event("OnAttackStart", [&] { fighter.OnAttackStart(); });
    event("OnStartAttackSound", [&] { fighter.OnStartAttackSound(); });
    event("OnStartRangeAttackSound", [&] { fighter.OnStartRangeAttackSound(); });
    event("OnStartMove", [&](std::string_view hit) { fighter.OnStartMove(hit); });
    event("OnCheckAttackBlocked", [&](std::string_view type) { fighter.OnCheckAttackBlocked(type); });
    event("OnAttackHit", [&] { fighter.OnAttackHit(); });
    event("OnSimpleAttackHit", [&](std::string_view type) { fighter.OnSimpleAttackHit(type); });
    event("OnAreaHit", [&] { fighter.OnAreaHit(); });
    event("OnShoot", [&](std::string_view type) { fighter.OnShoot(type); });
    event("OpenComboWindow", [&] { fighter.OpenComboWindow(); });
    event("CloseBreakWindow", [&] { fighter.CloseBreakWindow(); });
    event("OnAttackComplete", [&] { fighter.OnAttackComplete(); });

    event("OnStepAnimation", [&] { fighter.OnStepAnimation(); });
    event("OnRunAnimation", [&] { fighter.OnRunAnimation(); });
    event("OnFall", [&] { fighter.OnFall(); });
    event("OnPlaySound3D", [&](std::string_view sound) { fighter.OnPlaySound3D(sound); });

    event("OnDeathAnimationComplete", [&] { fighter.OnDeathAnimationComplete(); });
    event("OnEnableCollision", [&] { fighter.OnEnableCollision(); });
    event("OnMinionsCallStart", [&] { fighter.OnMinionsCallStart(); });
    event("OnMinionsCallEnd", [&] { fighter.OnMinionsCallEnd(); });
    event("OnStartFlip", [&] { fighter.OnStartFlip(); });
    event("OnMegaJumpTakeoff", [&] { fighter.OnMegaJumpTakeoff(); });
    event("OnTakeFromGround", [&] { fighter.OnTakeFromGround(); });
}

void CharacterAnimationEventsHandler::Created() {
    character = Object().FindAbove<CharacterBase>();
}
