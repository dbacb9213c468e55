#pragma once

#include <cstdint>

#include "rules/balance/assist_parameters.h"

class BinaryUnit;
class ChestBase;
struct Damage;

/// Helps a player who struggles, without telling him: he is hit less, hits harder, and finds one more potion.
/// Each figure of the hero has its own; it does nothing until a dungeon starts it.
class AdaptiveAssist {
public:
    static constexpr float kMaxDamageReduction = 0.7f;

    void OnLevelStart(LevelDifficulty difficulty);
    void OnLevelComplete();
    /// A long attempt counts as a failed one in advance; a victory wipes that out.
    void Update();
    /// After each death of an enemy.
    void EvaluateInLevelAssist();

    void TryInjectExtraPotion(ChestBase& chest);
    void ModifyDamageToPlayer(Damage& damage) const;
    void ModifyDamageFromPlayer(Damage& damage) const;
    float GetCritChanceBonus() const;

    void Save(BinaryUnit& unit) const;
    bool Load(BinaryUnit& unit);

private:
    static bool list_values(const auto& save, auto& assist) {
        return save(assist.extra_drops_given_this_level, assist.retry_counted_this_attempt);
    }
    /// What both kinds of help add up to now.
    float sum(float for_each_retry, float in_level) const;

    AdaptiveAssistManager::AssistParameters config;  // all switched off where no help is allowed
    bool in_level_assist_active = false;
    double level_start_time = 0;  // seconds
    std::int32_t lose_streak = 0;

    std::int32_t extra_drops_given_this_level = 0;
    bool retry_counted_this_attempt = false;
};
