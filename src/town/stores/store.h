#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "core/math/amounts.h"
#include "core/math/ordered_map.h"
#include "core/math/weighted_list.h"
#include "events/event.h"
#include "items/item_data.h"
#include "town/stores/store_type.h"

namespace StoresManager {

class Store;

/// What a store may have: one element "Query" of it.
struct StoreItemInfo {
    void Load(const XmlNode& element);
    bool HasLevel() const { return Level.Max != Amounts::kMost; }

    ::ItemQuery ItemQuery;
    RangeUlong Level{1, Amounts::kMost};
    bool NeedMark = false;
    bool IsRequired = false;  // all that it selects is there, before anything is drawn
};

/// One thing on a shelf. Lists and panels share it, so it may outlive its place there: it has no pieces then.
struct StoreItemData : std::enable_shared_from_this<StoreItemData> {
    StoreItemData(Store& seller, std::shared_ptr<ItemData> offered, std::uint16_t pieces)
        : store(&seller), item(std::move(offered)), count(pieces) {}

    const ItemInfo& Info() const { return item->Info(); }
    /// The same one for every piece.
    const std::shared_ptr<ItemData>& Item() const { return item; }
    std::uint16_t Count() const { return count; }
    bool IsValid() const { return item && count > 0; }

    /// One piece.
    bool Buy();
    void DecreaseCount();
    void MakeInvalid() { count = 0; }

private:
    Store* store;
    std::shared_ptr<ItemData> item;
    std::uint16_t count;
};

/// A few goods that suit the hero's level. They give way to new ones when their time is over, or when he pays
/// for that.
class Store {
public:
    explicit Store(StoresManager::StoreType type) : store_type(type) {}
    Store(const Store&) = delete;
    Store& operator=(const Store&) = delete;

    /// The element "Store".
    void Load(const XmlNode& element);
    void Update();

    StoresManager::StoreType StoreType() const { return store_type; }
    const std::vector<StoreItemInfo>& Entries() const { return store_items_info; }
    int NumItems() const { return static_cast<int>(current_items.size()); }
    const std::shared_ptr<StoreItemData>& GetItem(int index) const {
        return current_items[static_cast<std::size_t>(index)];
    }
    /// One piece. When it is gone or too dear, the player is told so.
    bool BuyItem(StoreItemData& offer);

    /// New goods, saved. The timer goes on.
    void UpdateItems();
    /// The next ones are a whole period away.
    void UpdateTime();
    /// In ticks; negative once it has passed.
    std::int64_t TimeBeforeRefresh() const;
    bool CanRefresh() const;
    /// New goods and a new timer. The caller has asked `CanRefresh`, and has taken the price.
    void Refresh();
    std::uint8_t RefreshesDone() const { return refreshes_done; }

    /// After each restock and each purchase.
    GameEvent::Event<>& EventChanged() { return event_changed; }

    enum class ReadResult { Failed, Kept, Restocked };
    /// Both behind the type's name. Neither they nor `SetUpAnew` save anything.
    void SaveData(BinaryUnit& unit) const;
    ReadResult LoadData(BinaryUnit& unit);
    void SetUpAnew();

private:
    /// A kind that can still be drawn, and the entry that asked for it.
    struct Candidate {
        const ItemInfo* kind;
        const StoreItemInfo* entry;
    };
    using Pools = OrderedMap<ItemSubType, WeightedList<Candidate>>;

    void restock();
    void clear_stock();
    bool is_full() const { return NumItems() >= period_items_count; }
    void take_candidates(const StoreItemInfo& entry, const RangeUlong& window, Pools& pools);
    void draw(Pools& pools, const RangeUlong& window);
    void stock(const ItemInfo& kind, const StoreItemInfo& entry, const RangeUlong& window);
    bool load_item(BinaryUnit& unit);

    StoresManager::StoreType store_type;
    std::int32_t period_items_count = 0;
    float update_period = 600;  // seconds
    std::vector<StoreItemInfo> store_items_info;

    std::int64_t next_update_time = 0;
    std::uint8_t refreshes_done = 0;  // since the last timed restock
    std::vector<std::shared_ptr<StoreItemData>> current_items;
    bool is_loaded = false;
    GameEvent::EventInvoker<> event_changed;
};

}  // namespace StoresManager
