#include "ai/spawners/spawn_place.h"

#include <algorithm>
#include <random>

#include "ai/ai_manager.h"
#include "ai/character_info.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "core/math/scene_math.h"
#include "engine/ground/ground.h"
#include "engine/physics/physics.h"
#include "rules/balance/game_variables.h"
#include "rules/game_layer.h"

namespace SpawnPlace {
namespace {

std::mt19937 directions;

/// Any of a body that stands there.
bool is_seen(Vec3 place) {
    constexpr float kWide = 0.8f, kHigh = 1.8f;
    const Vec3 points[] = {{-kWide, 0, -kWide}, {kWide, 0, -kWide}, {-kWide, 0, kWide},
                           {kWide, 0, kWide},   {-kWide, kHigh, 0}, {kWide, kHigh, 0}};
    return std::ranges::any_of(
        points, [place](Vec3 offset) { return UtilsMath::IsWorldPointAtScreen(place + offset); });
}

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

std::optional<Vec3> WithinPlayersReach(Vec3 point, std::uint16_t info_id, float longest_way) {
    constexpr float kSearchRadius = 2;
    const CharacterInfo* info = AIManager::GetCharacterInfo(info_id);
    const Player* player = ActivePlayer();
    if (!info || !player) return {};
    const auto place = engine::Ground::Nearest(point, kSearchRadius, info->MoveAreas());
    if (!place) return {};
    const auto path = engine::Ground::FindPath(player->Position(), *place, info->MoveAreas());
    const bool is_near = path.status == engine::PathStatus::Complete && path.Length() <= longest_way;
    return is_near ? place : std::nullopt;
}

std::optional<Vec3> OutOfPlayersSight(std::uint16_t info_id) {
    constexpr float kNearest = 4, kFurthest = 13;
    const Player* player = ActivePlayer();
    if (!player) return {};
    const Vec3 side = RandomDirection();
    for (float distance = kNearest; distance <= kFurthest; ++distance) {
        for (float angle = 0; angle < 360; angle += 20) {
            const Vec3 point = player->Position() + distance * UtilsMath::Turned(side, angle);
            if (is_seen(point)) continue;
            const auto place = WithinPlayersReach(point, info_id, kFurthest);
            if (place && !is_seen(*place)) return place;
        }
    }
    return {};
}

}  // namespace SpawnPlace
