#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "characters/effects/character_effect_info.h"
#include "characters/effects/effect_data_list.h"
#include "core/texts/ranges.h"

/// The effects that a weapon or a piece of clothing can come with. Each new item gets the required ones and
/// some of the others, more for a better quality.
class ItemEffectsInfoList {
public:
    class EffectParametersInfo {
    public:
        void Load(const XmlNode& element);

        const CharacterEffectInfo& Effect() const { return *effect; }
        CharacterEffectInfo::EffectMagicType MagicType() const { return magic_type; }
        bool IsRequired() const { return is_required; }

        std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level) const;

    private:
        std::shared_ptr<const CharacterEffectInfo> effect;
        CharacterEffectInfo::EffectMagicType magic_type = CharacterEffectInfo::EffectMagicType::Simple;
        bool is_required = false;
    };

    void Load(const XmlNode& element);

    /// How many of the others an item gets, both bounds included.
    const RangeInt& Count() const { return count; }
    const std::vector<EffectParametersInfo>& Effects() const { return effects; }
    std::int32_t GetRequiredEffectsCount() const;

    /// Appends the effects of a new item. `quality_count` bounds the number of those that are not required,
    /// unless the data fix the quality.
    void AddEffectsData(std::uint64_t item_level, EffectDataList& item_effects, const RangeInt& quality_count,
                        bool is_quality_fixed) const;

private:
    std::vector<bool> choose(std::int32_t num_optional) const;

    RangeInt count;
    std::vector<EffectParametersInfo> effects;
};
