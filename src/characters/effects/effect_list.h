#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "characters/effects/character_effect_info.h"
#include "characters/effects/effect_data_list.h"

/// What a potion, a gem, a skill or a card does, as the data say it. Several lists may hold the same effect.
class EffectList {
public:
    using Effect = std::shared_ptr<const CharacterEffectInfo>;
    using EffectSource = CharacterEffectInfo::EffectSource;

    /// By the effect's name in the data; null when there is none of this name.
    static std::unique_ptr<CharacterEffectInfo> CreateEffect(std::string_view type, EffectSource source);

    /// Appends what stands in the first block "Effects" in or below the element, if there is one.
    void Load(const XmlNode& element, EffectSource source);

    /// A new effect for each, in the same order.
    EffectDataList CreateDataList(std::int64_t level, CharacterEffectInfo::EffectMagicType magic,
                                  CharacterGroup group) const;

    /// Unless it is here already.
    void AddEffect(Effect effect);
    void AddEffects(const EffectList& others);
    void RemoveEffect(Effect effect);
    void RemoveEffects(const EffectList& others);
    void RemoveAt(std::int32_t index) { effects.erase(effects.begin() + index); }
    void ClearEffects() { effects.clear(); }

    std::int32_t NumEffects() const { return static_cast<std::int32_t>(effects.size()); }
    const Effect& GetEffect(std::int32_t index) const { return effects.at(static_cast<std::size_t>(index)); }

    auto begin() const { return effects.begin(); }
    auto end() const { return effects.end(); }

private:
    std::vector<Effect> effects;
};
