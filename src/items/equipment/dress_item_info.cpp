#include "items/equipment/dress_item_info.h"

#include <algorithm>
#include <limits>

#include "core/assets/asset_load_exception.h"
#include "core/math/game_random.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"

namespace {

/// How many effects by chance an item of a quality has.
RangeInt num_effects(ItemQuality quality) {
    switch (quality) {
        case ItemQuality::Good:
        case ItemQuality::Rare:
        case ItemQuality::Legendary:
            return {static_cast<std::int32_t>(quality), static_cast<std::int32_t>(quality)};
        case ItemQuality::Epic:
            return {static_cast<std::int32_t>(quality), std::numeric_limits<std::int32_t>::max()};
        default:
            return {};
    }
}

ItemQuality quality_of(std::int32_t effects_count) {
    return static_cast<ItemQuality>(
        std::clamp(effects_count, 0, static_cast<std::int32_t>(ItemQuality::Epic)));
}

}  // namespace

void DressItemInfo::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    LevelItemInfo::Load(element);
    if (const XmlNode* const node = Find(element, "NumGemSlots")) num_gem_slots = GetValueInt(*node);
    if (const XmlNode* const node = Find(element, "CraftType"))
        craft_type = Words::Parse<CraftRecipeType>(GetValueString(*node)).value_or(CraftRecipeType::Unknown);
    if (const XmlNode* const node = Find(element, "Epic")) {
        epic_level = GetAttributeUShort(*node, "level");
        epic_improved_id = GetAttributeUShort(*node, "improvedId");
    }
    if (const XmlNode* const node = Find(element, "DisappearChance")) disappear_chance = GetValueFloat(*node);
    const XmlNode* const effects = Find(element, "Effects");
    if (!effects) return;
    try {
        effects_info_list.Load(*effects);
    } catch (AssetLoadException& error) {
        error.AddMessage("DressItem::Load:: unable load effects for " + std::to_string(Id()));
        throw;
    }
}

ItemQualityRange DressItemInfo::GetPossibleItemQuality() const {
    if (OverrideQuality()) return LevelItemInfo::GetPossibleItemQuality();
    const RangeInt& count = effects_info_list.Count();
    return {quality_of(count.Min), quality_of(count.Max)};
}

const std::string& DressItemInfo::AdditionalPrefab() const {
    static const std::string none;
    return none;
}

EffectDataList DressItemInfo::CreateEffects(std::uint64_t item_level, ::ItemQuality item_quality) const {
    EffectDataList effects;
    effects_info_list.AddEffectsData(item_level, effects, num_effects(item_quality), OverrideQuality());
    effects.Sort();
    return effects;
}

std::shared_ptr<CharacterEffectData> DressItemInfo::GetEffect(EffectType type,
                                                              std::uint64_t item_level) const {
    for (const auto& entry : effects_info_list.Effects())
        if (entry.Effect().EffectType() == type)
            return entry.CreateData(static_cast<std::int64_t>(item_level));
    return nullptr;
}

std::vector<const CharacterEffectInfo*> DressItemInfo::free_effects(const EffectDataList& effects) const {
    std::vector<const CharacterEffectInfo*> free;
    for (const auto& entry : effects_info_list.Effects()) {
        const EffectType type = entry.Effect().EffectType();
        if (std::ranges::none_of(effects, [=](const auto& effect) { return effect->EffectType() == type; }))
            free.push_back(&entry.Effect());
    }
    return free;
}

std::shared_ptr<CharacterEffectData> DressItemInfo::AddForgeEffect(EffectDataList& effects,
                                                                   std::uint64_t item_level) const {
    const auto free = free_effects(effects);
    if (free.empty()) return nullptr;
    const auto number = GameRandom::Rand(0, static_cast<std::int32_t>(free.size()), GameRandom::Main);
    auto effect = free[static_cast<std::size_t>(number)]->CreateData(
        static_cast<std::int64_t>(item_level), CharacterEffectInfo::EffectMagicType::Simple,
        CharacterGroup::Unknown);
    effect->SetForgeEffect(true);
    effects.AddEffect(effect);
    return effect;
}
