#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

class CharacterEffectsManager;
class EnemyStats;

/// What makes a fighter an enemy, be he beast or human: his numbers follow a curve, and the level counts his
/// wounds and his death.
template <class Fighter>
class EnemyFighter : public Fighter {
public:
    EnemyFighter();
    ~EnemyFighter() override;

    void SetLevelSettings(std::string_view level_settings_name) override;
    void ReduceHP(std::uint64_t delta, std::uint64_t min_value) override;
    bool IsGodMode() const override { return is_god_mode; }
    void SetGodModeState(bool enabled) override { is_god_mode = enabled; }
    bool IsSelected() const override { return is_selected; }
    void SetSelected(bool selected) override { is_selected = selected; }

    void Update() override;

protected:
    void onAwake() override;
    /// What he holds falls for good.
    void onDie() override;

private:
    /// What glows on him, like his eyes, dies down after him.
    void fade_glow();

    std::unique_ptr<EnemyStats> own_stats;
    std::unique_ptr<CharacterEffectsManager> own_effects;
    bool is_selected = false, is_god_mode = false;
    float glow = 1;  // the share that is left
};
