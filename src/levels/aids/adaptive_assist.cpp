/*
 * Works out how much help a struggling hero gets and applies it to damage, critical hits and
 * chests. OnLevelStart comes first, since it picks the config and notes the time that the other
 * methods read. Two sources meet in sum: the lose streak, counted per retry, and a flag that
 * EvaluateInLevelAssist sets afresh from the state of the fight. The chest has its own thresholds
 * and doesn't look at that flag.
 */
#include "levels/aids/adaptive_assist.h"

#include <algorithm>

#include "characters/game_player.h"
#include "core/math/amounts.h"
#include "core/math/game_random.h"
#include "core/save/saved_values.h"
#include "engine/scene/clock.h"
#include "items/items_manager.h"
#include "levels/aids/adaptive_assist_manager.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "levels/objects/chest_base.h"
#include "rules/damage.h"

namespace {

/// Most enemies are dead, and so is he, nearly.
template <class Config>
bool is_struggling(const Config& config) {
    const Level* const level = Level::Instance();
    // The total is a divisor below, so a level without enemies has to leave here.
    if (!config.Enabled || !level || level->TotalEnemyCount() <= 0) return false;
    const float defeated =
        static_cast<float>(level->DeadEnemyCount()) / static_cast<float>(level->TotalEnemyCount());
    // Both bounds are inclusive: with a threshold of 0.75, 3 dead out of 4 are enough.
    return defeated >= config.EnemiesDefeatedThreshold &&
           PlayerProfile::GamePlayer().HPPercent() <= config.PlayerHPThreshold;
}

}  // namespace

void AdaptiveAssist::OnLevelStart(LevelDifficulty difficulty) {
    // Cleared before the permission check, or a level without help would keep the figures of the
    // one before.
    config = {};
    in_level_assist_active = false;
    if (!AdaptiveAssistManager::IsAssistAllowed()) return;
    config = AdaptiveAssistManager::GetParameters(difficulty);
    level_start_time = engine::Clock::Time();
    if (const auto* const statistics = LevelsStatistics::GetLevelStatistics())
        lose_streak = statistics->LoseStreak;
}

void AdaptiveAssist::OnLevelComplete() {
    lose_streak = 0;
    in_level_assist_active = false;
}

void AdaptiveAssist::Update() {
    if (!config.RetryAssist.Enabled || retry_counted_this_attempt) return;
    if (engine::Clock::Time() - level_start_time < config.RetryAssist.RetryTimeThreshold) return;
    // The statistics change, not the copy taken in OnLevelStart, so the help per retry stays the
    // same during this attempt.
    if (auto* const statistics = LevelsStatistics::GetLevelStatistics()) statistics->IncrementLoseStreak();
    retry_counted_this_attempt = true;
}

void AdaptiveAssist::EvaluateInLevelAssist() {
    in_level_assist_active = is_struggling(config.InLevelAssist);
}

void AdaptiveAssist::TryInjectExtraPotion(ChestBase& chest) {
    if (extra_drops_given_this_level >= config.ChestAssist.MaxExtraDrops) return;
    if (!is_struggling(config.ChestAssist) || chest.EmptyCells() <= 0) return;
    const ItemInfo* const potion = ItemsManager::GetInfo(config.ChestAssist.PotionItemId);
    if (!potion) return;
    chest.AddItem(potion->CreateData(1, ItemQuality::Common), 1);
    // Counted only after the potion is in, so a full chest or an unknown item doesn't use up a
    // drop.
    ++extra_drops_given_this_level;
}

// With 0.05 for each retry, a streak of 5, MaxRetries of 3 and 0.1 in the level, this gives 0.05 *
// 3 + 0.1 = 0.25.
float AdaptiveAssist::sum(float for_each_retry, float in_level) const {
    const bool counts_retries = config.RetryAssist.Enabled && lose_streak > 0;
    const std::int32_t retries = counts_retries ? std::min(lose_streak, config.RetryAssist.MaxRetries) : 0;
    return for_each_retry * static_cast<float>(retries) + (in_level_assist_active ? in_level : 0);
}

void AdaptiveAssist::ModifyDamageToPlayer(Damage& damage) const {
    const float dodge_chance = sum(config.RetryAssist.DodgeChancePerRetry, config.InLevelAssist.DodgeChance);
    // A dodge settles the hit, so the amount is left as it is.
    if (dodge_chance > 0 && GameRandom::CheckChance(dodge_chance, GameRandom::Main)) {
        damage.IsDodge = true;
        return;
    }
    const float reduction =
        sum(config.RetryAssist.DamageReceivedReduction, config.InLevelAssist.DamageReceivedReduction);
    // A hit of 0 must leave here, because the minimum below would turn it into 1.
    if (reduction <= 0 || damage.damage == 0) return;
    // A reduction of 0.9 is cut to 0.7, so 100 becomes about 30. A weak hit still costs at least
    // 1.
    damage.damage = std::max<std::uint64_t>(
        1, Amounts::Scale(damage.damage, 1 - std::min(reduction, kMaxDamageReduction)));
}

void AdaptiveAssist::ModifyDamageFromPlayer(Damage& damage) const {
    const float bonus = sum(config.RetryAssist.DamageDealtBonus, config.InLevelAssist.DamageDealtBonus);
    if (bonus > 0) damage.damage = Amounts::Scale(damage.damage, 1 + bonus);
}

float AdaptiveAssist::GetCritChanceBonus() const {
    // Retries add nothing here, only the help within the level does.
    return sum(0, config.InLevelAssist.CritChanceBonus);
}

void AdaptiveAssist::Save(BinaryUnit& unit) const {
    // Save and Load share list_values, which keeps the order of the fields the same in both.
    list_values(SaveWriter(unit.Stream()), *this);
}

bool AdaptiveAssist::Load(BinaryUnit& unit) {
    unit.Stream().Seek(0);
    return list_values(SaveReader(unit.Stream()), *this);
}
