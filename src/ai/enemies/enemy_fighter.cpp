#include "ai/enemies/enemy_fighter.h"

#include <algorithm>

#include "ai/controllers/ai_settings_managers.h"
#include "characters/effects/character_effects_manager.h"
#include "characters/human.h"
#include "characters/stats/enemy_stats.h"
#include "core/math/amounts.h"
#include "engine/drawing/shape.h"
#include "engine/scene/clock.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"

namespace {

constexpr float kGlowFadeTime = 1.5f;

void dim(engine::Shape& shape, float factor) {
    static const std::string kGlow = "_EmissionColor";
    for (std::size_t part = 0; part < shape.MaterialCount(); ++part) {
        if (!shape.GetMaterial(part).colors.contains(kGlow)) continue;
        engine::Color& color = shape.OwnMaterial(part).colors[kGlow];
        color = {color.r * factor, color.g * factor, color.b * factor, color.a};
    }
}

}  // namespace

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
void EnemyFighter<Fighter>::Update() {
    Fighter::Update();
    if (this->IsDead() && glow > 0) fade_glow();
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

template <class Fighter>
void EnemyFighter<Fighter>::fade_glow() {
    const float left = this->IsRestored() ? 0 : std::max(glow - engine::Clock::Delta() / kGlowFadeTime, 0.f);
    for (auto* skin : this->Object().template FindAllBelow<engine::SkinnedShape>()) dim(*skin, left / glow);
    glow = left;
}

template class EnemyFighter<CharacterBase>;
template class EnemyFighter<Human>;
