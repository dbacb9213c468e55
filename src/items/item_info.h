#pragma once

#include <cstdint>
#include <string_view>

#include "engine/drawing/sprite.h"
#include "items/item_type.h"

/// What the data say of a kind of item.
class ItemInfo {
public:
    explicit ItemInfo(std::uint16_t info_id) : id(info_id) {}
    virtual ~ItemInfo() = default;

    std::uint16_t Id() const { return id; }
    virtual ::ItemType ItemType() const { return ::ItemType::Unknown; }

    /// Null until it is loaded.
    const engine::Asset<engine::Sprite>& Icon() const { return icon; }

    /// Of a dropped item, when it is touched.
    virtual float DisappearChance() const { return 0; }

    /// `Unknown` for any text that is no type's word.
    static ::ItemType GetItemType(std::string_view text);

private:
    std::uint16_t id;
    engine::Asset<engine::Sprite> icon;
};

/// Gems and all that is worn: each single item has a level.
class LevelItemInfo : public ItemInfo {
public:
    using ItemInfo::ItemInfo;
};
