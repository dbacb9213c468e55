#include "ai/spawners/spawn_place.h"

#include <random>

#include "ai/ai_manager.h"
#include "ai/character_info.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "engine/ground/ground.h"
#include "engine/physics/physics.h"
#include "rules/balance/game_variables.h"
#include "rules/game_layer.h"

namespace SpawnPlace {
namespace {

std::mt19937 directions;

}  // namespace

void Reset() {
    directions.seed();
}

Player* ActivePlayer() {
    Player* const player = GamePlayer::Player();
    return player && player->Object().IsActive() ? player : nullptr;
}

bool IsPlayerNear(const engine::SceneObject& spawner) {
    const Player* player = ActivePlayer();
    return player && UtilsMath::SqrLength(player->Position() - spawner.Position()) <=
                         GameVariables::AI.SpawnRadiusSqr();
}

Vec3 OnGround(const engine::SceneObject& spawner) {
    const auto hit = engine::Physics::Ray(spawner.Position(), -engine::kUp, 1, {GameLayer::Ground});
    return hit ? hit->point : spawner.Position();
}

Vec3 RandomDirection() {
    return UtilsMath::Turned(engine::kForward, std::uniform_real_distribution<float>(0, 360)(directions));
}

std::optional<Vec3> WithinPlayersReach(Vec3 point, std::uint16_t info_id) {
    constexpr float kSearchRadius = 2;
    const CharacterInfo* info = AIManager::GetCharacterInfo(info_id);
    const Player* player = ActivePlayer();
    if (!info || !player) return {};
    const auto place = engine::Ground::Nearest(point, kSearchRadius, info->MoveAreas());
    if (!place) return {};
    const auto path = engine::Ground::FindPath(player->Position(), *place, info->MoveAreas());
    return path.status == engine::PathStatus::Complete ? place : std::nullopt;
}

}  // namespace SpawnPlace
