/*
 * Names the animator parameters once, so that the states which write them share the same keys. The
 * states pass them to set(), and the text of each key is what ties it to the animator. Being
 * inline, each key is one object for the whole program, however many sources include it.
 */
#pragma once

#include "engine/animation/controller.h"

/// The parameters by which fighters tell their animators what to play. An animator ignores those it lacks.
namespace AnimVars {

inline const engine::AnimatorKey Idle = "Idle";
inline const engine::AnimatorKey Move = "Move";
inline const engine::AnimatorKey Speed = "Speed";
inline const engine::AnimatorKey MoveSpeedMultiplier = "MoveSpeedMultiplier";
// MotionState writes -1 or 1 here, while the battle state slides gradually between the two. Speed
// carries only the magnitude.
inline const engine::AnimatorKey MoveForward = "MoveForward";
inline const engine::AnimatorKey MoveRight = "MoveRight";
inline const engine::AnimatorKey MoveMode = "MoveMode";
inline const engine::AnimatorKey TurnLoopBattle = "TurnLoopBattle";
// A turning step of the battle state, negative to the left.
inline const engine::AnimatorKey Rotation = "Rotation";
inline const engine::AnimatorKey RotationSpeedMultiplier = "RotationSpeedMultiplier";
// Idle, death and cage states all write this one, each with its own range, so the number has a
// meaning only together with the flag of the state.
inline const engine::AnimatorKey AnimationVariant = "AnimationVariant";
inline const engine::AnimatorKey AnimationSpeed = "AnimationSpeed";

// Stays set after the end of the battle state is requested, until a running attack is complete.
inline const engine::AnimatorKey BattleState = "BattleState";
inline const engine::AnimatorKey IsAttacking = "IsAttacking";
inline const engine::AnimatorKey IsFastAttack = "IsFastAttack";
inline const engine::AnimatorKey IsPowerAttack = "IsPowerAttack";
inline const engine::AnimatorKey Stomp = "Stomp";
inline const engine::AnimatorKey ComboClicks = "ComboClicks";
inline const engine::AnimatorKey AttackSpeed = "AttackSpeed";
inline const engine::AnimatorKey AttackPowerSpeed = "AttackPowerSpeed";
inline const engine::AnimatorKey HitBlocked = "HitBlocked";
// Spelling is part of the key here and in HitRecieved; changing the text would break the link to
// the animator's parameter.
inline const engine::AnimatorKey AttackBreaked = "AttackBreaked";
inline const engine::AnimatorKey IsBlocking = "IsBlocking";
inline const engine::AnimatorKey IsShieldInHand = "IsShieldInHand";

inline const engine::AnimatorKey HitRecieved = "HitRecieved";
inline const engine::AnimatorKey HitType = "HitType";
inline const engine::AnimatorKey Stagger = "Stagger";
inline const engine::AnimatorKey Knockdown = "Knockdown";
inline const engine::AnimatorKey Knockout = "Knockout";
inline const engine::AnimatorKey Die = "Die";

inline const engine::AnimatorKey Collect = "Collect";
inline const engine::AnimatorKey StartHidden = "StartHidden";
inline const engine::AnimatorKey CallMinions = "CallMinions";
inline const engine::AnimatorKey Flip = "Flip";
inline const engine::AnimatorKey InCage = "InCage";
inline const engine::AnimatorKey TakeFromGround = "TakeFromGround";

}  // namespace AnimVars
