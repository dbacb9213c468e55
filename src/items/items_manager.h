#pragma once

#include <cstdint>
#include <vector>

#include "core/texts/ranges.h"
#include "items/item_info.h"

/// The catalog of all items, from the documents "GameInfo". It answers null when no item fits.
/// Lists are in the order of the data. Where a level is asked for, 0 stands for any.
namespace ItemsManager {

void Reset();
/// Adds to what is there. Throws an AssetLoadException.
void Load(const XmlNode& root);

bool HasInfo(std::uint16_t id);
const ItemInfo* GetInfo(std::uint16_t id);

/// All that match. Nothing but the id counts when the query has one.
std::vector<const ItemInfo*> GetInfos(const ItemQuery& query, std::uint64_t level = 0);
/// One of them.
const ItemInfo* GetRandomInfo(const ItemQuery& query);
/// One that fits the levels, or else the one that comes nearest. Sorts of items (swords, axes) have the same
/// chance, however many there are of each.
const ItemInfo* GetRandomInfo(const ItemQuery& query, const RangeUlong& levels);

std::vector<const ItemInfo*> GetInfoList(ItemType type, ItemSubType sub_type = ItemSubType::None);
/// The first for this level, or else the first of all.
const ItemInfo* GetFirstInfo(ItemType type, ItemSubType sub_type, std::uint64_t level);
const ItemInfo* GetRandomInfo(ItemType type, ItemSubType sub_type, std::uint64_t level);

// The same by class: GetInfo<PotionInfo>(108).
template <class T>
const T* GetInfo(std::uint16_t id) {
    return dynamic_cast<const T*>(GetInfo(id));
}
template <class T>
std::vector<const T*> GetInfoList(ItemSubType sub_type = ItemSubType::None) {
    std::vector<const T*> list;
    for (const ItemInfo* info : GetInfoList(T::kType, sub_type)) list.push_back(static_cast<const T*>(info));
    return list;
}
template <class T>
const T* GetRandomInfo(ItemSubType sub_type, std::uint64_t level) {
    return static_cast<const T*>(GetRandomInfo(T::kType, sub_type, level));
}

}  // namespace ItemsManager
