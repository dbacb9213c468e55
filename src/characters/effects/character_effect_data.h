#pragma once

#include <limits>
#include <string>

#include "characters/effects/character_effect_info.h"

class EffectDataList;
class Inventory;

/// An effect that acts on somebody, with the amounts for its level. It is never undone: whoever ends it
/// resets the numbers and applies all others again.
class CharacterEffectData {
public:
    using EffectMagicType = CharacterEffectInfo::EffectMagicType;
    using CalculationType = CharacterEffectInfo::CalculationType;

    CharacterEffectData(const CharacterEffectInfo& info, EffectMagicType magic);
    virtual ~CharacterEffectData() = default;

    /// Whether it may act now.
    virtual bool CanApply(const CharacterStats&, const Inventory*) const { return true; }
    /// `inventory` is what the character wears and holds; it may be null.
    virtual void ApplyEffect(CharacterStats& stats, const Inventory* inventory) = 0;

    // For effects that run out.
    virtual void Update() {}  // each frame
    virtual bool IsEnded() const { return false; }
    virtual float RemainSeconds() const { return std::numeric_limits<float>::max(); }
    virtual float TimePercent() const { return 1; }  // what remains of it, from 1 to 0

    /// Whether a newcomer may be merged into one that is there already.
    virtual bool CanStack() const { return false; }
    /// True when it has taken in the newcomer, which is then no longer needed.
    virtual bool Stack(const CharacterEffectData& /*newcomer*/) { return false; }

    CharacterEffectInfo::EffectSource EffectSource() const { return effect_source; }
    virtual ::EffectType EffectType() const { return effect_type; }
    CharacterEffectInfo::EffectKind Kind() const { return kind; }
    CharacterEffectInfo::EffectApplyType ApplyType() const { return apply_type; }
    EffectMagicType MagicType() const { return magic_type; }
    CharacterParameterType ParameterType() const { return parameter_type; }
    PlayerStatType StatType() const { return stat_type; }
    GUIBuffType GUIType() const { return gui_type; }
    float Power() const { return power; }

    /// The smith has added it to its item.
    bool IsForgeEffect() const { return is_forge_effect; }
    void SetForgeEffect(bool is_forged) { is_forge_effect = is_forged; }

    // Lines for tooltips: what it does, and what it will do at the next level.
    virtual std::string Description() const { return {}; }
    virtual std::string AdditionalDescription() const { return {}; }

    /// Those that it carries; null when it carries none.
    virtual const EffectDataList* Effects() const { return nullptr; }

protected:
    void set_stat_type(PlayerStatType stat) { stat_type = stat; }

private:
    CharacterEffectInfo::EffectSource effect_source;
    CharacterParameterType parameter_type;
    PlayerStatType stat_type;
    CharacterEffectInfo::EffectKind kind;
    CharacterEffectInfo::EffectApplyType apply_type;
    EffectMagicType magic_type;
    GUIBuffType gui_type;
    bool is_forge_effect = false;
    float power;
    ::EffectType effect_type;
};
