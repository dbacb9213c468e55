/*
 * Decides for a new effect whether it acts once, is taken up by one already held, or is kept, and
 * then rebuilds the fighter's parameters from what is kept. A kept effect can stand in two lists
 * at once: the timed or level list governs how long it stays, the list of its parameter what it
 * changes, so removal goes through both. Descriptions that wait for a hit live apart in
 * on_hit_effects and become effects when GetEffects rolls them. Work on several effects puts one
 * recalculation at the end, and whoever passes DontRecalculate must see to it himself.
 */
#include "characters/effects/character_effects_manager.h"

#include <algorithm>

#include "characters/character_base.h"
#include "characters/effects/kinds/wound_effects.h"
#include "characters/stats/character_stats.h"
#include "core/math/game_random.h"
#include "items/inventory/inventory.h"
#include "rules/balance/game_variables.h"

namespace {

using Kind = CharacterEffectInfo::EffectKind;
using ApplyType = CharacterEffectInfo::EffectApplyType;
using Parameter = CharacterParameterType;

constexpr auto kPlain = CharacterEffectInfo::EffectMagicType::Simple;

template <class Enum>
std::size_t index(Enum value) {
    return static_cast<std::size_t>(value);
}

}  // namespace

CharacterEffectsManager::CharacterEffectsManager(CharacterStats& owner_stats, Inventory* owner_inventory,
                                                 CharacterGroup side)
    : stats(owner_stats), inventory(owner_inventory) {
    // The wounds must exist before they are copied into on_hit_effects and before
    // update_bleeding_effect, which uses bleeding_effect without a null check. The copy shares the
    // descriptions, so later updates of bleeding_effect also reach the list that GetEffects rolls.
    create_wounds(side);
    on_hit_effects[index(ApplyType::EnemyHit)] = wounds;

    const auto update = [this] { update_bleeding_effect(); };
    stats.GetEventParameterUlong(Parameter::Attack).Connect(connections, update);
    stats.GetEventParameterFloat(Parameter::BleedingDamagePercent).Connect(connections, update);
    stats.GetEventParameterFloat(Parameter::BleedingDuration).Connect(connections, update);
    if (inventory) {
        inventory->EventInventoryChanged().Connect(connections, [this](const std::shared_ptr<ItemData>& item,
                                                                       InventoryStatus status) {
            const bool is_worn = status == InventoryStatus::Dressed || status == InventoryStatus::Undressed;
            // Clothes, and items that merely enter or leave the bag, do not touch bleeding. The
            // item may be null, so it is tested before its Info is asked.
            if (is_worn && item && item->Info().IsHandItem()) update_bleeding_effect();
        });
    }
    // Gives the description its first values, before any of the events above has come.
    update_bleeding_effect();
}

void CharacterEffectsManager::create_wounds(CharacterGroup side) {
    constexpr auto source = CharacterEffectInfo::EffectSource::Manager;
    const bool is_player = side == CharacterGroup::Player;
    // A generic lambda, so that the two sets of values need not share a type, only the names of
    // the members read here.
    const auto create = [&](const auto& values) {
        bleeding_effect = std::make_shared<BleedingEffectInfo>(source, EffectType::Bleeding, is_player,
                                                               values.BleedingTickPeriod);
        wounds.AddEffect(bleeding_effect);
        wounds.AddEffect(std::make_shared<FractureEffectInfo>(source, EffectType::Fracture, is_player));
        wounds.AddEffect(std::make_shared<ArmorCorruptEffectInfo>(
            source, EffectType::ArmorCorrupt, WeaponType::Axe, values.AxeArmorCorruptDuration,
            values.AxeArmorCorruptMaxStacks));
    };
    if (is_player)
        create(GameVariables::PlayerToEnemyEffects);
    else
        create(GameVariables::EnemyToPlayerEffects);
}

void CharacterEffectsManager::update_bleeding_effect() {
    bleeding_effect->UpdateValues(stats, inventory);
}

void CharacterEffectsManager::AddEffect(const Effect& effect) {
    addEffect(effect);
    recalculateEffects();
}

void CharacterEffectsManager::AddEffects(const EffectDataList& effects, RecalculateMode mode) {
    for (const Effect& effect : effects) addEffect(effect);
    if (effects.NumEffects() > 0 && mode == RecalculateMode::Recalculate) recalculateEffects();
}

void CharacterEffectsManager::RemoveEffects(const EffectDataList& effects, RecalculateMode mode) {
    // Removal erases from the manager's own lists, so `effects` must not be one of them, or the
    // loop would walk a list that shrinks under it.
    for (const Effect& effect : effects) removeEffect(effect);
    if (effects.NumEffects() > 0 && mode == RecalculateMode::Recalculate) recalculateEffects();
}

void CharacterEffectsManager::AddEffects(const EffectList& descriptions) {
    for (const auto& description : descriptions) {
        // Simple descriptions go straight to addEffect, not AddEffect, so that many of them cost
        // the single recalculation below.
        if (description->ApplyType() == ApplyType::Simple)
            addEffect(description->CreateData(1, kPlain, group()));
        else
            on_hit_effects[index(description->ApplyType())].AddEffect(description);
    }
    if (descriptions.NumEffects() > 0) recalculateEffects();
}

void CharacterEffectsManager::RemoveEffects(const EffectList& descriptions) {
    // Descriptions are compared by pointer, so the same objects that were added must be passed.
    // Effects already created from Simple descriptions stay.
    for (EffectList& list : on_hit_effects) list.RemoveEffects(descriptions);
    if (descriptions.NumEffects() > 0) recalculateEffects();
}

void CharacterEffectsManager::RemoveLevelEffects() {
    // RemoveEffects would otherwise erase from the list it is walking. Neither round recalculates,
    // so the parameters are rebuilt once for both.
    for (const EffectDataList& list : {timed_parameters_effects, level_effects})  // copies
        RemoveEffects(list, RecalculateMode::DontRecalculate);
    recalculateEffects();
}

void CharacterEffectsManager::remove_buff(const EffectDataList& list, GUIBuffType buff) {
    // `list` is one of the manager's own, so the matches are gathered before anything is erased.
    // Without a match the empty list causes no recalculation.
    EffectDataList found;
    for (const Effect& effect : list)
        if (effect->GUIType() == buff) found.AddEffect(effect);
    RemoveEffects(found, RecalculateMode::Recalculate);
}

void CharacterEffectsManager::Clear() {
    // Only the lists change here; parameters already worked out keep their values until the next
    // recalculation.
    parameters_effects = {};
    timed_parameters_effects.ClearEffects();
    level_effects.ClearEffects();
    on_hit_effects = {};
    on_hit_effects[index(ApplyType::EnemyHit)] = wounds;
}

void CharacterEffectsManager::GetEffects(ApplyType apply_type, std::uint64_t level, const Damage& damage,
                                         EffectDataList& effects) const {
    if (damage.IsDodge) return;
    // Every description has a roll of its own, so one hit may cause no effect, one or several.
    for (const auto& description : on_hit_effects[index(apply_type)])
        if (GameRandom::CheckChance(description->GetApplyChance(stats, damage), GameRandom::Main))
            effects.AddEffect(description->CreateData(static_cast<std::int64_t>(level), kPlain, group()));
}

/// A tick can kill, and a death changes the lists.
void CharacterEffectsManager::Update() {
    // The size is read anew in each round, and the pointer is copied, so the effect outlives its
    // removal from the list. After a removal the index stays: when the effect at 1 of three ends,
    // the one at 2 moves to 1 and is next.
    for (std::int32_t i = 0; i < timed_parameters_effects.NumEffects();) {
        const Effect effect = timed_parameters_effects.GetEffect(i);
        effect->Update();
        if (effect->IsEnded()) {
            removeEffect(effect);
            recalculateEffects();
        } else {
            ++i;
        }
    }
}

void CharacterEffectsManager::addEffect(const Effect& effect) {
    switch (effect->Kind()) {
        case Kind::Instant:
            // Acts once and is stored nowhere, so a later recalculation does not repeat it.
            if (effect->CanApply(stats, inventory)) effect->ApplyEffect(stats, inventory);
            break;
        case Kind::AfterBlock:
            // Goes only to the hook, which does nothing in this class; a derived class has to keep
            // it.
            onEffectAdded(effect);
            break;
        case Kind::MultiEffect:
            // The parts come back through addEffect one by one, and the container itself is not
            // kept. The outermost caller recalculates.
            AddEffects(*effect->Effects(), RecalculateMode::DontRecalculate);
            break;
        default:
            if (!stackEffect(*effect)) keep(effect);
    }
}

bool CharacterEffectsManager::stackEffect(const CharacterEffectData& effect) {
    const auto takes_it = [&](const Effect& held) { return held->Stack(effect); };
    // Timed effects are asked before level effects, and the first that accepts ends the search. An
    // effect taken up this way is not stored, and neither onEffectAdded nor report_wound runs for
    // it.
    return effect.CanStack() && (std::ranges::any_of(timed_parameters_effects, takes_it) ||
                                 std::ranges::any_of(level_effects, takes_it));
}

void CharacterEffectsManager::keep(const Effect& effect) {
    // Comes before the CanApply test, so the owner hears of the wound even when the timed effect
    // is then dropped.
    report_wound(*effect);
    if (effect->Kind() == Kind::Level) level_effects.AddEffect(effect);
    if (effect->Kind() == Kind::Timed) {
        if (!effect->CanApply(stats, inventory)) return;
        timed_parameters_effects.AddEffect(effect);
    }
    onEffectAdded(effect);

    // Those on a parameter or a stat act in each recalculation, all others now.
    if (EffectDataList* const list = parameter_list(*effect))
        list->AddEffect(effect);
    else if (effect->StatType() == PlayerStatType::Unknown)
        effect->ApplyEffect(stats, inventory);
}

/// A wound has several parts; the one that slows its victim stands for it.
void CharacterEffectsManager::report_wound(const CharacterEffectData& effect) const {
    if (!stats.Owner() || effect.ParameterType() != Parameter::MoveSpeedModifier) return;
    if (effect.GUIType() == GUIBuffType::Bleeding) stats.Owner()->OnRecieveBleeding();
    if (effect.GUIType() == GUIBuffType::Fracture) stats.Owner()->OnRecieveFracture();
}

void CharacterEffectsManager::removeEffect(const Effect& effect) {
    // Parts were added as effects of their own, so they must be taken out one by one too. The
    // erasures below do nothing for lists that do not hold the effect.
    if (const EffectDataList* const parts = effect->Effects())
        RemoveEffects(*parts, RecalculateMode::DontRecalculate);
    timed_parameters_effects.RemoveEffect(effect);
    level_effects.RemoveEffect(effect);
    if (EffectDataList* const list = parameter_list(*effect)) list->RemoveEffect(effect);
}

void CharacterEffectsManager::recalculateParametersEffects() {
    for (std::size_t i = 0; i < parameters_effects.size(); ++i) {
        // Without the reset, effects would be applied on top of their own earlier results, and a
        // bonus of 5 would count as 10 after the second round.
        stats.ResetParameter(static_cast<Parameter>(i));
        parameters_effects[i].ApplyEffects(stats, inventory);
    }
    // Runs after the last parameter, so that listeners find all of them finished.
    event_effects_recalculeted.Run();
}

EffectDataList* CharacterEffectsManager::parameter_list(const CharacterEffectData& effect) {
    // Count and whatever lies above it would fall outside the array, so they give null.
    return effect.ParameterType() < Parameter::Count ? &parameters_effects[index(effect.ParameterType())]
                                                     : nullptr;
}

CharacterGroup CharacterEffectsManager::group() const {
    return stats.Owner() ? stats.Owner()->Group() : CharacterGroup::Unknown;
}
