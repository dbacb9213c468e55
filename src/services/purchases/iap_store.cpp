#include "services/purchases/iap_store.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <limits>
#include <optional>
#include <string_view>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "core/math/amounts.h"
#include "core/math/utils_math.h"
#include "core/math/weighted_list.h"
#include "core/save/packed_date.h"
#include "core/save/saved_values.h"
#include "core/texts/localization.h"
#include "core/texts/xml_extensions.h"
#include "engine/scene/clock.h"
#include "save/one_write.h"
#include "save/refill_grid.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"

namespace IAPStore {
namespace {

/// In the order of `ItemPackType`.
constexpr std::array<std::string_view, 4> kPackElements = {"StarterPack", "EarlyBirdPack", "PotionsPack",
                                                           "ZizurezPack"};

struct State {
    // From the document.
    std::vector<CurrencyIAP> currency_iaps;
    std::array<std::vector<ItemPackItem>, kPackElements.size()> packs_queries;
    std::vector<std::string> ads_off_info_keys;
    std::vector<QueryItem> cat_in_bag_queries;
    std::int64_t update_period = 600 * kTicksPerSecond;
    std::int32_t cat_in_bag_item_level_spread = 1;
    std::uint8_t cat_in_bag_max_attempts = 10;

    std::int64_t next_update_time = engine::Clock::UtcNow();
    std::uint8_t cat_in_bag_current_attempts = 0;  // used in this period
    bool is_loaded = false;

    GameEvent::EventInvoker<> event_changed, event_cat_in_bag_open;
};
std::optional<State> state{std::in_place};

std::vector<ItemPackItem>& entries_of(ItemPackType pack) {
    return state->packs_queries.at(static_cast<std::size_t>(pack));
}

template <class Entry>
void load_entries(const XmlNode& element, std::string_view name, std::vector<Entry>& entries) {
    for (const XmlNode& child : element.children)
        if (child.name == name) entries.emplace_back().Load(child);
}

void load_ads_off(const XmlNode& element) {
    for (const XmlNode& child : element.children)
        if (child.name == "Info") state->ads_off_info_keys.push_back(XmlExtensions::GetValueString(child));
}

void load_cat_in_bag(const XmlNode& element) {
    state->cat_in_bag_max_attempts =
        XmlExtensions::GetAttributeByte(element, "dayAttempts", state->cat_in_bag_max_attempts);
    state->cat_in_bag_item_level_spread = std::max(
        XmlExtensions::GetAttributeInt(element, "generation_spread", state->cat_in_bag_item_level_spread), 0);
    // A shorter one would write the save in every frame.
    const float period = XmlExtensions::GetAttributeFloat(element, "updatePeriod");
    if (std::isfinite(period) && period >= 1) state->update_period = RefillGrid::Ticks(period);

    load_entries(element, "Query", state->cat_in_bag_queries);
    std::ranges::stable_sort(state->cat_in_bag_queries, std::greater{}, &QueryItem::Chance);
}

void update_time() {
    const std::int64_t now = engine::Clock::UtcNow();
    state->cat_in_bag_current_attempts = 0;
    state->next_update_time = now + state->update_period;
    GameLog::Message("IAPStore shop undated at " + RefillGrid::MomentText(now) + ", next update at " +
                     RefillGrid::MomentText(state->next_update_time));
    state->event_changed.Run();
    PlayerProfile::SaveIAPStore(true);
}

RangeUlong prize_levels() {
    const std::uint64_t level = PlayerProfile::GamePlayer().PlayerStats().Level();
    const auto spread = static_cast<std::uint64_t>(state->cat_in_bag_item_level_spread);
    return UtilsMath::GetRangeUlongWithSpread(level, spread, 1, Amounts::kMost);
}

CountedItemData make_prize(const QueryItem& prize, const ItemInfo& info, const RangeUlong& levels) {
    const bool has_level = info.HasLevel() && info.ItemType() != ItemType::Gem;
    const std::uint64_t level = has_level ? levels.RandIntersect(info.Level()) : 1;
    return {info.CreateData(level, info.GetRandomQuality(prize.QualityRange())), prize.Count()};
}

/// A prize that has nothing for these levels leaves the draw, and the others share its chance.
CountedItemData draw_prize(const RangeUlong& levels) {
    WeightedList<const QueryItem*> prizes;
    for (const QueryItem& prize : state->cat_in_bag_queries) prizes.Add(&prize, prize.Chance());
    while (!prizes.empty()) {
        const std::size_t index = prizes.DrawIndex(GameRandom::Main);
        const QueryItem& prize = *prizes[index];
        const ItemInfo* const info = prize.GetItem(levels);
        if (info && (!info->HasLevel() || info->Level().Intersect(levels)))
            return make_prize(prize, *info, levels);
        prizes.RemoveAt(index);
    }
    return {};
}

void give(const CountedItemData& goods, Inventory& inventory, Metrics::CurrencyEarnSource source) {
    inventory.AddInventoryItems(goods.Item, goods.Count);
    Metrics::SendCurrencyEarnedEvent(*goods.Item, goods.Count, source);
}

bool list_values(const auto& save, std::int64_t& packed_update_time, std::uint8_t& attempts) {
    return save(packed_update_time, attempts);
}

}  // namespace

void Reset() {
    state.emplace();
}

void Load(const XmlNode& root) {
    for (const XmlNode& child : root.children) {
        if (child.name == "Currency") load_entries(child, "Purchase", state->currency_iaps);
        if (child.name == "AdsOff") load_ads_off(child);
        if (child.name == "CatInBag") load_cat_in_bag(child);
        for (std::size_t pack = 0; pack < kPackElements.size(); ++pack)
            if (child.name == kPackElements[pack]) load_entries(child, "Query", state->packs_queries[pack]);
    }
}

void Update() {
    if (state->is_loaded && RefillGrid::IsDue(state->next_update_time, state->update_period)) update_time();
}

int NumCurrencyIAPs() {
    return static_cast<int>(state->currency_iaps.size());
}

const CurrencyIAP& GetCurrencyIAP(int index) {
    return state->currency_iaps.at(static_cast<std::size_t>(index));
}

const CurrencyIAP* GetCurrencyIAP(IAP::IAPProduct product) {
    const auto found = std::ranges::find(state->currency_iaps, product, &CurrencyIAP::product);
    return found == state->currency_iaps.end() ? nullptr : &*found;
}

int NumItemPackQueries(ItemPackType pack) {
    return static_cast<int>(entries_of(pack).size());
}

CountedItemData GetItemPackItem(int index, ItemPackType pack) {
    return entries_of(pack).at(static_cast<std::size_t>(index)).Item();
}

std::vector<CountedItemData> GetItemPackItems(ItemPackType pack) {
    std::vector<CountedItemData> items;
    for (int i = 0; i < NumItemPackQueries(pack); ++i)
        if (CountedItemData goods = GetItemPackItem(i, pack); goods.Item) items.push_back(std::move(goods));
    return items;
}

void GetItemPack(ItemPackType pack, Inventory& inventory, std::vector<CountedItemData>& given) {
    const std::vector<CountedItemData> items = GetItemPackItems(pack);
    for (ItemPackItem& entry : entries_of(pack)) entry.ClearItem();
    for (const CountedItemData& goods : items) {
        give(goods, inventory, Metrics::CurrencyEarnSource::IAP);
        given.push_back(goods);
    }
}

int NumAdsOffInfos() {
    return static_cast<int>(state->ads_off_info_keys.size());
}

std::string GetAdsOffInfo(int index) {
    return Localization::Translated(state->ads_off_info_keys.at(static_cast<std::size_t>(index)));
}

int NumCatInBagQueries() {
    return static_cast<int>(state->cat_in_bag_queries.size());
}

std::pair<std::string, float> GetCatInBagTitleChance(int index) {
    const QueryItem& prize = state->cat_in_bag_queries.at(static_cast<std::size_t>(index));
    return {prize.Title(), prize.Chance()};
}

std::int32_t CatInBagMaxAttempts() {
    return state->cat_in_bag_max_attempts;
}

std::int32_t CatInBagAttempts() {
    return std::max(state->cat_in_bag_max_attempts - state->cat_in_bag_current_attempts, 0);
}

std::int64_t TimeBeforeCatRefresh() {
    return state->next_update_time - engine::Clock::UtcNow();
}

CountedItemData OpenCatInBag() {
    if (state->cat_in_bag_current_attempts < std::numeric_limits<std::uint8_t>::max())
        ++state->cat_in_bag_current_attempts;
    state->event_changed.Run();
    const CountedItemData prize = draw_prize(prize_levels());
    if (!prize.Item) return {};

    const PlayerProfile::OneWrite attempt_with_prize;
    give(prize, PlayerProfile::GamePlayer().PlayerInventory(), Metrics::CurrencyEarnSource::CatInBag);
    PlayerProfile::SaveIAPStore(false);
    PlayerProfile::SaveBuy(true);
    state->event_cat_in_bag_open.Run();
    return prize;
}

void ResetCatInBagTimer() {
    update_time();
}

GameEvent::Event<>& EventChanged() {
    return state->event_changed;
}

GameEvent::Event<>& EventCatInBagOpen() {
    return state->event_cat_in_bag_open;
}

void SaveData(BinaryUnit& unit) {
    std::int64_t date = PackDate(state->next_update_time);
    list_values(SaveWriter(unit.Stream()), date, state->cat_in_bag_current_attempts);
}

bool LoadData(BinaryUnit& unit) {
    state->is_loaded = true;
    std::int64_t date = 0;
    std::uint8_t attempts = 0;
    if (!list_values(SaveReader(unit.Stream()), date, attempts)) return false;
    state->next_update_time = UnpackDate(date);
    state->cat_in_bag_current_attempts = attempts;
    if (!RefillGrid::IsDue(state->next_update_time, state->update_period)) return true;

    // It came while the game wasn't running.
    state->next_update_time = RefillGrid::NextPoint(state->update_period);
    state->cat_in_bag_current_attempts = 0;
    state->event_changed.Run();
    return true;
}

void ClearData() {
    update_time();
}

}  // namespace IAPStore
