#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "characters/effects/effect_list.h"
#include "events/event.h"

class BleedingEffectInfo;

/// Keeps all that acts on one fighter, and what his blows may do to others. Whenever an effect comes or goes,
/// all his parameters go back to their bases and all effects are applied again.
class CharacterEffectsManager {
public:
    using Effect = EffectDataList::Effect;
    enum class RecalculateMode : std::int32_t { Recalculate, DontRecalculate };

    /// An enemy's. Stats and inventory outlive it; the inventory may be null.
    CharacterEffectsManager(CharacterStats& owner_stats, Inventory* owner_inventory)
        : CharacterEffectsManager(owner_stats, owner_inventory, CharacterGroup::Enemy) {}
    virtual ~CharacterEffectsManager() = default;

    virtual void AddEffect(const Effect& effect);
    // An empty list causes no recalculation.
    void AddEffects(const EffectDataList& effects, RecalculateMode mode);
    void RemoveEffects(const EffectDataList& effects, RecalculateMode mode);
    /// Those that wait for a hit are kept for his blows; the others act on himself, at level 1.
    void AddEffects(const EffectList& descriptions);
    /// Only from those kept for his blows.
    void RemoveEffects(const EffectList& descriptions);

    /// All that would end with time or with the level.
    void RemoveLevelEffects();
    // Those with this icon.
    void RemoveTimedBuff(GUIBuffType buff) { remove_buff(timed_parameters_effects, buff); }
    void RemoveLevelBuff(GUIBuffType buff) { remove_buff(level_effects, buff); }
    /// Forgets all but the wounds that every fighter can cause.
    virtual void Clear();

    /// Rolls what one of his hits causes, and appends it to `effects`.
    void GetEffects(CharacterEffectInfo::EffectApplyType apply_type, std::uint64_t level,
                    const Damage& damage, EffectDataList& effects) const;

    /// Each frame in which he lives and the game runs.
    void Update();

    GameEvent::Event<>& EventEffectsRecalculeted() { return event_effects_recalculeted; }

protected:
    /// The hero's wounds follow other rules than an enemy's.
    CharacterEffectsManager(CharacterStats& owner_stats, Inventory* owner_inventory, CharacterGroup side);

    void addEffect(const Effect& effect);
    /// Once for each effect that is kept.
    virtual void onEffectAdded(const Effect&) {}
    virtual void removeEffect(const Effect& effect);
    virtual void recalculateEffects() { recalculateParametersEffects(); }
    /// In the order of the parameters. Tells the listeners.
    void recalculateParametersEffects();
    /// Null when the effect changes no parameter.
    EffectDataList* parameter_list(const CharacterEffectData& effect);

    CharacterStats& stats;
    Inventory* const inventory;
    GameEvent::EventConnections connections;

private:
    void create_wounds(CharacterGroup side);
    void update_bleeding_effect();
    void keep(const Effect& effect);
    bool stackEffect(const CharacterEffectData& effect);
    void report_wound(const CharacterEffectData& effect) const;
    void remove_buff(const EffectDataList& list, GUIBuffType buff);
    CharacterGroup group() const;

    std::array<EffectDataList, static_cast<std::size_t>(CharacterParameterType::Count)> parameters_effects;
    EffectDataList timed_parameters_effects, level_effects;

    EffectList wounds;                         // bleeding, fracture and corrupted armour
    std::array<EffectList, 6> on_hit_effects;  // by EffectApplyType
    std::shared_ptr<BleedingEffectInfo> bleeding_effect;

    GameEvent::EventInvoker<> event_effects_recalculeted;
};
