#pragma once

#include <cstdint>

#include "events/event.h"

class BinaryUnit;

/// The hero's strength, constitution, agility or intelligence: what he began with, the points he has spent on
/// it, and what effects add.
class PlayerStat {
public:
    std::uint64_t Value() const;
    /// Without effects.
    std::uint64_t BaseValue() const;
    std::uint64_t PlayerValue() const { return player_value; }

    void Reset(std::uint64_t start_value);
    void IncValue(std::uint64_t delta);
    void DecValue(std::uint64_t delta);
    void ResetPlayerValue() { set_player_value(0); }
    void AddEffectsValue(std::uint64_t delta);
    void ResetEffectsValue() { effects_value = 0; }

    void Save(BinaryUnit& unit) const;
    bool Load(BinaryUnit& unit);

    GameEvent::Event<std::uint64_t>& EventBaseValue() { return event_base_value; }

private:
    static bool list_values(const auto& save, auto& stat) { return save(stat.init_value, stat.player_value); }
    void set_player_value(std::uint64_t value);

    std::uint64_t init_value = 0, player_value = 0, effects_value = 0;
    GameEvent::EventInvoker<std::uint64_t> event_base_value;
};
