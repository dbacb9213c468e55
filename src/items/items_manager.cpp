#include "items/items_manager.h"

#include <algorithm>
#include <memory>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/math/ordered_map.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "items/book_info.h"
#include "items/equipment/clothes_info.h"
#include "items/equipment/shield_info.h"
#include "items/equipment/weapon_info.h"
#include "items/gem_info.h"
#include "items/key_info.h"
#include "items/potion_info.h"

namespace ItemsManager {
namespace {

using Infos = std::vector<const ItemInfo*>;

OrderedMap<std::uint16_t, std::unique_ptr<ItemInfo>> all_infos;

std::unique_ptr<ItemInfo> create_info(ItemType type) {
    switch (type) {
        case ItemType::Weapon:
            return std::make_unique<WeaponInfo>();
        case ItemType::Gem:
            return std::make_unique<GemInfo>();
        case ItemType::Clothes:
            return std::make_unique<ClothesInfo>();
        case ItemType::Key:
            return std::make_unique<KeyInfo>();
        case ItemType::Potion:
            return std::make_unique<PotionInfo>();
        case ItemType::Shield:
            return std::make_unique<ShieldInfo>();
        case ItemType::Book:
            return std::make_unique<BookInfo>();
        case ItemType::Gold:
        case ItemType::Diamond:
        case ItemType::Resource:
            return std::make_unique<StackableItemInfo>();
        case ItemType::Unknown:
            break;
    }
    return nullptr;
}

void add_info(const XmlNode& element, ItemType type) {
    auto info = create_info(type);
    if (!info) throw AssetLoadException("ItemsManager::Load:: can't create info with type: Unknown");
    info->Load(element);
    const std::uint16_t id = info->Id();
    if (!all_infos.Add(id, std::move(info)))
        throw AssetLoadException("ItemsManager::Load:: dublicate info id = " + std::to_string(id));
}

void load_info(const XmlNode& element) {
    const ItemType type = ItemInfo::GetItemType(XmlExtensions::GetAttributeString(element, "type"));
    try {
        add_info(element, type);
    } catch (AssetLoadException& error) {
        error.AddMessage("ItemsManager::Load:: can't load info " + std::string(engine::EnumText(type)) +
                         ", id " + XmlExtensions::GetAttributeString(element, "id") + ", line " +
                         std::to_string(element.line));
        throw;
    }
}

const ItemInfo* get_random(const Infos& infos) {
    if (infos.empty()) return nullptr;
    const auto size = static_cast<std::int32_t>(infos.size());
    return infos[static_cast<std::size_t>(GameRandom::Rand(0, size, GameRandom::Main))];
}

/// Levels matter only where there is a choice among items with levels.
bool is_chosen_by_level(const Infos& infos, std::uint64_t level) {
    return level != 0 && infos.size() > 1 && infos.front()->HasLevel();
}

/// For levels that none of the items has.
const ItemInfo* get_nearest(const Infos& infos, const RangeUlong& levels) {
    const auto min = [](const ItemInfo* info) { return info->Level().Min; };
    const auto max = [](const ItemInfo* info) { return info->Level().Max; };
    const ItemInfo* const highest = *std::ranges::max_element(infos, {}, max);
    return levels.Min > max(highest) ? highest : *std::ranges::min_element(infos, {}, min);
}

}  // namespace

void Reset() {
    all_infos.Clear();
}

void Load(const XmlNode& root) {
    if (root.name != "GameInfo") return;
    for (const XmlNode& child : root.children)
        if (child.name == "Info") load_info(child);
}

bool HasInfo(std::uint16_t id) {
    return GetInfo(id) != nullptr;
}

const ItemInfo* GetInfo(std::uint16_t id) {
    const auto* const info = all_infos.Find(id);
    return info ? info->get() : nullptr;
}

Infos GetInfos(const ItemQuery& query, std::uint64_t level) {
    if (query.Id != 0) {
        const ItemInfo* const info = GetInfo(query.Id);
        return info ? Infos{info} : Infos{};
    }
    Infos matches;
    for (const auto& [id, info] : all_infos)
        if (info->IsMatch(query) && (level == 0 || info->Level().Inside(level)))
            matches.push_back(info.get());
    return matches;
}

const ItemInfo* GetRandomInfo(const ItemQuery& query) {
    const Infos infos = GetInfos(query);
    if (infos.size() != 1) return get_random(infos);
    const ItemInfo* const info = infos.front();
    const ItemQualityRange possible = info->GetPossibleItemQuality();
    if (possible.Intersects(query.QualityRange)) return info;
    GameLog::Error("ItemsManager::GetRandomInfo: " + info->Title() + " possible quality " +
                   possible.ToString() + " but query quality is " + query.QualityRange.ToString());
    return nullptr;
}

const ItemInfo* GetRandomInfo(const ItemQuery& query, const RangeUlong& levels) {
    const Infos infos = GetInfos(query);
    if (infos.empty()) return nullptr;
    if (infos.size() == 1) return infos.front();

    OrderedMap<ItemSubType, Infos> sorts;
    for (const ItemInfo* info : infos)
        if (!info->HasLevel() || info->Level().Intersect(levels)) sorts[info->SubType()].push_back(info);
    if (sorts.empty()) return get_nearest(infos, levels);
    return get_random(*sorts.Find(GameRandom::GetRandNotEmptyListKey(sorts)));
}

Infos GetInfoList(ItemType type, ItemSubType sub_type) {
    Infos list;
    for (const auto& [id, info] : all_infos)
        if (info->ItemType() == type && (sub_type == ItemSubType::None || info->SubType() == sub_type))
            list.push_back(info.get());
    return list;
}

const ItemInfo* GetFirstInfo(ItemType type, ItemSubType sub_type, std::uint64_t level) {
    const Infos infos = GetInfoList(type, sub_type);
    if (infos.empty()) return nullptr;
    if (!is_chosen_by_level(infos, level)) return infos.front();
    const auto fitting =
        std::ranges::find_if(infos, [=](const ItemInfo* info) { return info->Level().Inside(level); });
    return fitting == infos.end() ? infos.front() : *fitting;
}

const ItemInfo* GetRandomInfo(ItemType type, ItemSubType sub_type, std::uint64_t level) {
    Infos infos = GetInfoList(type, sub_type);
    if (is_chosen_by_level(infos, level))
        std::erase_if(infos, [=](const ItemInfo* info) { return !info->Level().Inside(level); });
    return get_random(infos);
}

}  // namespace ItemsManager
