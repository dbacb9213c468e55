#include "items/equipment/item_effects_info_list.h"

#include <algorithm>
#include <limits>
#include <string>

#include "characters/effects/effect_list.h"
#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/texts/xml_extensions.h"

namespace {

std::int32_t rand_including_max(const RangeInt& range) {
    const std::int32_t end = std::min(range.Max, std::numeric_limits<std::int32_t>::max() - 1) + 1;
    return GameRandom::Rand(range.Min, end, GameRandom::Main);
}

}  // namespace

void ItemEffectsInfoList::EffectParametersInfo::Load(const XmlNode& element) {
    const std::string type = XmlExtensions::GetAttributeString(element, "type");
    std::shared_ptr<CharacterEffectInfo> created =
        EffectList::CreateEffect(type, CharacterEffectInfo::EffectSource::Item);
    if (!created)
        throw AssetLoadException(
            "ItemEffectsInfoList::EffectParametersInfo::Load: can't create effect with type " + type);
    try {
        created->Load(element);
    } catch (AssetLoadException& error) {
        error.AddMessage("ItemEffectsInfoList::EffectParametersInfo::Load: unable load effect " +
                         element.name);
        throw;
    }
    effect = std::move(created);
    magic_type = CharacterEffectInfo::GetMagicType(XmlExtensions::GetAttributeString(element, "magicType"));
    is_required = XmlExtensions::GetAttributeBool(element, "isRequired");
}

std::shared_ptr<CharacterEffectData> ItemEffectsInfoList::EffectParametersInfo::CreateData(
    std::int64_t level) const {
    return effect->CreateData(level, magic_type, CharacterGroup::Unknown);
}

void ItemEffectsInfoList::Load(const XmlNode& element) {
    count = XmlExtensions::GetAttributeRangeInt(element, "count", {});
    for (const XmlNode& child : element.children) {
        if (!child.IsElement()) continue;
        try {
            effects.emplace_back().Load(child);
        } catch (AssetLoadException& error) {
            error.AddMessage("ItemEffectsInfoList::Load: unable load effect");
            throw;
        }
    }
    if (count.Max == 0 && !effects.empty()) GameLog::Warning("Effects count is zero!");
    if (static_cast<std::int64_t>(effects.size()) < count.Max)
        GameLog::Warning("Effects count max range more than effects count!");
}

std::int32_t ItemEffectsInfoList::GetRequiredEffectsCount() const {
    return static_cast<std::int32_t>(std::ranges::count_if(effects, &EffectParametersInfo::IsRequired));
}

void ItemEffectsInfoList::AddEffectsData(std::uint64_t item_level, EffectDataList& item_effects,
                                         const RangeInt& quality_count, bool is_quality_fixed) const {
    const RangeInt range = is_quality_fixed ? count : count.Intersection(quality_count);
    const std::vector<bool> is_chosen = choose(range.IsValid() ? rand_including_max(range) : 0);
    for (std::size_t i = 0; i < effects.size(); ++i)
        if (is_chosen[i])
            item_effects.AddEffect(effects[i].CreateData(static_cast<std::int64_t>(item_level)));
}

/// By place in the list; always with the required ones.
std::vector<bool> ItemEffectsInfoList::choose(std::int32_t num_optional) const {
    std::vector<bool> is_chosen(effects.size());
    std::vector<std::size_t> optional;
    for (std::size_t i = 0; i < effects.size(); ++i) {
        is_chosen[i] = effects[i].IsRequired();
        if (!is_chosen[i]) optional.push_back(i);
    }
    if (num_optional >= static_cast<std::int64_t>(optional.size()))
        return std::vector<bool>(effects.size(), true);

    for (; num_optional > 0; --num_optional) {
        const auto place = optional.begin() +
                           GameRandom::Rand(0, static_cast<std::int32_t>(optional.size()), GameRandom::Main);
        is_chosen[*place] = true;
        optional.erase(place);
    }
    return is_chosen;
}
