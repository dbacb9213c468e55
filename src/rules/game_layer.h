#pragma once

#include "engine/scene/layers.h"

/// The layers of the game's scene objects, for drawing, collisions and triggers.
namespace GameLayer {

enum Layer : int {
    Light = 3,
    Ground = 6,
    PlayerTrigger,
    Wall,
    Door,
    UICharacter,  // the figure in the inventory's window
    Item,
    Chest,
    NavMesh,
    Player,
    WallCameraIgnore,
    Enemy,
    EnemyWall,
    Obstacle,
    TownBuilding,
    Shrine,
    UIRender,
    TownClickObject,
    Minimap,
    CameraFocusObject,
    EnemyProjectile,
    DoorBlocker,
    PlayerDressedItem,
    EnemyDressedItem,
    VisibleObstacle,  // stops the body, not the eye
    PlayerWall,
};

inline constexpr engine::LayerMask Obstacles{Wall, Door, Chest, WallCameraIgnore, Obstacle, Shrine};

/// Tells the engine the layers' names and which of them meet. Before a scene is loaded.
void Apply();

}  // namespace GameLayer
