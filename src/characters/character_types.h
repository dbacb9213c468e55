#pragma once

#include <cstdint>
#include <functional>

/// The words in which fighters are given orders and answer them.

/// What happens to a fighter that others may wait for.
enum class CharacterCallback : std::int32_t {
    BattleEnter,
    BattleExit,
    MeleeAttackEnd,
    HitRecieve,
    Die,
    Resurrect,
    StunRecieve,  // he is thrown down
    BleedingRecieve,
    FractureRecieve,
    CritRecieve,
    MinionCallStart,
    MinionCallEnd,
    AttackComplete,
    Count
};

enum class CharacterStateType : std::int32_t {
    Idle,
    Move,
    Die,
    Collect,
    Battle,
    Knockdown,
    Knockout,
    IdleStun,
    StartHidden,
    CallMinions,
    Flip,
    MegaJump,
    InCage,
    TakeFromGround,
    Count
};

/// The side from which a blow comes.
enum class HitType : std::int32_t { Back, Forward, Right, Left };

enum class ActionResult : std::int32_t { Started, Done, Fail };
enum class AutoMovementResult : std::int32_t { Done, Stop, Fail };

// Each of them may be empty.
using OnActionResult = std::function<void(ActionResult)>;
using OnAutoMovementEnd = std::function<void(AutoMovementResult)>;
using OnPathLengthCalculated = std::function<void(bool found, float length)>;
