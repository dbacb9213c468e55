#include "rules/game_layer.h"

#include "engine/physics/physics.h"

namespace GameLayer {
namespace {

constexpr int kDefault = 0;  // gas, and other volumes that are for everybody
constexpr engine::LayerMask kSolid{Ground, Wall,     WallCameraIgnore, Door,
                                   Chest,  Obstacle, VisibleObstacle,  Shrine};

/// Whom the bodies of a layer meet besides all that is solid. No other layers take notice of each other.
struct Mover {
    Layer layer;
    engine::LayerMask meets;
};
constexpr Mover kMovers[] = {
    {Item, {}},
    {Player, {Enemy, EnemyProjectile, kDefault, PlayerTrigger, CameraFocusObject}},
    {Enemy, {Enemy, kDefault}},
    {EnemyProjectile, {}},
};

}  // namespace

void Apply() {
    engine::Layers::SetNames(engine::EnumWords<Layer>());
    for (int first = 0; first < 32; ++first)
        for (int second = first; second < 32; ++second) engine::Physics::SetCollides(first, second, false);
    for (const auto& [layer, meets] : kMovers)
        for (int other = 0; other < 32; ++other)
            if (kSolid.Has(other) || meets.Has(other)) engine::Physics::SetCollides(layer, other, true);
}

}  // namespace GameLayer
