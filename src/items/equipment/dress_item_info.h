#pragma once

#include <vector>

#include "characters/effects/effect_data_list.h"
#include "items/equipment/item_effects_info_list.h"
#include "items/item_info.h"
#include "rules/craft_recipe_type.h"

/// What can be worn or held. Its items come with random effects, as many as their quality says.
class DressItemInfo : public LevelItemInfo {
public:
    void Load(const XmlNode& element) override;

    bool IsDressItem() const override { return true; }
    /// Where a human has it.
    virtual ClothesSlotType ClothesType() const = 0;
    virtual ::ArmorType ArmorType() const { return ::ArmorType::Light; }

    std::int32_t NumGemSlots() const override { return num_gem_slots; }
    float DisappearChance() const override { return disappear_chance; }
    ItemQualityRange GetPossibleItemQuality() const override;

    CraftRecipeType CraftType() const { return craft_type; }
    // Epic items are improved by turning them into other ones. Both are 0 when this can't be done.
    std::uint16_t EpicLevel() const { return epic_level; }
    std::uint16_t EpicImprovedId() const { return epic_improved_id; }

    // How it looks on a figure. What is held hides nothing and fits any boots.
    virtual bool IsSkinned() const { return false; }
    /// Template of something else that is worn with it; may be empty.
    virtual const std::string& AdditionalPrefab() const;
    virtual ::BootsType BootsType() const { return ::BootsType::Low; }
    virtual std::span<const BodyPartType> HideBodyParts() const { return {}; }

    /// All that its items can have.
    const ItemEffectsInfoList& EffectsInfoList() const { return effects_info_list; }
    /// Those of a new item, magic ones first.
    EffectDataList CreateEffects(std::uint64_t item_level, ::ItemQuality item_quality) const;
    /// Null when its items don't have such an effect.
    std::shared_ptr<CharacterEffectData> GetEffect(EffectType type, std::uint64_t item_level) const;

    /// Whether there is one that an item with these effects doesn't have yet.
    bool HasFreeEffects(const EffectDataList& effects) const { return !free_effects(effects).empty(); }
    /// Such a one, by chance. Null when there is none.
    std::shared_ptr<CharacterEffectData> AddForgeEffect(EffectDataList& effects,
                                                        std::uint64_t item_level) const;

private:
    std::vector<const CharacterEffectInfo*> free_effects(const EffectDataList& effects) const;

    std::int32_t num_gem_slots = 0;
    CraftRecipeType craft_type = CraftRecipeType::Unknown;
    std::uint16_t epic_level = 0, epic_improved_id = 0;
    float disappear_chance = 0;
    ItemEffectsInfoList effects_info_list;
};
