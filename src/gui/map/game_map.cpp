/*
 * Shows a picture of the level from above and scrolls it so that the hero's place stays put in the
 * frame, while a fog mask opens around him. Loading a dungeon places the camera and takes the
 * picture; after that it is taken again only when a door opens or a listed level event comes.
 * Update calls follow once the hero has moved far enough. The fog is shared by the whole program
 * and is saved and loaded apart from the component.
 */
#include "gui/map/game_map.h"

#include <algorithm>
#include <cmath>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "core/math/utils_math.h"
#include "core/save/binary_unit.h"
#include "engine/base/numbers.h"
#include "gui/input/game_controls.h"
#include "gui/map/fog_mask.h"
#include "levels/level.h"
#include "levels/level_events.h"
#include "levels/objects/door.h"
#include "rules/game_state.h"

namespace {

constexpr float kMoveEps = 0.1f;            // metres
constexpr float kReferenceWorldSize = 150;  // metres that the picture shows at its own size
constexpr float kAngleEps = 1;

// Carries over from level to level until it is cleared or loaded. The map image holds its texture,
// so a load before or after Created shows alike.
FogMask fog;

/// Halves go to the even neighbour. Far outside of the mask all numbers mean the same.
int to_pixels(float share) {
    return engine::ToInteger<std::int16_t>(std::nearbyint(share * FogMask::kSize)).value_or(0);
}

}  // namespace

void GameMap::Save(BinaryUnit& unit) {
    fog.Save(unit.Stream());
}

bool GameMap::Load(BinaryUnit& unit) {
    return fog.Load(unit.Stream());
}

void GameMap::Reset() {
    fog.Clear();
}

void GameMap::SetAllMapShown(bool shown) {
    // Not remembered: without a map this does nothing, and a map created later starts with its
    // mask as the template has it.
    if (instance && instance->mapMask) instance->mapMask->SetEnabled(!shown);
}

void GameMap::Show() {
    is_shown = true;
    showAnimation.Play();
}

void GameMap::Hide() {
    is_shown = false;
    showAnimation.PlayReverse();
}

void GameMap::Describe(engine::Fields& fields) {
    fields("mapCamera", mapCamera);
    fields("mapTexture", mapTexture);
    fields("maskRect", maskRect);
    fields("mapMask", mapMask);
    fields("rerenderLevelActions", rerenderLevelActions);
    fields("borderSize", borderSize);
    fields("maskOpenRadius", maskOpenRadius);
    fields("showAnimation", showAnimation);
}

void GameMap::Created() {
    // By the level's kind: as the program's first scene it is no dungeon yet, but waits for the save game.
    const bool has_map = Level::Instance() && !Level::Instance()->IsArenaLevel();
    // Leaves before instance is set, so the static calls pass over a level without a map.
    if (!has_map || !mapCamera || !mapTexture || !maskRect) return Object().SetActive(false);
    instance = this;
    mapTexture->SetTexture(mapCamera->Target());
    if (mapMask) {
        mapMask->SetTexture(fog.Texture());
        // While all fades in or out, a fog as thin as the rest would let through what it hides.
        engine::Color dense = mapMask->GetColor();
        dense.a = 16;
        mapMask->SetColor(dense);
    }
    GameState::EventSceneLoaded().Connect(connections, [this](SceneLoadType type) { on_scene_loaded(type); });
    Door::EventDoorOpened().Connect(connections, [this] { render(); });
    LevelEvents::ConnectToBoth(connections, [this](std::string_view name) {
        if (std::ranges::find(rerenderLevelActions, name) != rerenderLevelActions.end()) render();
    });
}

void GameMap::Update() {
    showAnimation.Update();
    const Player* const player = GamePlayer::Player();
    if (extent <= 0 || !player) return;
    const Vec3 position = player->Position();
    // Measured from the place last followed, not from the last frame, so slow steps add up until
    // they count.
    if (!last_player_position || glm::distance(position, *last_player_position) >= kMoveEps) follow(position);
}

void GameMap::on_scene_loaded(SceneLoadType type) {
    if (type != SceneLoadType::NewDungeon && type != SceneLoadType::SavedDungeon) return;
    // A saved dungeon keeps the fog that Load has brought.
    if (type == SceneLoadType::NewDungeon) fog.Clear();
    place_camera();
    render();
}

void GameMap::place_camera() {
    const Level* const level = Level::Instance();
    if (!level) return;
    const Vec2 low = level->MinLevelPosition(), high = level->MaxLevelPosition();
    const Vec2 center = (low + high) / 2.0f;
    // The longer side counts, so the view is a square around the whole level. From (0, 0) to (98,
    // 58) with a border of 1, extent is 100 and min_map_point is (-1, -21).
    extent = std::max(high.x - low.x, high.y - low.y) + 2 * borderSize;
    min_map_point = center - extent / 2;
    // Makes the next Update follow even a hero who stands still, since scroll and fog depend on
    // the new extent.
    last_player_position.reset();

    engine::SceneObject& eye = mapCamera->Object();
    eye.SetPosition({center.x, eye.Position().y, center.y});
    for (engine::Camera* camera : eye.FindAllBelow<engine::Camera>()) camera->straightHeight = extent;
    maskRect->Object().SetLocalScale(Vec3(extent / kReferenceWorldSize));
}

void GameMap::render() {
    for (engine::Camera* camera : mapCamera->Object().FindAllBelow<engine::Camera>()) {
        camera->SetTarget(mapCamera->Target());
        camera->Request();
    }
}

void GameMap::follow(Vec3 position) {
    last_player_position = position;
    // Gives his share of the square: with an extent of 100 and the corner at (-1, -21), a hero at
    // (49, 29) is at (0.5, 0.5). That is pixel (128, 128) of the fog, and a radius of 8 metres
    // becomes 20 pixels.
    const Vec2 place = (UtilsMath::GetGroundedVector(position) - min_map_point) / extent;
    const float width = engine::Rectangle::For(mapTexture->Object()).Size().x;
    // The scale that place_camera gave maskRect has to be in the shift too: at an extent of 100
    // and a width of 300, a share of 0.5 moves it by -100.
    maskRect->SetAnchoredPosition(-place * width * extent / kReferenceWorldSize);
    fog.Open({to_pixels(place.x), to_pixels(place.y)},
             to_pixels(static_cast<float>(maskOpenRadius) / extent));
}

void PlayerMapDirection::Update() {
    const Player* const player = GamePlayer::Player();
    if (!player) return;
    const float angle = UtilsMath::SignedAngle(player->CurrentDirection(), GameControls::DirectionNorth);
    // Compared with the angle last shown, so a slow turn still gets through once it adds up to 1.
    if (std::abs(angle - last_player_angle) < kAngleEps) return;
    last_player_angle = angle;
    Object().SetLocalRotation(engine::FromEuler({0, 0, angle}));
}
