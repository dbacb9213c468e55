#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "rules/character_parameter_type.h"
#include "rules/damage.h"
#include "rules/effect_type.h"
#include "rules/gui_buff_type.h"

class CharacterEffectData;
class CharacterStats;

/// What the data or a rule of the game say of an effect. It never changes once it is read, so anybody may
/// share it. `CreateData` makes the effect that acts on somebody.
class CharacterEffectInfo {
public:
    enum class EffectSource : std::int32_t {
        Unknown,
        Item,
        Potion,
        Skill,
        Card,
        Weight,
        Enemy,
        Mastery,
        Manager,
        Gem,
    };
    enum class EffectKind : std::int32_t {
        Unknown,
        Constant,     // stays while its holder stays: an item, a skill, a load
        Instant,      // acts once
        Timed,        // runs out
        AfterBlock,   // waits for a successful block
        MultiEffect,  // only carries others
        Level,        // ends with the dungeon level
    };
    /// All but `Simple` wait for a hit, and then have their chance.
    enum class EffectApplyType : std::int32_t {
        Simple,
        SuccessAttack,
        EnemyHit,
        EnemyRangeHit,
        EnemySectorHit,
        EnemyAreaHit,
    };
    enum class EffectMagicType : std::int32_t { Simple, Magic };
    /// A percentage is always one of the value without effects.
    enum class CalculationType : std::int32_t { Absolute, Percent };

    CharacterEffectInfo(EffectSource source, ::EffectType type);
    virtual ~CharacterEffectInfo() = default;

    virtual void Load(const XmlNode& element);

    /// A new effect for one owner.
    virtual std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                            CharacterGroup group) const = 0;

    EffectSource Source() const { return effect_source; }
    /// As the data write it, blanks included.
    const std::string& EffectName() const { return effect_name; }

    virtual ::EffectType EffectType() const { return effect_type; }
    virtual EffectKind Kind() const = 0;
    virtual EffectApplyType ApplyType() const { return apply_type; }
    virtual EffectMagicType MagicType() const { return EffectMagicType::Simple; }
    /// What it changes; `Unknown` when that is no parameter or no stat.
    virtual CharacterParameterType ParameterType() const = 0;
    virtual PlayerStatType StatType() const { return PlayerStatType::Unknown; }
    virtual GUIBuffType GUIType() const { return GUIBuffType::Unknown; }

    /// By which items are compared.
    virtual float Power() const { return 1; }
    /// That an attacker with these stats applies it with this hit.
    virtual float GetApplyChance(const CharacterStats&, const Damage&) const { return chance; }

    /// For the description of a potion or a skill.
    virtual std::string Description() const { return {}; }

    // Unknown words give `Simple`.
    static EffectApplyType GetApplyType(std::string_view text);
    static EffectMagicType GetMagicType(std::string_view text);

private:
    EffectApplyType apply_type = EffectApplyType::Simple;
    EffectSource effect_source;
    float chance = 1;
    ::EffectType effect_type;
    std::string effect_name;
};
