#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "events/event.h"
#include "levels/generation/level_scheme.h"

/// Puts the chosen level together from its layout. Every choice is drawn from the seed in a fixed order, so
/// the same seed gives the same rooms, and the same ids to the objects that are saved.
///
/// `Generate` only asks for the pieces. When the last has arrived, `Update` builds the walkable ground and
/// sets the player down; until then he is switched off.
class LevelGenerator {
public:
    /// All that it makes hangs below the level's object, which must be the one that owns it.
    explicit LevelGenerator(engine::SceneObject& level) : level_object(level) {}

    /// With a new seed.
    void Generate();
    void Generate(std::int32_t seed);
    void Update();
    void PutPlayerAtStart() const;

    bool IsGenerationComplete() const { return is_generation_complete; }
    GameEvent::Event<>& EventComplete() { return event_complete; }
    std::int32_t GenerationSeed() const { return random_seed; }
    DungeonLevelType LevelType() const { return level_type; }
    // Around all cells and the origin, x and z.
    Vec2 MinLevelPosition() const { return min_level_position; }
    Vec2 MaxLevelPosition() const { return max_level_position; }

private:
    /// Where a piece goes.
    struct Place {
        engine::Ref<engine::SceneObject> parent;
        std::uint32_t first_id = 0;  // of its saved objects
        CellType cell_type = CellType::Normal;
        std::string connections{};
    };

    void lay_out();
    void lay_out_section(const LevelScheme::Section& section, std::uint32_t number);
    void lay_out_cell(const LevelScheme::Cell& cell);
    void request(const std::string& address, Place place);
    static void fit(engine::SceneObject& piece, const Place& place);
    void restore_order() const;
    void select_branches() const;

    engine::SceneObject& level_object;
    std::int32_t random_seed = 0;
    DungeonLevelType level_type = DungeonLevelType::SecretLibrary;
    Vec2 min_level_position{0}, max_level_position{0};

    std::vector<engine::Ref<engine::SceneObject>> cells, pieces;  // in the order of the layout
    std::int32_t level_parts_to_load = 0;
    bool need_generate_nav_mesh = false;  // all pieces have been asked for
    bool is_generation_complete = false;
    GameEvent::EventConnections data_load_connection;
    GameEvent::EventInvoker<> event_complete;
};
