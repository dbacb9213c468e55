#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "rules/item_type.h"

/// Both bounds count.
struct ItemQualityRange {
    ItemQuality MinQuality = ItemQuality::Common, MaxQuality = ItemQuality::Common;

    /// From "#q:Good,Rare", in either order. Any other text leaves the range as it was.
    static bool TryParse(std::string_view text, ItemQualityRange& range);
    std::string ToString() const;  // for messages: "[Good,Rare]"

    bool Inside(ItemQuality quality) const { return MinQuality <= quality && quality <= MaxQuality; }
    bool Intersects(const ItemQualityRange& other) const {
        return MinQuality <= other.MaxQuality && other.MinQuality <= MaxQuality;
    }
    ItemQuality Rand() const;
    /// One that both have. Throws std::invalid_argument when they do not meet.
    ItemQuality RandIntersect(const ItemQualityRange& other) const;

    bool operator==(const ItemQualityRange&) const = default;
};

/// Selects items by what the data say of them. Loot, stores, quests and recipes all ask for items this way:
///     <Query itemType="Weapon,Shield" tags="Chest" qualityRange="#q:Good,Epic"/>
struct ItemQuery {
    enum class TagsCheckMode : std::int32_t { All, Any, StrickCompare };

    std::uint16_t Id = 0;                     // if not 0, nothing else counts
    ItemSubType SubType = ItemSubType::None;  // any. Only looked at together with `Types`
    ItemQualityRange QualityRange{ItemQuality::Common, ItemQuality::Epic};
    std::int32_t Types = 0;  // bits of `GetTypeValue`; 0 for any
    std::int32_t Tags = 0;   // bits of `TagBit`; 0 for any
    TagsCheckMode CheckMode = TagsCheckMode::All;

    /// From the element's attributes. Unknown words count as missing.
    void Load(const XmlNode& element);

    void AddType(ItemType type) { Types |= GetTypeValue(type); }
    bool ContainsType(ItemType type) const { return (Types & GetTypeValue(type)) != 0; }
    bool HasTypes() const { return Types > 0; }
    /// Whether it asks for anything but a quality.
    bool IsValid() const { return Id != 0 || Types > 0 || Tags > 0; }

    /// The type's bit in `Types`; none for `Unknown`.
    static constexpr std::int32_t GetTypeValue(ItemType type) {
        return type == ItemType::Unknown ? 0 : 1 << (static_cast<int>(type) - 1);
    }
    static std::int32_t GetTypeValue(std::string_view text);

    std::string ToString() const;  // for messages
};
