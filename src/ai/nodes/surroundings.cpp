#include "ai/nodes/surroundings.h"

#include <array>

#include "ai/controllers/ai_character.h"
#include "characters/character_base.h"
#include "core/math/directions.h"
#include "core/math/utils_math.h"
#include "engine/ground/ground.h"
#include "engine/physics/physics.h"
#include "rules/game_layer.h"

namespace Surroundings {
namespace {

using engine::kUp;
using engine::LayerMask;
namespace Physics = engine::Physics;

constexpr LayerMask obstacles_and(LayerMask more) {
    more.bits |= GameLayer::Obstacles.bits;
    return more;
}
constexpr LayerMask kObstaclesAndEnemies = obstacles_and({GameLayer::Enemy});
constexpr LayerMask kObstaclesAndFighters = obstacles_and({GameLayer::Enemy, GameLayer::Player});

constexpr float kRayHeight = 0.1f;

/// With a ball as wide as the enemy, rolling on the floor.
bool bumps_on_way(const AICharacter& ai, Vec3 point, LayerMask layers) {
    const float radius = ai.WallRadius();
    const Vec3 way = point - ai.Position();
    return Physics::SweepSphere(ai.Position() + kUp * radius, radius, UtilsMath::Normalized(way),
                                glm::length(way) - radius, layers)
        .has_value();
}

std::optional<Vec3> try_point_around_target(const AICharacter& ai, RangeFloat angle, RangeFloat distance) {
    const Vec3 target = ai.BattleTargetPosition();
    const Vec3 side =
        UtilsMath::Turned(UtilsMath::GetMoveDirectionVector(ai.Position() - target), angle.Rand());
    const auto point = NearestGround(ai, target + side * distance.Rand(), 1);
    return point && !IsSomethingOnPath(ai, *point) ? point : std::nullopt;
}

}  // namespace

float DistanceToBattleTarget(const AICharacter& ai) {
    return glm::distance(ai.BattleTargetPosition(), ai.Position());
}

Vec3 DirectionToBattleTarget(const AICharacter& ai) {
    return UtilsMath::Normalized(ai.BattleTargetPosition() - ai.Position());
}

bool IsInteractableBeyond(const AICharacter& ai, float distance) {
    const IInteractable* interactable = ai.Interactable();
    return interactable && glm::distance(interactable->Position(), ai.Position()) > distance;
}

bool IsDirectionFree(const AICharacter& ai, Vec3 direction) {
    const CharacterBase* own = ai.CurrentCharacter();
    if (!own) return false;
    const float radius = own->Radius();
    const Vec3 side = glm::cross(direction, kUp) * 0.9f * radius;
    const Vec3 middle = ai.Position() + kUp * kRayHeight;
    std::array<Physics::Hit, 2> buffer;
    for (const Vec3 start : {middle - side, middle, middle + side}) {
        for (const auto& hit :
             Physics::RayAll(start, direction, 1.5f * radius, buffer, GameLayer::Obstacles)) {
            const auto* carrier = hit.object->FindAbove<CharacterBase>();
            if (!carrier || (carrier != own && carrier != ai.BattleTarget())) return false;
        }
    }
    return true;
}

bool IsSomethingOnPath(const AICharacter& ai, Vec3 point) {
    return bumps_on_way(ai, point, kObstaclesAndFighters);
}

bool IsWayToBattleTargetClear(const AICharacter& ai) {
    return !bumps_on_way(ai, ai.BattleTargetPosition(), kObstaclesAndEnemies);
}

float FreeRunBehind(const AICharacter& ai, float distance) {
    const CharacterBase* own = ai.CurrentCharacter();
    if (!own) return 0;
    const auto hit = Physics::Ray(ai.Position() + kUp * kRayHeight, -ai.CurrentDirection(),
                                  distance + 1.1f * own->Radius(), kObstaclesAndEnemies);
    return hit ? hit->distance - own->Radius() : distance;
}

std::optional<Vec3> NearestGround(const AICharacter& ai, Vec3 point, float radius) {
    const CharacterBase* own = ai.CurrentCharacter();
    return own ? engine::Ground::Nearest(point, radius, own->MoveAreas()) : std::nullopt;
}

std::optional<Vec3> FindPointAroundTarget(const AICharacter& ai, RangeFloat angle, RangeFloat distance) {
    if (!ai.BattleTarget() || !ai.CurrentCharacter()) return {};
    for (int i = 0; i < kPointTries; ++i)
        if (const auto point = try_point_around_target(ai, angle, distance)) return point;
    return {};
}

}  // namespace Surroundings
