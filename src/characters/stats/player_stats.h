#pragma once

#include <array>
#include <cstdint>

#include "characters/stats/character_stats.h"
#include "characters/stats/player_parameters.h"
#include "characters/stats/player_stat.h"
#include "rules/item_type.h"

class HumanInventory;
class Player;

/// The hero's level, his experience, what he made of it, his stamina and the 65 parameters that follow from
/// all that. It outlives his figure in the scene. The parameters are kept up to date by his effects manager.
class PlayerStats : public CharacterStats {
public:
    explicit PlayerStats(const HumanInventory& worn) : inventory(worn) {}

    /// His figure has entered a scene; he begins there rested.
    void SetPlayer(Player* figure);
    void RemovePlayer() { SetPlayer(nullptr); }
    /// He keeps his part of a full health that has changed.
    void UpdateCurrentHP();

    /// Of a new game.
    void SetStartValues() override;
    void SaveStats(BinaryUnit& unit) const override;
    /// What was read before a failure stays.
    bool LoadStats(BinaryUnit& unit) override;

    std::uint64_t Level() const override { return level; }
    /// It gives no points.
    void SetLevel(std::uint64_t new_level) override;
    /// Raises as many levels as it is enough for.
    void AddExperience(std::uint64_t delta);
    std::uint64_t CurrentExperience() const { return current_experience; }
    std::uint64_t NextLevelExperience() const;
    float ExperiencePercent() const;  // 1 for all that the level needs

    std::uint64_t StatPoints() const override { return stat_points; }
    void IncStatPoints(std::uint64_t value);
    /// Spends a free point, if there is one.
    void PointToStat(PlayerStatType stat);
    void IncStat(PlayerStatType stat, std::uint64_t delta) { stats.at(index(stat)).IncValue(delta); }
    void DecStat(PlayerStatType stat, std::uint64_t delta) { stats.at(index(stat)).DecValue(delta); }
    std::uint64_t SkillPoints() const override { return skill_points; }
    void IncSkillPoints(std::uint64_t value);
    void DecSkillPoints(std::uint64_t value);

    // Getting all spent points back, in the order in which it is sold. The price is in diamonds.
    std::uint64_t CalculateStatsResetPrice();
    std::uint64_t CurrentStatsResetPrice() const { return current_stats_reset_price; }
    void CalculateAvailableStatsPointsAfterReset();
    std::uint64_t SpentPoints() const { return spent_points; }
    /// The game is saved.
    void ResetStats();

    /// Stamina returns while he neither strikes nor guards.
    void Update() override;
    /// Less by what he saves on all efforts. Whoever runs out has to wait before it returns.
    void ReduceStamina(float delta, float min_value);
    float Stamina() const { return stamina; }
    float StaminaPercent() const;  // 1 for all of it

    float CalcMoveSpeed(float speed, MovementMode mode) const override;
    void AddSpeedModifier(float value) override;
    std::uint64_t Damage() const override { return GetUlongParameterValue(CharacterParameterType::Attack); }
    /// What his skill with such weapons adds to a blow; 0.1 is a tenth.
    float WeaponDamageBonus(WeaponType weapon) const;
    std::uint64_t KillExperience() const override { return 1; }
    float CritChance() const override { return weapon_chance(CharacterParameterType::CritChance); }
    float Crit() const override { return GetFloatParameterValue(CharacterParameterType::Crit); }
    float StunChance() const override { return weapon_chance(CharacterParameterType::StunChance); }
    float ShieldKnockOutChance() const override {
        return weapon_chance(CharacterParameterType::ShieldKnockOutChance);
    }

    // The wrong kind of number throws std::invalid_argument.
    CharacterParameterValueType GetParameterValueType(CharacterParameterType type) const override;
    std::uint64_t GetUlongParameterValue(CharacterParameterType type) const override;
    std::uint64_t GetTotalUlongParameterValue(CharacterParameterType type) const override;
    float GetFloatParameterValue(CharacterParameterType type) const override;
    bool GetBoolParameterValue(CharacterParameterType type) const override;
    std::uint64_t GetUlongParameterBase(CharacterParameterType type) const override;
    float GetFloatParameterBase(CharacterParameterType type) const override;
    bool GetBoolParameterBase(CharacterParameterType type) const override;
    void IncParameter(CharacterParameterType type, std::uint64_t delta) override;
    void IncParameter(CharacterParameterType type, float delta) override;
    void IncParameter(CharacterParameterType type, bool value) override;
    void DecParameter(CharacterParameterType type, std::uint64_t delta) override;
    void DecParameter(CharacterParameterType type, float delta) override;
    void SetParameter(CharacterParameterType type, std::uint64_t value) override;
    void SetParameter(CharacterParameterType type, float value) override;
    void SetParameter(CharacterParameterType type, bool value) override;
    void ResetParameter(CharacterParameterType type) override;
    void RecalcuateParametersBase() override { parameters.CalcBaseValues(*this, inventory); }

    std::uint64_t GetStat(PlayerStatType stat) const override { return stats.at(index(stat)).Value(); }
    std::uint64_t GetStatBase(PlayerStatType stat) const override {
        return stats.at(index(stat)).BaseValue();
    }
    void AddStatEffect(PlayerStatType stat, std::uint64_t delta) override {
        stats.at(index(stat)).AddEffectsValue(delta);
    }
    void ResetStatEffects(PlayerStatType stat) override { stats.at(index(stat)).ResetEffectsValue(); }

    GameEvent::Event<std::uint64_t>& GetEventBaseValueStat(PlayerStatType stat) override;
    GameEvent::Event<std::uint64_t>& GetEventBaseValueParameterUlong(CharacterParameterType type) override;
    GameEvent::Event<float>& GetEventBaseValueParameterFloat(CharacterParameterType type) override;
    GameEvent::Event<std::uint64_t>& GetEventParameterUlong(CharacterParameterType type) override;
    GameEvent::Event<float>& GetEventParameterFloat(CharacterParameterType type) override;
    GameEvent::Event<bool>& GetEventParameterBool(CharacterParameterType type) override;
    GameEvent::Event<std::uint64_t>& EventLevelChanged() override { return event_level_changed; }
    GameEvent::Event<std::uint64_t>& EventStatPointsChanged() { return event_stat_points_changed; }
    GameEvent::Event<std::uint64_t>& EventSkillPointsChanged() { return event_skill_points_changed; }
    /// An effort has taken his stamina below the mark.
    GameEvent::Event<>& EventOnTired() { return event_on_tired; }

private:
    static std::size_t index(PlayerStatType stat) { return static_cast<std::size_t>(stat); }
    static bool list_progress(const auto& save, auto& hero) {
        return save(hero.level, hero.stat_points, hero.skill_points, hero.current_experience);
    }

    void level_up();
    void set_stat_points(std::uint64_t value);
    void set_skill_points(std::uint64_t value);
    float total_stamina() const;
    void set_stamina(float value);
    float weapon_chance(CharacterParameterType type) const;
    void on_parameter_changed(CharacterParameterType type);

    const HumanInventory& inventory;
    engine::Ref<Player> player;
    std::array<PlayerStat, 4> stats;  // by PlayerStatType
    PlayerParameters parameters;

    std::uint64_t level = 1;
    std::uint64_t current_experience = 0;  // since the last level
    std::uint64_t stat_points = 0, skill_points = 0;
    std::uint64_t stats_reset_count = 0;
    std::uint64_t spent_points = 0;
    std::uint64_t current_stats_reset_price = 10;
    float stamina = 0;
    float no_recover_stamina_timer = 0;  // seconds

    GameEvent::EventInvoker<> event_on_tired;
    GameEvent::EventInvoker<std::uint64_t> event_level_changed, event_stat_points_changed,
        event_skill_points_changed;
};
