/*
 * Sums a stat's parts on request, and raises the event for the base when the spent points are set
 * or a save is loaded, while effects change the value silently.
 */
#include "characters/stats/player_stat.h"

#include "core/math/amounts.h"
#include "core/save/binary_unit.h"
#include "core/save/saved_values.h"

std::uint64_t PlayerStat::Value() const {
    return Amounts::Add(BaseValue(), effects_value);
}

std::uint64_t PlayerStat::BaseValue() const {
    return Amounts::Add(init_value, player_value);
}

void PlayerStat::Reset(std::uint64_t start_value) {
    // The start value goes in first, because ResetPlayerValue raises the event with the new base.
    init_value = start_value;
    ResetEffectsValue();
    ResetPlayerValue();
}

void PlayerStat::IncValue(std::uint64_t delta) {
    set_player_value(Amounts::Add(player_value, delta));
}

void PlayerStat::DecValue(std::uint64_t delta) {
    set_player_value(Amounts::Subtract(player_value, delta));
}

void PlayerStat::AddEffectsValue(std::uint64_t delta) {
    effects_value = Amounts::Add(effects_value, delta);
}

void PlayerStat::Save(BinaryUnit& unit) const {
    list_values(SaveWriter(unit.Stream()), *this);
}

bool PlayerStat::Load(BinaryUnit& unit) {
    // Effects aren't part of the save and stay as they are. Listeners hear of the base only after
    // a successful read.
    if (!list_values(SaveReader(unit.Stream()), *this)) return false;
    event_base_value.Run(BaseValue());
    return true;
}

void PlayerStat::set_player_value(std::uint64_t value) {
    player_value = value;
    event_base_value.Run(BaseValue());
}
