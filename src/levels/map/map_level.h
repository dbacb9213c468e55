#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "core/save/binary_unit.h"

/// A point of the world map. It shows one level at a time, and completing that reveals further points.
class MapLevel {
public:
    enum class State : std::uint8_t { Hidden, NeedShow, Shown };

    /// The element "Level". Throws an AssetLoadException.
    void Load(const XmlNode& element);

    std::uint16_t Id() const { return id; }
    std::uint16_t LevelId() const { return level_id; }
    /// Another level than before draws attention.
    void SetLevel(std::uint16_t new_level_id);
    State CurrentState() const { return state; }
    void SetState(State new_state) { state = new_state; }
    /// A hidden one will appear when the map is opened next.
    void Reveal();
    bool IsMarked() const { return is_marked; }
    void SetMarked(bool marked) { is_marked = marked; }

    void OnLevelComplete();
    /// As in a new game.
    void SetToDefault();

    void Save(BinaryUnit& unit) const;
    /// Changes nothing when the unit holds too little.
    bool Load(BinaryUnit& unit);

    /// `Hidden` for an unknown word.
    static State GetLevelState(std::string_view text);

private:
    static bool list_values(const auto& save, auto& point) {
        return save(point.state, point.level_id, point.is_marked);
    }

    std::uint16_t id = 0;
    std::uint16_t default_level_id = 0;
    State default_state = State::Hidden;
    std::vector<std::uint16_t> open_map_levels;

    std::uint16_t level_id = 0;
    State state = State::Hidden;
    bool is_marked = true;
};
