#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "core/engine_types.h"
#include "engine/physics/physics.h"
#include "engine/scene/ref.h"

class CharacterBase;

/// Finds whom a fighter's blow reaches, and whom he sees. His attack target comes first, then the others by
/// distance. Each search forgets the last one's finds. Angles are degrees.
class HitDetection {
public:
    enum class HitDetectionMode : std::int32_t { SkipObstacles, CheckObstacles };
    static constexpr int max_results = 10;

    explicit HitDetection(const CharacterBase& searcher) : owner(searcher) {}

    /// In a sector around `position`, whose edges are the direction turned left by each angle.
    int CheckHits(Vec3 position, Vec3 direction, float height, float radius, float angle1, float angle2,
                  engine::LayerMask hit_mask, bool only_target, HitDetectionMode mode);
    /// Ahead, up to `targeting_angle` to each side, and not hidden behind anything.
    int CheckShootHits(Vec3 shoot_point, Vec3 direction, float targeting_angle, float height, float range,
                       engine::LayerMask hit_mask, bool only_target);

    /// The nearest hit on another fighter along a ray. It leaves the finds alone.
    std::optional<engine::Physics::Hit> raycast_character(Vec3 origin, Vec3 direction, float distance) const;

    int NumHits() const { return num_hits; }
    CharacterBase* GetHitTarget(int num) const;

private:
    struct Hit {
        engine::Ref<CharacterBase> target;
        float distance = 0;  // squared
    };

    CharacterBase* candidate(const engine::Collider& collider, bool only_target) const;
    bool is_behind_obstacle(const CharacterBase& character) const;
    bool is_visible(Vec3 shoot_point, const CharacterBase& character) const;
    bool is_found(const CharacterBase& character) const;
    void add(CharacterBase& character);
    void sort();

    const CharacterBase& owner;
    std::array<Hit, max_results> last_hits;
    int num_hits = 0;
};
