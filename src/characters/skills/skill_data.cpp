/*
 * Moves one skill through its levels and keeps the hero's effects in step. Each change of level
 * runs apply_effects, which swaps the old effect list for a new one at the player's effects
 * manager; raising and resetting then tell the listeners, while loading doesn't raise the level
 * event. Status bits change through set_status, except that Load reads them straight into flags.
 */
#include "characters/skills/skill_data.h"

#include <algorithm>

#include "characters/game_player.h"
#include "characters/skills/skill_info.h"
#include "core/save/binary_unit.h"
#include "core/save/saved_values.h"
#include "town/masteries/mastery_data.h"

bool SkillData::IsMaxLevel() const {
    return level >= info.MaxLevel();
}

bool SkillData::CanBeImproved() const {
    if (IsMaxLevel()) return false;
    const auto needs = info.GetRequirements(level + 1);
    // At level 2 the needs are those of level 3. A root has no parent, so the mastery alone
    // decides.
    return mastery.Level() >= needs.MasteryLevel && (!parent || parent->level >= needs.ParentSkillLevel);
}

void SkillData::IncreaseLevel(std::int32_t points_used) {
    ++level;
    skill_points += points_used;
    apply_effects();
    event_level_changed.Run(level);
}

/// The mastery hears of the level and unlocks what it can; the lock comes after that.
void SkillData::ResetSkillPoints() {
    level = skill_points = 0;
    apply_effects();
    event_level_changed.Run(level);
    set_status(SkillStatus::Locked, true);
}

void SkillData::TryUnlock() {
    if (CanBeImproved()) set_status(SkillStatus::Locked, false);
}

std::string SkillData::Description() const {
    std::string text;
    for (const auto& effect : effects) text += effect->Description() + "\n";
    return text;
}

std::string SkillData::NextLevelDescription() const {
    std::string text;
    for (const auto& effect : effects) text += effect->AdditionalDescription() + "\n";
    return text;
}

void SkillData::Save(BinaryUnit& unit) const {
    list_values(SaveWriter(unit.Stream()), *this);
}

bool SkillData::Load(BinaryUnit& unit) {
    const bool is_read = list_values(SaveReader(unit.Stream()), *this);
    // A saved level outside the definition is pulled back: 7 of 5 becomes 5, and -2 becomes 0.
    level = std::max(std::min(level, info.MaxLevel()), 0);
    skill_points = std::max(skill_points, 0);
    apply_effects();
    return is_read;
}

void SkillData::set_status(SkillStatus status, bool is_set) {
    if (HasStatus(status) == is_set) return;
    // The test above has shown that the bit differs, so toggling it gives the wanted state.
    flags ^= static_cast<std::uint8_t>(status);
    event_status_changed.Run();
}

void SkillData::apply_effects() {
    using enum CharacterEffectsManager::RecalculateMode;
    auto& manager = PlayerProfile::GamePlayer().PlayerEffectsManager();
    // The manager gets the old list before it is emptied. If a new list follows, recalculation
    // waits for AddEffects; at level 0 none follows, so it happens here.
    manager.RemoveEffects(effects, level > 0 ? DontRecalculate : Recalculate);
    effects.ClearEffects();
    if (level == 0) return;
    effects = info.Effects().CreateDataList(level, CharacterEffectInfo::EffectMagicType::Simple,
                                            CharacterGroup::Unknown);
    manager.AddEffects(effects, Recalculate);
}
