/*
 * Finds the characters that an attack around the owner or a shot would reach. A physics overlap
 * gathers colliders, candidate maps them to characters, and a Sector and ray tests sift them. Each
 * check starts last_hits anew and sorts it, and the count it returns says how many entries
 * GetHitTarget may be asked for until the next check.
 */
#include "characters/combat/hit_detection.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "characters/character_base.h"
#include "core/math/directions.h"
#include "core/math/utils_math.h"
#include "rules/game_layer.h"

using namespace engine;
using namespace UtilsMath;

namespace {

/// A slice of the ground, seen from its tip.
struct Sector {
    // With angles 60 and -20, half_width is 40 and the middle lies at 20, got by turning the
    // second edge by 40. angle1 must be the larger one, or half_width is negative.
    Sector(Vec3 from, Vec3 direction, float angle1, float angle2)
        : tip(GetGroundedVector(from)), half_width((angle1 - angle2) / 2) {
        const Vec2 ahead = GetGroundedVector(GetMoveDirectionVector(direction));
        edge1 = RotateVector2D(ahead, glm::radians(angle1));
        edge2 = RotateVector2D(ahead, glm::radians(angle2));
        middle = RotateVector2D(edge2, glm::radians(half_width));
    }

    /// Also when only an edge grazes him.
    bool Touches(const CharacterBase& character, const Collider& collider) const {
        const Vec2 center = GetGroundedVector(character.Position());
        // Only the direction is tested, as the overlap has already limited the distance.
        if (Angle(Vec3(middle, 0), Vec3(center - tip, 0)) <= half_width) return true;
        // His middle is outside, but his body, taken as a circle as wide as the collider's bounds
        // along x, may still cross an edge.
        const float radius = collider.WorldBounds().extents.x;
        return RayCircleCast(center, radius, tip, edge1) || RayCircleCast(center, radius, tip, edge2);
    }

    Vec2 tip;
    float half_width;
    Vec2 edge1{0}, edge2{0}, middle{0};
};

}  // namespace

int HitDetection::CheckHits(Vec3 position, Vec3 direction, float height, float radius, float angle1,
                            float angle2, LayerMask hit_mask, bool only_target, HitDetectionMode mode) {
    num_hits = 0;
    const Sector sector(position, direction, angle1, angle2);
    std::array<Collider*, max_results> results;
    for (const Collider* collider :
         Physics::OverlapCapsule(position, position + kUp * height, radius, results, hit_mask)) {
        CharacterBase* const character = candidate(*collider, only_target);
        // A character can have several colliders, so without is_found he could be listed twice.
        if (!character || is_found(*character) || !sector.Touches(*character, *collider)) continue;
        // The ray test runs last, when the cheaper ones have passed.
        if (mode == HitDetectionMode::CheckObstacles && is_behind_obstacle(*character)) continue;
        add(*character);
    }
    sort();
    return num_hits;
}

int HitDetection::CheckShootHits(Vec3 shoot_point, Vec3 direction, float targeting_angle, float height,
                                 float range, LayerMask hit_mask, bool only_target) {
    num_hits = 0;
    const Sector sector(shoot_point, direction, targeting_angle, -targeting_angle);
    const float width = std::tan(glm::radians(targeting_angle)) * range;
    const Vec3 center{shoot_point.x + direction.x * range / 2, height / 2,
                      shoot_point.z + direction.z * range / 2};
    std::array<Collider*, max_results> results;
    for (const Collider* collider :
         Physics::OverlapBox(center, Vec3(width, height, range) / 2.f,
                             LookRotation(GetMoveDirectionVector(direction)), results, hit_mask)) {
        CharacterBase* const character = candidate(*collider, only_target);
        if (!character || !sector.Touches(*character, *collider) || !is_visible(shoot_point, *character))
            continue;
        add(*character);
        // candidate let through just his attack target, so there is nobody more to find.
        if (only_target) break;
    }
    sort();
    return num_hits;
}

// The ray may strike the owner's own collider, so that hit is skipped; the first other one in
// RayAll's order is returned.
std::optional<Physics::Hit> HitDetection::raycast_character(Vec3 origin, Vec3 direction,
                                                            float distance) const {
    std::array<Physics::Hit, max_results> buffer;
    for (const Physics::Hit& hit :
         Physics::RayAll(origin, direction, distance, buffer, {GameLayer::Player, GameLayer::Enemy}))
        if (hit.object != &owner.Object()) return hit;
    return {};
}

CharacterBase* HitDetection::GetHitTarget(int num) const {
    return last_hits.at(static_cast<std::size_t>(num)).target;
}

CharacterBase* HitDetection::candidate(const Collider& collider, bool only_target) const {
    auto* const character = collider.Object().FindAbove<CharacterBase>();
    // FindAbove gives null for things that belong to no character, and the checks skip null. With
    // only_target but no attack target nobody passes.
    if (character == &owner || (only_target && character != owner.AttackTarget())) return nullptr;
    return character;
}

bool HitDetection::is_behind_obstacle(const CharacterBase& character) const {
    const Vec3 from = owner.Position(), to = character.Position();
    // At a corner their bodies may touch although it stands between their middles.
    constexpr float kTouch = 0.05f;
    // Two bodies of radius 0.4 count as touching below 0.85 between their middles, and then no ray
    // is cast.
    if (std::hypot(to.x - from.x, to.z - from.z) < owner.Radius() + character.Radius() + kTouch) return false;
    // The ray rises on its way, so that low things don't stop a blow.
    const float waist = owner.Height() / 2;
    // For an owner of height 1.8 the ray climbs from y 0.9 to y 1.8 on its way.
    const Vec3 way{to.x - from.x, waist, to.z - from.z};
    return Physics::Ray({from.x, waist, from.z}, way, glm::length(way), GameLayer::Obstacles).has_value();
}

// One free line is enough: the first thing a ray strikes must belong to him, so another character
// in between hides that point.
bool HitDetection::is_visible(Vec3 shoot_point, const CharacterBase& character) const {
    const Vec3 feet = character.Position();
    const Vec3 waist = feet + kUp * character.Height() / 2.f, aside = kRight * character.Radius();
    const Vec3 points[] = {{feet.x, shoot_point.y, feet.z},
                           feet + kUp * 0.1f,
                           feet + kUp * character.Height(),
                           waist + aside,
                           waist - aside};
    return std::ranges::any_of(points, [&](Vec3 point) {
        const auto hit =
            Physics::Ray(shoot_point, point - shoot_point, glm::distance(owner.Position(), point));
        return hit && hit->object->IsBelow(character.Object());  // or his wall probe
    });
}

bool HitDetection::is_found(const CharacterBase& character) const {
    // Looks only at the first num_hits entries, because older results may remain behind them.
    return std::any_of(last_hits.begin(), last_hits.begin() + num_hits,
                       [&](const Hit& hit) { return hit.target == &character; });
}

void HitDetection::add(CharacterBase& character) {
    last_hits[static_cast<std::size_t>(num_hits++)] = {character,
                                                       SqrLength(character.Position() - owner.Position())};
}

void HitDetection::sort() {
    const CharacterBase* const first = owner.AttackTarget();
    // False sorts before true, so the attack target leads even when others are nearer: (false, 9)
    // comes before (true, 4). The rest follow by squared distance from the owner.
    std::ranges::sort(last_hits.begin(), last_hits.begin() + num_hits, {},
                      [&](const Hit& hit) { return std::pair(hit.target != first, hit.distance); });
}
