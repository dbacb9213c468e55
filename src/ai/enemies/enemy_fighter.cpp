#include "ai/enemies/enemy_fighter.h"

#include "ai/controllers/ai_settings_managers.h"
#include "characters/effects/character_effects_manager.h"
#include "characters/human.h"
#include "characters/stats/enemy_stats.h"
#include "core/math/amounts.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"

template <class Fighter>
EnemyFighter<Fighter>::EnemyFighter() = default;

template <class Fighter>
EnemyFighter<Fighter>::~EnemyFighter() = default;

template <class Fighter>
void EnemyFighter<Fighter>::SetLevelSettings(std::string_view level_settings_name) {
    own_stats->SetLevelSettings(AILevelSettingsManager::GetLevelSettings(level_settings_name));
}

template <class Fighter>
void EnemyFighter<Fighter>::ReduceHP(std::uint64_t delta, std::uint64_t min_value) {
    const std::uint64_t before = this->HP();
    Fighter::ReduceHP(delta, min_value);
    if (!this->IsRestored()) LevelsStatistics::AddDamageDealed(Amounts::Subtract(before, this->HP()));
}

template <class Fighter>
void EnemyFighter<Fighter>::onAwake() {
    own_stats = std::make_unique<EnemyStats>(this);
    own_effects = std::make_unique<CharacterEffectsManager>(*own_stats, this->GetInventory());
    this->stats = own_stats.get();
    this->effectsManager = own_effects.get();
}

template <class Fighter>
void EnemyFighter<Fighter>::onDie() {
    this->dropItems();
    if (Level::Instance() && !this->IsRestored()) Level::Instance()->EnemyDied();
}

template class EnemyFighter<CharacterBase>;
template class EnemyFighter<Human>;
