#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/animations/fade_canvas_group_animation.h"
#include "core/engine_types.h"
#include "engine/drawing/camera.h"
#include "engine/interface/image.h"
#include "rules/scene_load_type.h"

class BinaryUnit;

/// The dungeon's small map: a picture from above that scrolls with the hero, under a fog that opens where he
/// has been.
class GameMap : public engine::Component {
public:
    /// The fog is saved with the run. It exists without a map, since a level may load it before the HUD is
    /// there. Of a block that is cut short, what is left is taken over.
    static void Save(BinaryUnit& unit);
    static bool Load(BinaryUnit& unit);
    /// All is covered.
    static void Reset();
    /// Lifts the fog without changing it.
    static void SetAllMapShown(bool shown);

    void Show();
    void Hide();
    bool IsShown() const { return is_shown; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void on_scene_loaded(SceneLoadType type);
    void place_camera();
    void render();
    void follow(Vec3 position);

    static inline engine::Ref<GameMap> instance;

    engine::Ref<engine::Camera> mapCamera;    // cameras below it draw into the same picture
    engine::Ref<engine::Image> mapTexture;    // shows the camera's picture
    engine::Ref<engine::Rectangle> maskRect;  // holds picture and fog; scrolled and scaled
    engine::Ref<engine::Image> mapMask;
    std::vector<std::string> rerenderLevelActions;  // and triggers: after them a wall is gone
    float borderSize = 1;                           // metres around the level
    std::int32_t maskOpenRadius = 8;                // metres around the hero
    FadeCanvasGroupAnimation showAnimation;

    bool is_shown = false;
    Vec2 min_map_point{0};  // of the square that the camera sees
    float extent = 0;       // its side; 0 until the camera is placed
    std::optional<Vec3> last_player_position;
};

/// Turns the hero's arrow on the map.
class PlayerMapDirection : public engine::Component {
public:
    void Update() override;

private:
    float last_player_angle = 0;
};
