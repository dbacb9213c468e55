#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "core/assets/assets_manager.h"
#include "core/assets/document_icon.h"
#include "core/save/binary_unit.h"
#include "core/sound/sound_settings.h"
#include "core/texts/ranges.h"
#include "items/item_query.h"
#include "rules/item_type.h"
#include "rules/price.h"

class Item;
class ItemData;

/// What the data say of a kind of item. There is one for each id; `ItemsManager` owns it and nobody changes
/// it. It makes the single items of its kind.
class ItemInfo {
public:
    virtual ~ItemInfo() = default;

    /// The element "Info". Throws an AssetLoadException.
    virtual void Load(const XmlNode& element);

    /// A new item. Kinds without levels or qualities ignore them.
    std::shared_ptr<ItemData> CreateData(std::uint64_t level, ::ItemQuality item_quality) const;
    /// One of any level and quality that the data allow.
    std::shared_ptr<ItemData> CreateRandomData() const;
    /// A saved one, from behind its id. Null when the unit holds no such item.
    std::shared_ptr<ItemData> CreateData(BinaryUnit& unit) const;

    /// The item as a thing in the scene, lying loose where its data say. It belongs to whoever asked. After
    /// the callback has heard of a failure, an AssetLoadException tells of it too.
    static void CreateItemObjectAsync(const std::shared_ptr<ItemData>& data,
                                      std::function<void(LoadResult, Item*)> callback);

    std::uint16_t Id() const { return id; }
    ::ItemType ItemType() const { return item_type; }
    ItemSubType SubType() const { return subtype; }
    bool HasTag(ItemTag tag) const { return (tags & TagBit(tag)) != 0; }
    std::int32_t Tags() const { return tags; }

    // In the player's language.
    std::string Title() const;
    virtual std::string GUIInfo() const;  // what it is good for
    /// Null until it is loaded, and when there is none.
    const engine::Asset<engine::Sprite>& Icon() const { return icon.Sprite(); }
    const std::string& IconAddress() const { return icon.Address(); }
    /// The template of the item as a thing in a level or on a figure. Empty when it only shows its icon.
    const std::string& Address() const { return address; }
    /// For the sound of taking it.
    ItemSoundMaterial GetItemSoundMaterial() const;

    /// The bags that take it, its own one first.
    std::span<const SlotType> SlotTypes() const { return GetSlotTypes(item_type); }
    SlotType MainSlotType() const { return SlotTypes().front(); }
    virtual std::int32_t StackSize() const { return 1; }
    float Weight() const { return weight; }  // of one
    /// It is gone when the player leaves the dungeon.
    bool OneLevel() const { return one_level; }

    const ::Price& Price() const { return price; }
    // Weights of this kind where loot and stores choose among kinds.
    float ChestChance() const { return chest_chance; }
    float StoreChance() const { return store_chance; }
    /// The most that a store offers.
    std::uint16_t StoreCount() const { return store_count; }

    /// All items of this kind have the quality `Quality`.
    bool OverrideQuality() const { return override_quality; }
    ::ItemQuality Quality() const { return quality; }
    virtual ItemQualityRange GetPossibleItemQuality() const { return {quality, quality}; }
    /// For a new item: a possible quality that was also asked for. When there is none, the nearest possible
    /// one, and a warning.
    ::ItemQuality GetRandomQuality(const ItemQualityRange& wanted) const;

    virtual bool HasLevel() const { return false; }
    /// Those at which there are such items.
    virtual RangeUlong Level() const { return {1, 1}; }

    virtual bool IsDressItem() const { return false; }  // worn or held
    virtual bool IsHandItem() const { return false; }
    virtual bool IsConsumable() const { return false; }
    virtual std::int32_t NumGemSlots() const { return 0; }
    /// That it vanishes when the player takes it from the ground.
    virtual float DisappearChance() const { return 0; }

    bool IsMatch(const ItemQuery& query) const;

    // Words of the data. Unknown ones give `Unknown`, `None`, `Common` and no tags.
    static ::ItemType GetItemType(std::string_view text);
    static ItemSubType GetItemSubType(std::string_view text);
    static ::ItemQuality GetItemQuality(std::string_view text);
    static std::int32_t GetTagValue(std::string_view text);
    static std::int32_t GetTags(std::string_view text);  // separated by commas

    /// In the player's language.
    static std::string GetItemQualityString(::ItemQuality quality);
    static std::span<const SlotType> GetSlotTypes(::ItemType type);
    /// Lit stars that stand for a level. They begin again with each further colour.
    static std::int32_t GetStarsCount(std::uint64_t level);

private:
    /// To be filled by `Generate` or `Load`.
    virtual std::shared_ptr<ItemData> new_data() const;

    std::uint16_t id = 0;  // never 0 once it is loaded
    ::ItemType item_type = ::ItemType::Unknown;
    ItemSubType subtype = ItemSubType::None;
    std::string address;
    std::string title, gui_info;  // keys of texts
    DocumentIcon icon;
    float weight = 0;
    bool one_level = false;
    ::Price price{1, CurrencyType::Gold};
    std::int32_t tags = 0;
    float chest_chance = 1, store_chance = 1;
    std::uint16_t store_count = 1;
    bool override_quality = false;
    ::ItemQuality quality = ::ItemQuality::Common;
};

/// Things that lie in a bag by the dozen: gold, diamonds, resources, and the kinds below it.
class StackableItemInfo : public ItemInfo {
public:
    void Load(const XmlNode& element) override;

    std::int32_t StackSize() const override { return stack_size; }
    bool IsConsumable() const override { return true; }

private:
    std::int32_t stack_size = 1;
};

/// Gems and all that is worn or held: each single item has a level.
class LevelItemInfo : public ItemInfo {
public:
    void Load(const XmlNode& element) override;

    bool HasLevel() const override { return true; }
    RangeUlong Level() const override { return level; }

private:
    RangeUlong level{1, 100};
};
