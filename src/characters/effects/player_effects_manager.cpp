/*
 * Keeps the hero's numbers in step with his stats, his level, his equipment with its gems, and his
 * load. Init subscribes to the events of all these, and each event leads to a full or a partial
 * recalculation. A full one runs in a fixed order: stat effects, parameter bases, parameter
 * effects, then the weight, because each stage reads what the one before has produced. Added
 * effects also go to the HUD and, where they belong, to the lists kept here for stats and for
 * successful blocks.
 */
#include "characters/effects/player_effects_manager.h"

#include "characters/effects/kinds/overweight_effects.h"
#include "characters/effects/kinds/parameter_effect.h"
#include "characters/stats/player_stats.h"
#include "gui/front/hud_front.h"
#include "items/inventory/human_inventory.h"
#include "rules/balance/game_variables.h"

namespace {

using enum CharacterEffectsManager::RecalculateMode;
using Info = CharacterEffectInfo;
using Parameter = CharacterParameterType;

/// What a load does, as fractions.
struct Burden {
    // Stamina and speed are added as they stand, while recovery is a percent of the base. A 0
    // makes no effect at all.
    float stamina = 0, recovery = 0, speed = 0;
};
/// By OverweightStatus.
constexpr Burden kBurdens[] = {
    {0.15f}, {}, {-0.15f, -0.25f}, {-0.15f, -0.25f, -0.15f}, {-0.25f, -0.5f, -0.25f}, {-0.25f, -0.5f},
};

/// `load` is 1 for as much as he can carry.
OverweightStatus status_of(float load) {
    // The limits are tried from the lightest up, so they must ascend. A load of exactly 1 is still
    // NormalWeight, and anything above it already costs stamina.
    const auto& limits = GameVariables::Stats;
    if (load < limits.GoodWeight) return OverweightStatus::GoodWeight;
    if (load <= 1) return OverweightStatus::NormalWeight;
    if (load < limits.OverweightLowerSpeed) return OverweightStatus::LowerStamina;
    if (load < limits.OverweightNoRun) return OverweightStatus::LowerSpeed;
    return load < limits.OverweightNoMove ? OverweightStatus::NoRun : OverweightStatus::NoMove;
}

EffectDataList effects_of(OverweightStatus status) {
    constexpr auto source = Info::EffectSource::Weight;
    EffectDataList effects;
    const auto add = [&](const Info& info) {
        effects.AddEffect(info.CreateData(0, Info::EffectMagicType::Simple, CharacterGroup::Unknown));
    };
    const auto change = [&](EffectType type, Parameter parameter, Info::CalculationType calculation,
                            float value) {
        // Only a hindrance gets the overweight icon; the bonus for a light load carries none.
        const GUIBuffType icon = value < 0 ? GUIBuffType::Overweight : GUIBuffType::Unknown;
        if (value != 0)
            add(ParameterEffectInfo(source, type, parameter, icon, Info::EffectKind::Constant, calculation,
                                    value));
    };
    using enum Info::CalculationType;
    // The status is the index, so the rows must keep the order of the enum. LowerStamina, for
    // example, yields two effects, -0.15 stamina and -0.25 recovery, and none for speed.
    const Burden& burden = kBurdens[static_cast<std::size_t>(status)];
    change(EffectType::AdditionalStamina, Parameter::AdditionalStamina, Absolute, burden.stamina);
    change(EffectType::StaminaRecoverSpeed, Parameter::StaminaRecoverSpeed, Percent, burden.recovery);
    change(EffectType::MoveSpeedModifier, Parameter::MoveSpeedModifier, Absolute, burden.speed);
    if (status == OverweightStatus::NoRun) add(NoRunEffectInfo(source, EffectType::NoRun));
    if (status == OverweightStatus::NoMove) add(NoMoveEffectInfo(source, EffectType::NoMove));
    return effects;
}

/// Its own and those of its gems.
EffectDataList effects_of(const ItemData& item) {
    const auto* const dress = dynamic_cast<const DressItemData*>(&item);
    // Things that aren't worn as dress bring no effects, so the caller adds or removes an empty
    // list.
    if (!dress) return {};
    // A copy, so that the effects of the gems join it and not the dress's own list.
    EffectDataList effects = dress->Effects();
    for (std::int32_t i = 0; i < dress->NumGems(); ++i)
        for (const auto& effect : dress->GetGem(i)->Effects()) effects.AddEffect(effect);
    return effects;
}

}  // namespace

PlayerEffectsManager::PlayerEffectsManager(PlayerStats& player_stats, HumanInventory& player_inventory)
    : CharacterEffectsManager(player_stats, &player_inventory, CharacterGroup::Player),
      worn(player_inventory) {}

void PlayerEffectsManager::Init() {
    // A second call would connect each handler again and run it twice per event.
    if (is_inited) return;
    is_inited = true;

    const auto recalculate = [this] { recalculateEffects(); };
    for (std::size_t i = 0; i < stats_effects.size(); ++i)
        stats.GetEventBaseValueStat(static_cast<PlayerStatType>(i)).Connect(connections, recalculate);
    stats.EventLevelChanged().Connect(connections, recalculate);
    worn.EventInventoryChanged().Connect(
        connections, [this](const std::shared_ptr<ItemData>& item, InventoryStatus status) {
            if (item) on_inventory_changed(*item, status);
        });
    worn.EventGemChanged().Connect(
        connections, [this](const std::shared_ptr<ItemData>&, const std::shared_ptr<GemData>& gem,
                            GemInventoryStatus status) {
            // Just the gem's effects are added or removed, as those of the dress are already
            // counted. No pass is needed beforehand, so the call itself recalculates.
            if (gem && status == GemInventoryStatus::GemInserted) AddEffects(gem->Effects(), Recalculate);
            if (gem && status == GemInventoryStatus::GemExtracted) RemoveEffects(gem->Effects(), Recalculate);
        });

    // The return of his stamina follows from the pass before.
    recalculateEffects();
    recalculateEffects();
}

void PlayerEffectsManager::Clear() {
    CharacterEffectsManager::Clear();
    stats_effects = {};
    after_block_effects.ClearEffects();
    // The load hasn't changed, so update_weight_effects would find the same status and add
    // nothing. Its effects are therefore put back by hand. This doesn't show their buffs;
    // AddWeightEffectsToBuffsManager does that.
    for (const Effect& effect : weight_effects)
        if (EffectDataList* const list = parameter_list(*effect)) list->AddEffect(effect);
    recalculateEffects();
}

void PlayerEffectsManager::AddWeightEffectsToBuffsManager() const {
    for (const Effect& effect : weight_effects) HudFront::AddBuff(effect);
}

void PlayerEffectsManager::onEffectAdded(const Effect& effect) {
    HudFront::AddBuff(effect);
    // Effects without a list here still get their buff.
    if (EffectDataList* const list = own_list(*effect)) list->AddEffect(effect);
}

void PlayerEffectsManager::removeEffect(const Effect& effect) {
    CharacterEffectsManager::removeEffect(effect);
    if (EffectDataList* const list = own_list(*effect)) list->RemoveEffect(effect);
    HudFront::RemoveBuff(effect);
}

// The kind is tested first, so an after-block effect stays out of the stat lists and waits for
// ApplyAfterBlockEffects. A stat type of Count or above means no stat, and the test also keeps the
// index within the array.
EffectDataList* PlayerEffectsManager::own_list(const CharacterEffectData& effect) {
    if (effect.Kind() == Info::EffectKind::AfterBlock) return &after_block_effects;
    if (effect.StatType() >= PlayerStatType::Count) return nullptr;
    return &stats_effects[static_cast<std::size_t>(effect.StatType())];
}

void PlayerEffectsManager::recalculateEffects() {
    for (std::size_t i = 0; i < stats_effects.size(); ++i) {
        // Without the reset the effects would pile up: a bonus of 3 would count as 6 after the
        // second pass.
        stats.ResetStatEffects(static_cast<PlayerStatType>(i));
        stats_effects[i].ApplyEffects(stats, inventory);
    }
    // Must stand between the two stages: it needs the finished stats, and percent effects on
    // parameters need the new bases.
    stats.RecalcuateParametersBase();
    recalculateParametersEffects();
    // Only now it is known how much he can carry.
    if (update_weight_effects()) recalculateParametersEffects();
}

void PlayerEffectsManager::on_inventory_changed(const ItemData& item, InventoryStatus status) {
    switch (status) {
        case InventoryStatus::Dressed:
            // Added without a pass of its own, since the full one below is needed anyway: clothes
            // may change stats as well as parameters.
            AddEffects(effects_of(item), DontRecalculate);
            return recalculateEffects();
        case InventoryStatus::Undressed:
            RemoveEffects(effects_of(item), DontRecalculate);
            return recalculateEffects();
        // No effect comes or goes, but the ones with equipment conditions may now apply or cease
        // to.
        case InventoryStatus::ShieldPositionChanged:
            return recalculateEffects();
        default:
            // What merely lies in the bag can change the load and nothing else, so a pass is made
            // only when the status changes.
            if (update_weight_effects()) recalculateParametersEffects();
    }
}

bool PlayerEffectsManager::update_weight_effects() {
    const float capacity = stats.GetFloatParameterValue(Parameter::CarryWeight);
    // Also guards the division below; the old status stays in force.
    if (capacity <= 0) return false;
    // A weight of 60 with a capacity of 50 gives a load of 1.2.
    const OverweightStatus status = status_of(worn.GetItemsWeight() / capacity);
    if (status == overweight_status) return false;

    overweight_status = status;
    stats.SetCanRun(status < OverweightStatus::NoRun);
    stats.SetCanMove(status < OverweightStatus::NoMove);
    // The old effects must go before the list is replaced, since it is the record of what to
    // remove. The pass is left to the caller, which makes it on true.
    RemoveEffects(weight_effects, DontRecalculate);
    weight_effects = effects_of(status);
    AddEffects(weight_effects, DontRecalculate);
    return true;
}
