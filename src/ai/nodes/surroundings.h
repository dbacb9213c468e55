#pragma once

#include <optional>

#include "core/engine_types.h"
#include "core/texts/ranges.h"

class AICharacter;

/// What the nodes ask about the room around their enemy.
namespace Surroundings {

/// A way counts as straight while it is longer than the straight line by no more than this.
inline constexpr float kMaxDetour = 0.3f;
inline constexpr float kCheckWayTime = 0.5f;  // seconds from one look at the way ahead to the next
inline constexpr int kPointTries = 11;        // random places, until one will do

float DistanceToBattleTarget(const AICharacter& ai);
/// Of length 1.
Vec3 DirectionToBattleTarget(const AICharacter& ai);
/// False without an interaction object.
bool IsInteractableBeyond(const AICharacter& ai, float distance);

/// No wall or furniture stands right before it on this side.
bool IsDirectionFree(const AICharacter& ai, Vec3 direction);
/// Walls, furniture and fighters on the straight way.
bool IsSomethingOnPath(const AICharacter& ai, Vec3 point);
/// Nothing but the target itself would stop a shot or a leap.
bool IsWayToBattleTargetClear(const AICharacter& ai);
/// How far it can walk backwards, up to this distance.
float FreeRunBehind(const AICharacter& ai, float distance);

/// The nearest ground on which it can walk.
std::optional<Vec3> NearestGround(const AICharacter& ai, Vec3 point, float radius);
/// A place at this distance from the battle target, this many degrees further round it, that it can reach in
/// a straight line. Nothing when a few tries find none.
std::optional<Vec3> FindPointAroundTarget(const AICharacter& ai, RangeFloat angle, RangeFloat distance);

}  // namespace Surroundings
