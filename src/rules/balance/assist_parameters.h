#pragma once

#include <cstdint>

#include "rules/balance/difficulty_manager.h"

/// The kinds of help that a struggling player gets at one difficulty. Reductions, bonuses, chances and
/// thresholds are fractions.
namespace AdaptiveAssistManager {

/// For each long attempt at the same level that has failed.
struct RetryAssistConfig {
    bool Enabled = false;
    std::int32_t MaxRetries = 5;
    float RetryTimeThreshold = 120;  // seconds from which an attempt is long
    float DamageReceivedReduction = 0, DamageDealtBonus = 0, DodgeChancePerRetry = 0;
};

/// When he has nearly made it, and is nearly dead.
struct InLevelAssistConfig {
    bool Enabled = false;
    float EnemiesDefeatedThreshold = 0.7f, PlayerHPThreshold = 0.35f;
    float DamageReceivedReduction = 0, DamageDealtBonus = 0, CritChanceBonus = 0, DodgeChance = 0;
};

/// A potion in the chest that he opens in such a state.
struct ChestAssistConfig {
    bool Enabled = false;
    float EnemiesDefeatedThreshold = 0.7f, PlayerHPThreshold = 0.3f;
    std::uint16_t PotionItemId = 108;
    std::int32_t MaxExtraDrops = 1;  // in a run
};

struct AssistParameters {
    LevelDifficulty Difficulty = LevelDifficulty::Unknown;
    RetryAssistConfig RetryAssist;
    InLevelAssistConfig InLevelAssist;
    ChestAssistConfig ChestAssist;
};

}  // namespace AdaptiveAssistManager
