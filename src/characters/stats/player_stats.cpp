#include "characters/stats/player_stats.h"

#include <algorithm>
#include <utility>

#include "characters/player.h"
#include "core/math/amounts.h"
#include "core/math/utils_math.h"
#include "core/save/binary_unit.h"
#include "core/save/saved_values.h"
#include "engine/scene/clock.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/hud_front.h"
#include "rules/balance/experience_manager.h"
#include "rules/balance/game_variables.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"

namespace {

using Parameter = CharacterParameterType;

/// No skill or potion makes an effort cheaper than this part of its cost.
constexpr float kLeastStaminaCost = 0.1f;

/// Amounts, each with the percentage that raises it.
constexpr std::pair<Parameter, Parameter> kPercentCompanions[] = {
    {Parameter::Health, Parameter::AdditionalHealth},
    {Parameter::Stamina, Parameter::AdditionalStamina},
    {Parameter::Block, Parameter::AdditionalBlock},
};

}  // namespace

void PlayerStats::SetPlayer(Player* figure) {
    player = figure;
    SetOwner(figure);
    if (figure) set_stamina(total_stamina());
}

void PlayerStats::UpdateCurrentHP() {
    if (Owner()) Owner()->SetHPPercent(Owner()->HPPercent());
    GameGUIBase::UpdatePlayerHP();
}

void PlayerStats::SetStartValues() {
    for (PlayerStat& stat : stats) stat.Reset(GameVariables::Stats.StartStats);
    SetLevel(1);
    set_stat_points(GameVariables::Stats.StatPointsOnLevel);
    set_skill_points(GameVariables::Stats.SkillPointsOnLevel);
    current_experience = 0;

    if (Owner()) Owner()->SetHP(GetTotalUlongParameterValue(Parameter::Health));
    GameGUIBase::UpdatePlayerHP();
    no_recover_stamina_timer = 0;
    set_stamina(total_stamina());
}

void PlayerStats::SaveStats(BinaryUnit& unit) const {
    for (const PlayerStat& stat : stats) stat.Save(unit);
    const SaveWriter save(unit.Stream());
    list_progress(save, *this);
    save(stats_reset_count);
}

bool PlayerStats::LoadStats(BinaryUnit& unit) {
    for (PlayerStat& stat : stats)
        if (!stat.Load(unit)) return false;
    const SaveReader save(unit.Stream());
    if (!list_progress(save, *this)) return false;

    SetLevel(level);
    set_stat_points(stat_points);
    set_skill_points(skill_points);
    GameGUIBase::UpdatePlayerHP();
    set_stamina(total_stamina());
    return save(stats_reset_count);
}

void PlayerStats::SetLevel(std::uint64_t new_level) {
    level = std::max<std::uint64_t>(new_level, 1);
    event_level_changed.Run(level);
}

void PlayerStats::AddExperience(std::uint64_t delta) {
    current_experience = Amounts::Add(current_experience, delta);
    for (auto need = NextLevelExperience(); need > 0 && current_experience >= need;
         need = NextLevelExperience()) {
        current_experience -= need;
        level_up();
    }
    GameGUIBase::UpdateExpValue();
}

void PlayerStats::level_up() {
    SetLevel(Amounts::Add(level, 1));
    IncStatPoints(GameVariables::Stats.StatPointsOnLevel);
    IncSkillPoints(GameVariables::Stats.SkillPointsOnLevel);
    GameGUIBase::UpdatePlayerHP();
    Metrics::SendEvent(Metrics::MetricEvent::PlayerLevelUp);
}

std::uint64_t PlayerStats::NextLevelExperience() const {
    return ExperienceManager::GetExp(level);
}

float PlayerStats::ExperiencePercent() const {
    const std::uint64_t need = NextLevelExperience();
    return need > 0 ? static_cast<float>(current_experience) / static_cast<float>(need) : 0;
}

void PlayerStats::IncStatPoints(std::uint64_t value) {
    set_stat_points(Amounts::Add(stat_points, value));
}

void PlayerStats::PointToStat(PlayerStatType stat) {
    if (stat_points == 0) return;
    set_stat_points(stat_points - 1);
    IncStat(stat, 1);
}

void PlayerStats::IncSkillPoints(std::uint64_t value) {
    set_skill_points(Amounts::Add(skill_points, value));
}

void PlayerStats::DecSkillPoints(std::uint64_t value) {
    set_skill_points(Amounts::Subtract(skill_points, value));
}

void PlayerStats::set_stat_points(std::uint64_t value) {
    stat_points = value;
    event_stat_points_changed.Run(value);
}

void PlayerStats::set_skill_points(std::uint64_t value) {
    skill_points = value;
    event_skill_points_changed.Run(value);
}

std::uint64_t PlayerStats::CalculateStatsResetPrice() {
    const auto& other = GameVariables::Other;
    const std::uint64_t prices[] = {other.StatsFirstResetDiamondsPrice, other.StatsSecondResetDiamondsPrice,
                                    other.StatsThirdResetDiamondsPrice};
    current_stats_reset_price = prices[std::min<std::uint64_t>(stats_reset_count, 2)];
    return current_stats_reset_price;
}

void PlayerStats::CalculateAvailableStatsPointsAfterReset() {
    spent_points = 0;
    for (const PlayerStat& stat : stats) spent_points = Amounts::Add(spent_points, stat.PlayerValue());
}

void PlayerStats::ResetStats() {
    CalculateAvailableStatsPointsAfterReset();
    for (PlayerStat& stat : stats) stat.ResetPlayerValue();
    stats_reset_count = Amounts::Add(stats_reset_count, 1);
    IncStatPoints(spent_points);
    PlayerProfile::SavePlayerStats(false);
    PlayerProfile::SaveGoldAndDiamonds(true);
}

void PlayerStats::Update() {
    if (!player) return;
    if (player->IsAttackInProgress() && stamina > 0) {
        no_recover_stamina_timer = GameVariables::Stamina.AfterAttackRecoverDelay;
        return;
    }
    if (player->IsBlockButtonDown() || player->IsBlocking() || stamina >= total_stamina()) return;
    if (no_recover_stamina_timer > 0) {
        no_recover_stamina_timer -= engine::Clock::Delta();
        return;
    }
    const float gain = GetFloatParameterValue(Parameter::StaminaRecoverSpeed) * engine::Clock::Delta();
    set_stamina(std::min(total_stamina(), stamina + gain));
}

void PlayerStats::ReduceStamina(float delta, float min_value) {
    const float factor =
        std::max(1 - GetFloatParameterValue(Parameter::StaminaWasteReduce), kLeastStaminaCost);
    const float left = stamina - factor * delta;
    if (left < min_value) no_recover_stamina_timer = GameVariables::Stamina.ZeroRecoverDelay;

    const float tired = GameVariables::Stamina.Tired;
    const bool was_fresh = StaminaPercent() > tired;
    set_stamina(std::max(left, min_value));
    if (was_fresh && StaminaPercent() < tired) event_on_tired.Run();
}

float PlayerStats::StaminaPercent() const {
    const float total = total_stamina();
    return total > 0 ? stamina / total : 0;
}

float PlayerStats::total_stamina() const {
    return static_cast<float>(GetTotalUlongParameterValue(Parameter::Stamina));
}

void PlayerStats::set_stamina(float value) {
    stamina = value;
    HudFront::SetStamina(StaminaPercent());
}

float PlayerStats::CalcMoveSpeed(float speed, MovementMode mode) const {
    const float free = CharacterStats::CalcMoveSpeed(speed, mode);
    if (mode != MovementMode::Blocking) return free;
    return free * (1 + GetFloatParameterValue(Parameter::AdditionalBlockMoveSpeed));
}

void PlayerStats::AddSpeedModifier(float value) {
    IncParameter(Parameter::MoveSpeedModifier, value);
}

float PlayerStats::WeaponDamageBonus(WeaponType weapon) const {
    switch (weapon) {
        case WeaponType::Sword:
            return GetFloatParameterValue(Parameter::AdditionalSwordDamage);
        case WeaponType::Mace:
            return GetFloatParameterValue(Parameter::AdditionalMaceDamage);
        case WeaponType::Hummer:
            return GetFloatParameterValue(Parameter::AdditionalHummerDamage);
        case WeaponType::Axe:
            return GetFloatParameterValue(Parameter::AdditionalAxeDamage);
        default:
            return 0;
    }
}

float PlayerStats::weapon_chance(CharacterParameterType type) const {
    return GetFloatParameterValue(type) + GetFloatParameterValue(Parameter::AdditionalWeaponEffectChance);
}

CharacterParameterValueType PlayerStats::GetParameterValueType(CharacterParameterType type) const {
    return PlayerParameters::ValueType(type);
}

std::uint64_t PlayerStats::GetTotalUlongParameterValue(CharacterParameterType type) const {
    const std::uint64_t value = GetUlongParameterValue(type);
    for (const auto& [amount, percent] : kPercentCompanions)
        if (amount == type) return UtilsMath::AddPercentToUlong(value, GetFloatParameterValue(percent));
    return value;
}

std::uint64_t PlayerStats::GetUlongParameterValue(CharacterParameterType type) const {
    return parameters.Get<std::uint64_t>(type).Value();
}

float PlayerStats::GetFloatParameterValue(CharacterParameterType type) const {
    return parameters.Get<float>(type).Value();
}

bool PlayerStats::GetBoolParameterValue(CharacterParameterType type) const {
    return parameters.Get<bool>(type).Value();
}

std::uint64_t PlayerStats::GetUlongParameterBase(CharacterParameterType type) const {
    return parameters.Get<std::uint64_t>(type).BaseValue();
}

float PlayerStats::GetFloatParameterBase(CharacterParameterType type) const {
    return parameters.Get<float>(type).BaseValue();
}

bool PlayerStats::GetBoolParameterBase(CharacterParameterType type) const {
    return parameters.Get<bool>(type).BaseValue();
}

void PlayerStats::IncParameter(CharacterParameterType type, std::uint64_t delta) {
    parameters.Get<std::uint64_t>(type).IncValue(delta);
    on_parameter_changed(type);
}

void PlayerStats::IncParameter(CharacterParameterType type, float delta) {
    parameters.Get<float>(type).IncValue(delta);
    on_parameter_changed(type);
}

void PlayerStats::IncParameter(CharacterParameterType type, bool value) {
    parameters.Get<bool>(type).IncValue(value);
}

void PlayerStats::DecParameter(CharacterParameterType type, std::uint64_t delta) {
    parameters.Get<std::uint64_t>(type).DecValue(delta);
    on_parameter_changed(type);
}

void PlayerStats::DecParameter(CharacterParameterType type, float delta) {
    parameters.Get<float>(type).DecValue(delta);
    on_parameter_changed(type);
}

void PlayerStats::SetParameter(CharacterParameterType type, std::uint64_t value) {
    parameters.Get<std::uint64_t>(type).SetValue(value);
}

void PlayerStats::SetParameter(CharacterParameterType type, float value) {
    parameters.Get<float>(type).SetValue(value);
}

void PlayerStats::SetParameter(CharacterParameterType type, bool value) {
    parameters.Get<bool>(type).SetValue(value);
}

void PlayerStats::ResetParameter(CharacterParameterType type) {
    switch (GetParameterValueType(type)) {
        case CharacterParameterValueType::Ulong:
            parameters.Get<std::uint64_t>(type).ResetValue();
            break;
        case CharacterParameterValueType::Float:
            parameters.Get<float>(type).ResetValue();
            break;
        case CharacterParameterValueType::Bool:
            parameters.Get<bool>(type).ResetValue();
            break;
    }
    on_parameter_changed(type);
}

void PlayerStats::on_parameter_changed(CharacterParameterType type) {
    if (type == Parameter::Health || type == Parameter::AdditionalHealth) UpdateCurrentHP();
}

GameEvent::Event<std::uint64_t>& PlayerStats::GetEventBaseValueStat(PlayerStatType stat) {
    return stats.at(index(stat)).EventBaseValue();
}

GameEvent::Event<std::uint64_t>& PlayerStats::GetEventBaseValueParameterUlong(CharacterParameterType type) {
    return parameters.Get<std::uint64_t>(type).EventBaseValue();
}

GameEvent::Event<float>& PlayerStats::GetEventBaseValueParameterFloat(CharacterParameterType type) {
    return parameters.Get<float>(type).EventBaseValue();
}

GameEvent::Event<std::uint64_t>& PlayerStats::GetEventParameterUlong(CharacterParameterType type) {
    return parameters.Get<std::uint64_t>(type).EventValue();
}

GameEvent::Event<float>& PlayerStats::GetEventParameterFloat(CharacterParameterType type) {
    return parameters.Get<float>(type).EventValue();
}

GameEvent::Event<bool>& PlayerStats::GetEventParameterBool(CharacterParameterType type) {
    return parameters.Get<bool>(type).EventValue();
}
