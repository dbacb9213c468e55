#pragma once

#include <cstdint>
#include <optional>

#include "core/engine_types.h"
#include "engine/scene/scene_object.h"

class Player;

/// Where and when something new is put into a level.
namespace SpawnPlace {

void Reset();

/// Null also while the level is being built: he has a position then, but it means nothing yet.
Player* ActivePlayer();
/// Within the spawn radius, its border included.
bool IsPlayerNear(const engine::SceneObject& spawner);

/// The floor up to 1 m below the spawner, else the spawner's own position.
Vec3 OnGround(const engine::SceneObject& spawner);
/// Level and of length 1. It takes nothing from the game's random streams.
Vec3 RandomDirection();
/// Ground near the point on which this kind of enemy can stand, and to which the player could walk.
std::optional<Vec3> WithinPlayersReach(Vec3 point, std::uint16_t info_id);

}  // namespace SpawnPlace
