/*
 * Times the hero's guard and settles what a blocked blow costs him and his attacker. Update counts
 * how long the guard has been up, and both BlockDamage and OnBlockHit judge the blow by that
 * count. BlockDamage lowers the damage; OnBlockHit then takes stamina or staggers the attacker,
 * and opens a window of stronger answers that Update closes again.
 */
#include "characters/combat/player_block.h"

#include <algorithm>

#include "characters/effects/kinds/timed_parameter_effects.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "core/math/utils_math.h"
#include "engine/scene/clock.h"
#include "levels/levels_statistics.h"
#include "rules/balance/game_variables.h"

using Parameter = CharacterParameterType;

// The weakening effect is described once here and shared by all blocks. GameVariables is read at
// this point, so it has to be filled before a PlayerBlock is made.
PlayerBlock::PlayerBlock(Player& figure, GamePlayer& hero)
    : player(figure),
      game_player(hero),
      after_block_enemy_reduce_damage_effect(std::make_shared<ParameterTimedEffectInfo>(
          CharacterEffectInfo::EffectSource::Enemy, EffectType::AfterBlockEffect, Parameter::Attack,
          CharacterEffectInfo::CalculationType::Percent,
          GameVariables::PlayerToEnemyEffects.AfterBlockEnemyDamageReducePercent,
          GameVariables::PlayerToEnemyEffects.AfterBlockEnemyDamageReduceDuration)) {}

// Call it once for each blow: though const, it adds to the level's statistics.
std::uint64_t PlayerBlock::BlockDamage(std::uint64_t damage) const {
    const PlayerStats& stats = game_player.PlayerStats();
    float percent = stats.GetFloatParameterValue(Parameter::AdditionalBlock);
    if (blocking_timer <= 1) percent += stats.GetFloatParameterValue(Parameter::FirstSecondAdditionalBlock);
    const std::uint64_t block =
        UtilsMath::AddPercentToUlong(stats.GetUlongParameterValue(Parameter::Block), percent);

    // The smaller of the two keeps the unsigned subtraction from wrapping: with a block of 30, a
    // blow of 100 leaves 70 and one of 20 leaves 0.
    const std::uint64_t blocked = std::min(damage, block);
    LevelsStatistics::AddDamageBlocked(blocked);
    return damage - blocked;
}

void PlayerBlock::OnBlockHit(CharacterBase* attacker, const Damage& damage) {
    const HitComboType type = damage.hitComboType;
    if (type == HitComboType::Effect || type == HitComboType::Range || type == HitComboType::Sector) return;

    PlayerStats& stats = game_player.PlayerStats();
    const float stun_time = stats.GetFloatParameterValue(Parameter::LightStunBlockingTime);
    if (blocking_timer >= stats.GetFloatParameterValue(Parameter::BestBlockingTime))
        stats.ReduceStamina(calc_block_stamina(), 0);
    else if (attacker && stun_time > UtilsMath::kEpsilon)
        // A stagger cuts his recovery short, so it lasts as much longer: he must not be free before one whose
        // blow was merely blocked.
        attacker->RecieveIdleStun(GameVariables::Stats.StrikeRecoveryTime + stun_time);

    // The old answer is cleared before the new one is applied. The timer is set, not added to, so
    // a second block restarts the window.
    player.ClearAfterBlockEffect();
    after_success_block_timer = GameVariables::Stats.AfterSuccessBlockEffectsTime;
    game_player.PlayerEffectsManager().ApplyAfterBlockEffects();

    const float weaken_chance = stats.GetFloatParameterValue(Parameter::AfterBlockEnemyDamageReduceChance);
    if (attacker && GameRandom::CheckChance(weaken_chance, GameRandom::Main)) weaken(*attacker);
}

void PlayerBlock::Update() {
    const float delta = engine::Clock::Delta();
    blocking_timer = player.IsBlocking() ? blocking_timer + delta : 0;
    if (blocking_timer > GameVariables::Stats.MiddleBlockingTime)
        game_player.PlayerStats().ReduceStamina(GameVariables::Stats.LongBlockingStaminaWasteSpeed * delta,
                                                0);

    // The early return makes the clearing happen once, in the frame when the timer crosses zero:
    // 0.01 left and a delta of 0.02 give -0.01, and the next frame stops here.
    if (after_success_block_timer <= 0) return;
    after_success_block_timer -= delta;
    if (after_success_block_timer <= 0) player.ClearAfterBlockEffect();
}

// With a BlockStaminaUse of 8, a saving of 0.25 costs 6. The clamp keeps the cost between nothing
// and the full 8, even for savings above 1 or below 0.
float PlayerBlock::calc_block_stamina() const {
    const float saved = game_player.PlayerStats().GetFloatParameterValue(Parameter::BlockStaminaWasteReduce);
    return GameVariables::Stats.BlockStaminaUse * std::clamp(1 - saved, 0.f, 1.f);
}

void PlayerBlock::weaken(CharacterBase& attacker) const {
    attacker.AddEffect(after_block_enemy_reduce_damage_effect->CreateData(
        static_cast<std::int64_t>(player.CharacterLevel()), CharacterEffectInfo::EffectMagicType::Simple,
        player.Group()));
    attacker.GenerateVFX("VFX/WeaponCorruptRight", "VFX/WeaponCorruptLeft", false);
}
