#include "town/stores/store.h"

#include <algorithm>
#include <functional>
#include <string>

#include "characters/game_player.h"
#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/math/game_utils.h"
#include "core/math/utils_math.h"
#include "core/save/packed_date.h"
#include "core/save/saved_values.h"
#include "core/texts/xml_extensions.h"
#include "engine/scene/clock.h"
#include "gui/front/game_gui_base.h"
#include "items/items_manager.h"
#include "rules/balance/game_variables.h"
#include "save/game_lock.h"
#include "save/one_write.h"
#include "save/refill_grid.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"

namespace StoresManager {
namespace {

std::uint64_t player_level() {
    return PlayerProfile::GamePlayer().PlayerStats().Level();
}

RangeUlong player_window() {
    return UtilsMath::GetRangeUlongWithSpread(player_level(), GameVariables::Store.ItemsGenerationLevelSpread,
                                              1, Amounts::kMost);
}

bool is_eligible(const ItemInfo& kind, const StoreItemInfo& entry, const RangeUlong& window) {
    if (!kind.HasLevel()) return true;
    if (!kind.Level().Intersect(window)) return false;
    return !entry.HasLevel() || (kind.Level().Intersect(entry.Level) && window.Intersect(entry.Level));
}

std::uint64_t draw_level(const ItemInfo& kind, const StoreItemInfo& entry, const RangeUlong& window) {
    if (!kind.HasLevel()) return 1;
    return GameUtils::GetItemLevel(
        player_level(), entry.HasLevel() ? entry.Level.Intersection(window) : window, kind.Level());
}

}  // namespace

void StoreItemInfo::Load(const XmlNode& element) {
    ItemQuery.Load(element);
    Level = XmlExtensions::GetAttributeRangeUlong(element, "level", Level);
    NeedMark = XmlExtensions::GetAttributeBool(element, "need_mark");
    IsRequired = XmlExtensions::GetAttributeBool(element, "is_required");
}

bool StoreItemData::Buy() {
    return store->BuyItem(*this);
}

void StoreItemData::DecreaseCount() {
    if (count > 0) --count;
}

void Store::Load(const XmlNode& element) {
    period_items_count = XmlExtensions::GetAttributeInt(element, "period_items_count");
    update_period = XmlExtensions::GetAttributeFloat(element, "update_period", update_period);
    if (!(update_period >= 1)) throw AssetLoadException("Store::Load: update_period is below 1");
    for (const XmlNode& child : element.children)
        if (child.name == "Query") store_items_info.emplace_back().Load(child);
}

void Store::Update() {
    if (!is_loaded || !RefillGrid::IsDue(next_update_time, RefillGrid::Ticks(update_period))) return;
    refreshes_done = 0;
    UpdateTime();
    UpdateItems();
}

bool Store::BuyItem(StoreItemData& offer) {
    const auto place = std::ranges::find(current_items, &offer, &std::shared_ptr<StoreItemData>::get);
    if (place == current_items.end() || !offer.IsValid()) {
        GameGUIBase::ShowMessage("something_went_wrong", false);
        return false;
    }
    const std::shared_ptr<StoreItemData> bought = *place;  // it may leave the shelf
    const Price price = bought->Item()->BuyPrice();
    {
        const PlayerProfile::OneWrite whole_purchase;  // a quest may end by it, and save
        HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
        if (!inventory.TryBuy(price)) return false;
        bought->Item()->SetMarked(false);
        inventory.BuyItem(bought->Item());
        bought->DecreaseCount();
        if (!bought->IsValid()) std::erase(current_items, bought);
        Metrics::PushToBoughtStack(price, store_type);
        PlayerProfile::SaveStoreBuy(true);
    }
    event_changed.Run();
    return true;
}

void Store::UpdateItems() {
    restock();
    PlayerProfile::SaveStoresData(true);
    event_changed.Run();
}

void Store::UpdateTime() {
    const std::int64_t now = engine::Clock::UtcNow();
    next_update_time = now + RefillGrid::Ticks(update_period);
    GameLog::Message("Store undated at " + RefillGrid::MomentText(now) + ", next update at " +
                     RefillGrid::MomentText(next_update_time));
}

std::int64_t Store::TimeBeforeRefresh() const {
    return next_update_time - engine::Clock::UtcNow();
}

bool Store::CanRefresh() const {
    return !GameLock::IsLocked(GameLock::Feature::StoreRefresh) &&
           refreshes_done < GameVariables::Store.MaxRefreshes;
}

void Store::Refresh() {
    ++refreshes_done;
    UpdateTime();
    UpdateItems();
}

void Store::SaveData(BinaryUnit& unit) const {
    SaveWriter(unit.Stream())(PackDate(next_update_time), refreshes_done);
    for (const auto& offer : current_items) {
        BinaryUnit& child = unit.CreateChildUnit(BinaryUnitType::Item);
        const SaveWriter save(child.Stream());
        save(offer->Info().Id());
        offer->Item()->Save(child);
        save(offer->Count(), offer->Item()->IsMarked());
    }
}

Store::ReadResult Store::LoadData(BinaryUnit& unit) {
    is_loaded = true;
    clear_stock();
    std::int64_t date;
    if (!SaveReader(unit.Stream())(date, refreshes_done)) return ReadResult::Failed;
    next_update_time = UnpackDate(date);

    if (const std::int64_t period = RefillGrid::Ticks(update_period);
        RefillGrid::IsDue(next_update_time, period)) {
        next_update_time = RefillGrid::NextPoint(period);
        refreshes_done = 0;
        restock();
        event_changed.Run();
        return ReadResult::Restocked;
    }
    for (int i = 0; i < unit.NumChildren(); ++i) {
        BinaryUnit& child = unit.GetChild(i);
        if (child.Type() == BinaryUnitType::Item && !load_item(child)) return ReadResult::Failed;
    }
    return ReadResult::Kept;
}

void Store::SetUpAnew() {
    is_loaded = true;
    refreshes_done = 0;
    restock();
    UpdateTime();
    event_changed.Run();
}

void Store::restock() {
    clear_stock();
    Pools pools;
    const RangeUlong window = player_window();
    for (const StoreItemInfo& entry : store_items_info) take_candidates(entry, window, pools);
    while (!is_full() && GameUtils::IsDictionaryNotEmpty(pools)) draw(pools, window);
    std::ranges::stable_sort(current_items, std::greater(),
                             [](const auto& offer) { return offer->Info().StoreChance(); });
}

void Store::clear_stock() {
    for (const auto& offer : current_items) offer->MakeInvalid();
    current_items.clear();
}

void Store::take_candidates(const StoreItemInfo& entry, const RangeUlong& window, Pools& pools) {
    for (const ItemInfo* kind : ItemsManager::GetInfos(entry.ItemQuery)) {
        if (!is_eligible(*kind, entry, window)) continue;
        if (!entry.IsRequired)
            pools[kind->SubType()].Add({kind, &entry}, kind->StoreChance());
        else if (!is_full())
            stock(*kind, entry, window);
    }
}

/// Each sort has the same chance, however many kinds it has.
void Store::draw(Pools& pools, const RangeUlong& window) {
    auto& pool = pools[GameRandom::GetRandNotEmptyListKey(pools)];
    const std::size_t index = pool.DrawIndex(GameRandom::Main);
    const Candidate drawn = pool[index];
    pool.RemoveAt(index);
    stock(*drawn.kind, *drawn.entry, window);
}

void Store::stock(const ItemInfo& kind, const StoreItemInfo& entry, const RangeUlong& window) {
    const std::uint64_t level = draw_level(kind, entry, window);
    const ItemQuality quality = entry.ItemQuery.QualityRange.RandIntersect(kind.GetPossibleItemQuality());
    const std::shared_ptr<ItemData> item = kind.CreateData(level, quality);
    item->SetMarked(entry.NeedMark);
    const auto count =
        static_cast<std::uint16_t>(std::min<std::int32_t>(kind.StackSize(), kind.StoreCount()));
    current_items.push_back(std::make_shared<StoreItemData>(*this, item, count));
}

/// A kind that the data no longer have costs only itself.
bool Store::load_item(BinaryUnit& unit) {
    unit.Stream().Seek(0);
    const SaveReader read(unit.Stream());
    std::uint16_t id, count;
    bool is_marked;
    if (!read(id)) return false;
    if (!ItemsManager::HasInfo(id)) {
        GameLog::Error("Store::LoadData: can`t find item " + std::to_string(id));
        return true;
    }
    const std::shared_ptr<ItemData> item = ItemsManager::GetInfo(id)->CreateData(unit);
    if (!item || !read(count, is_marked)) return false;
    item->SetMarked(is_marked);
    current_items.push_back(std::make_shared<StoreItemData>(*this, item, count));
    return true;
}

}  // namespace StoresManager
