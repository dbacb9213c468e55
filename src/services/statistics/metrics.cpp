/*
 * Turns moments of play into named events with text parameters and sends them to the platform's
 * statistics service. `Activate` opens the way: until it has found a key and a service, the public
 * senders return early. Events about levels grow in steps, from `of_level` through `of_run` to the
 * sender that adds its own parameters, while gold and diamonds all pass through `send_currency`.
 * Gold from trade in the stores first gathers in two stacks, which `SendStackedEvents` empties.
 * The device id comes by callback and is asked for again after a failure. Purse, level and
 * counters are read at the moment of sending.
 */
#include "services/statistics/metrics.h"

#include <cmath>
#include <concepts>
#include <exception>
#include <optional>
#include <string_view>
#include <utility>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "core/files/outside_text.h"
#include "core/math/amounts.h"
#include "core/save/packed_date.h"
#include "core/texts/json_reader.h"
#include "engine/base/enum_words.h"
#include "engine/scene/clock.h"
#include "items/item_data.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "levels/map/current_level.h"
#include "levels/map/levels_manager.h"
#include "platform/services.h"
#include "save/global_statistics.h"
#include "services/statistics/apps_flyer_manager.h"
#include "town/stores/store_type.h"

namespace Metrics {
namespace {

using engine::EnumText;

constexpr int kSessionSeconds = 90;
// The pause after a failed request, in the ticks that `UtcNow` counts.
constexpr std::int64_t kDeviceIdRetryInterval = 30 * kTicksPerSecond;
constexpr std::string_view kUnknown = "unknown";

/// Gold that has changed hands in the stores and isn't told yet.
struct Stack {
    std::uint64_t gold = 0;
    std::int32_t items_count = 0;

    // One call is one item: prices of 30 and 20 leave 50 gold and a count of 2.
    void Push(std::uint64_t price) {
        gold = Amounts::Add(gold, price);
        ++items_count;
    }
};

struct State {
    bool is_init = false;
    std::string device_id;
    bool device_id_requesting = false;
    // The start value 0 lets the first request through at once.
    std::int64_t device_id_retry_time = 0;  // UTC
    Stack sold, bought;
    // The whole of `bought` is sent under this one target, that of the latest purchase.
    CurrencyWasteTarget last_store = CurrencyWasteTarget::StoreBuy;
};
State state;

// There must be a service, which `is_init` vouches for. The private senders of level events don't
// ask again, so they may be reached only through `SendEvent`.
platform::Statistics& service() {
    return *platform::Outside().statistics;
}
HumanInventory& purse() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}
std::uint64_t player_level() {
    return PlayerProfile::GamePlayer().PlayerStats().Level();
}

/// The parameters of one event, in the order in which they are set. All are sent as texts.
class Parameters {
public:
    void Set(std::string_view name, std::string_view value) { json.SetNodeValue(name, value); }
    // Takes whole numbers only; texts go to the overload above, where this one ends as well.
    void Set(std::string_view name, std::integral auto value) { Set(name, std::to_string(value)); }
    void SetTime() {
        Set("GlobalGameTime", GlobalStatistics::GlobalPlayTimeSeconds());
        Set("Day", GlobalStatistics::PlayDaysCount());
    }
    void SendAs(std::string_view event_name) const {
        service().SendEvent(std::string(event_name), json.CreateString());
    }

private:
    JsonReader::JsonDocument json;
};

// Clearing the flag allows another request, and the retry time holds it back for 30 seconds.
// Without that pause, each `GetDeviceId` call would ask a failing service again.
void on_device_id_failure(std::string_view reason) {
    state.device_id_requesting = false;
    state.device_id_retry_time = engine::Clock::UtcNow() + kDeviceIdRetryInterval;
    GameLog::Warning("Metrics::request_device_id: " + GameLog::FromOutside(reason));
}

void on_device_id(const std::optional<std::string>& id, const std::string& reason) {
    // An id that is present but empty counts as a failure. If the service gives a reason, that is
    // logged; otherwise the log says which of the two was missing, the text or the whole result.
    if (id && !id->empty()) {
        state.device_id_requesting = false;
        state.device_id = *id;
    } else if (reason.empty()) {
        on_device_id_failure(id ? "empty DeviceIdHash" : "no result");
    } else {
        on_device_id_failure(reason);
    }
}

void request_device_id() {
    if (!state.is_init || state.device_id_requesting) return;
    if (engine::Clock::UtcNow() < state.device_id_retry_time) return;
    // Set before the call, because the answer may come while `FetchDeviceId` is still running. Set
    // afterwards, it would overwrite the cleared flag and block every later request.
    state.device_id_requesting = true;
    try {
        service().FetchDeviceId(on_device_id);
    } catch (const std::exception& failure) {
        // An exception has to end the request like any other failure, or the flag would stay set.
        on_device_id_failure(failure.what());
    }
}

Parameters of_level() {
    const LevelData* const level = CurrentLevel::Data();
    // A missing level is logged, but the event still goes out with "unknown" for name and
    // difficulty.
    if (!level) GameLog::Error("Metrics::LevelStartEvent::Send: CurrentLevelData is null");
    Parameters event;
    event.Set("LevelName", level ? level->Info().Name() : kUnknown);
    // The two branches meet as a string_view into a temporary text, which lives until the end of
    // this statement. Kept in a view variable for later, it would dangle.
    event.Set("DifficultyLevel", level ? std::to_string(level->Level()) : kUnknown);
    event.Set("PlayerLevel", player_level());
    return event;
}

// The common part of complete, leave and death; what those senders set afterwards follows these
// parameters.
Parameters of_run() {
    Parameters event = of_level();
    event.Set("LevelGold", purse().NewGold());
    event.Set("LevelDiamonds", purse().NewDiamonds());
    // Rounds to whole seconds, halves to the even side in the default rounding mode: 92.5 becomes
    // 92 and 93.5 becomes 94.
    event.Set("LevelCompleteTime", Amounts::Whole(std::nearbyint(LevelsStatistics::LevelTime())));
    event.Set("LevelExp", LevelsStatistics::Experience());
    return event;
}

void send_level_start() {
    // May be null; both counts are then sent as "unknown", which keeps them apart from a true 0.
    const auto* const counters = LevelsStatistics::GetLevelStatistics();
    Parameters event = of_level();
    event.Set("PlayerGold", purse().Gold());
    event.Set("PlayerDiamonds", purse().Diamonds());
    event.Set("StartsCount", counters ? std::to_string(counters->Starts) : kUnknown);
    event.Set("LevelCompleteCount", counters ? std::to_string(counters->Completes) : kUnknown);
    event.SetTime();
    event.SendAs("LevelStart");
}

void send_level_complete() {
    Parameters event = of_run();
    event.Set("LevelResurrections", LevelsStatistics::Resurrections());
    event.SetTime();
    event.SendAs("LevelComplete");
}

void send_level_leave() {
    Parameters event = of_run();
    event.SetTime();
    event.SendAs("LevelLeave");
}

std::string_view killed_by_boss() {
    const Level* const level = Level::Instance();
    // Without a level the answer is "unknown" and not "False", so such deaths don't count as
    // deaths outside the boss's area.
    if (!level) return kUnknown;
    return level->IsPlayerInBossArea() ? "True" : "False";
}

void send_level_death() {
    Parameters event = of_run();
    event.Set("LevelResurrections", LevelsStatistics::Resurrections());
    event.Set("KilledByBoss", killed_by_boss());
    event.SendAs("LevelDeath");
}

std::string_view last_level_name() {
    const std::uint16_t id = GlobalStatistics::LastLevelId();
    // The id 0 stands for no level and isn't looked up. An id that finds no level ends as
    // "unknown" too.
    const LevelData* const level = id == 0 ? nullptr : LevelsManager::GetLevel(id);
    return level ? level->Info().Name() : kUnknown;
}

void send_player_level_up() {
    Parameters event;
    event.Set("PlayerLevel", player_level());
    event.SetTime();
    event.Set("Gold", purse().Gold());
    event.Set("Diamonds", purse().Diamonds());
    event.Set("GlobalDeath", GlobalStatistics::DeathCount());
    event.Set("GlobalStart", GlobalStatistics::LevelsStarted());
    event.Set("GlobalLeave", GlobalStatistics::LevelsLeft());
    event.Set("GlobalComplete", GlobalStatistics::LevelsCompleted());
    event.Set("LastLevel", last_level_name());
    event.SendAs("PlayerLevelUp");
    // The attribution service hears of the new level as well. This call passes by its mask but
    // needs its own `Init`, and it is reached only while these metrics are active.
    AppsFlyerManager::SendEvent(
        "af_level_achieved", {{"af_level", std::to_string(player_level())},
                              {"af_global_time", std::to_string(GlobalStatistics::GlobalPlayTimeSeconds())},
                              {"af_day", std::to_string(GlobalStatistics::PlayDaysCount())}});
}

void send_purchase(std::string_view event_name, ::IAP::IAPProduct product) {
    // Asked here because both public purchase functions come straight to this one, not through
    // `SendEvent`.
    if (!state.is_init) return;
    Parameters event;
    event.Set("StoreKey", EnumText(product));
    event.Set("PlayerLevel", player_level());
    event.Set("Gold", purse().Gold());
    event.Set("Diamonds", purse().Diamonds());
    event.Set("DeathCount", GlobalStatistics::DeathCount());
    event.Set("LevelsCompleted", GlobalStatistics::LevelsCompleted());
    event.SetTime();
    event.SendAs(event_name);
}

/// The words that make the name of an event and its keys: "Gold" "Earned" "Source".
struct Flow {
    const char *direction, *reason_key;
};
constexpr Flow kEarned{"Earned", "Source"}, kWasted{"Wasted", "Target"};

// Event and keys share one stem. 50 gold from "Quest" with `kEarned` becomes "GoldEarned", with
// "GoldEarnedAmount" 50, "GoldEarnedSource" "Quest" and "GoldTotal". Diamonds spent become
// "DiamondsWasted" with a "DiamondsWastedTarget" and no "ItemsCount".
void send_currency(const Price& amount, Flow flow, std::string_view reason, std::int32_t items_count = 1) {
    const bool is_gold = amount.currency == CurrencyType::Gold;
    // Currencies other than gold and diamonds have no event and are dropped here, so callers
    // needn't sort them out.
    if (!state.is_init || (!is_gold && amount.currency != CurrencyType::Diamond)) return;
    const std::string currency = is_gold ? "Gold" : "Diamonds", name = currency + flow.direction;
    Parameters event;
    event.Set(name + "Amount", amount.value);
    event.Set(name + flow.reason_key, reason);
    if (is_gold) event.Set("ItemsCount", items_count);
    event.SetTime();
    event.Set("PlayerLevel", player_level());
    // Taken from the purse as it is now; called before the change, it would tell the old total.
    event.Set(currency + "Total", is_gold ? purse().Gold() : purse().Diamonds());
    event.SendAs(name);
}

}  // namespace

void Reset() {
    // Gold still waiting in the stacks is dropped unsent, and the device id is forgotten.
    state = {};
}

void Activate(const std::string& api_key) {
    if (api_key.empty())
        return GameLog::Warning(
            "Metrics::Activate: no AppMetrica api key for this build, skipping activation");
    if (!platform::Outside().statistics) return;
    service().Start({.key = api_key, .session_seconds = kSessionSeconds, .tracks_revenue = false});
    // Has to come before `request_device_id`, which returns at once while this is false.
    state.is_init = true;
    request_device_id();
}

bool IsInit() {
    return state.is_init;
}

const std::string& GetDeviceId() {
    // Usually still empty on the call that starts the request. The reference points into `state`,
    // so its text changes when the id arrives and is emptied by `Reset`.
    if (state.device_id.empty()) request_device_id();
    return state.device_id;
}

void SendEvent(MetricEvent event_type) {
    // The one check for all the branches below.
    if (!state.is_init) return;
    switch (event_type) {
        case MetricEvent::LevelStart:
            return send_level_start();
        case MetricEvent::LevelComplete:
            return send_level_complete();
        case MetricEvent::LevelLeave:
            return send_level_leave();
        case MetricEvent::LevelDeath:
            return send_level_death();
        case MetricEvent::PlayerLevelUp:
            return send_player_level_up();
    }
}

void SendFirstPurchaseEvent(::IAP::IAPProduct product) {
    send_purchase("PurchaseFirst", product);
}

void SendPurchaseEvent(::IAP::IAPProduct product) {
    send_purchase("Purchase", product);
}

void SendRevenue(const platform::Revenue& revenue) {
    if (state.is_init && !revenue.currency.empty()) service().SendRevenue(revenue);
}

void SendCurrencyEarnedEvent(const Price& price, CurrencyEarnSource source) {
    send_currency(price, kEarned, EnumText(source));
}

void SendCurrencyEarnedEvent(const Reward& reward, CurrencyEarnSource source) {
    // A reward of 20 gold and 1 diamond makes two events; its experience isn't told.
    if (reward.Gold != 0) SendCurrencyEarnedEvent(Price{reward.Gold, CurrencyType::Gold}, source);
    if (reward.Diamonds != 0) SendCurrencyEarnedEvent(Price{reward.Diamonds, CurrencyType::Diamond}, source);
}

void SendCurrencyEarnedEvent(const ItemData& data, std::int32_t count, CurrencyEarnSource source) {
    // Comes before the cast, which would turn -1 into 18446744073709551615.
    if (count <= 0) return;
    const auto amount = static_cast<std::uint64_t>(count);
    // An item has one type, so at most one of these two lines sends.
    if (data.ItemType() == ItemType::Gold) SendCurrencyEarnedEvent(Reward{.Gold = amount}, source);
    if (data.ItemType() == ItemType::Diamond) SendCurrencyEarnedEvent(Reward{.Diamonds = amount}, source);
}

void SendCurrencyWastedEvent(const Price& price, CurrencyWasteTarget target) {
    send_currency(price, kWasted, EnumText(target));
}

void SendCurrencyWastedEvent(std::uint64_t gold, std::uint64_t diamonds, CurrencyWasteTarget target) {
    if (gold != 0) SendCurrencyWastedEvent(Price{gold, CurrencyType::Gold}, target);
    if (diamonds != 0) SendCurrencyWastedEvent(Price{diamonds, CurrencyType::Diamond}, target);
}

void PushToSoldStack(const ItemData* item) {
    if (!state.is_init || !item) return;
    const Price price = item->SellPrice();
    // Only gold can wait in the stack, which keeps a bare sum without a currency.
    if (price.currency != CurrencyType::Gold)
        return SendCurrencyEarnedEvent(price, CurrencyEarnSource::ItemSell);
    state.sold.Push(price.value);
}

void PushToBoughtStack(const Price& price, StoresManager::StoreType store_type) {
    using enum StoresManager::StoreType;
    if (!state.is_init) return;
    const bool is_forge = store_type == Blacksmith || store_type == BlacksmithTutorial;
    // Chosen before the currency is looked at, since a purchase in diamonds is sent with it on the
    // next line.
    state.last_store = is_forge ? CurrencyWasteTarget::ForgeBuy : CurrencyWasteTarget::StoreBuy;
    if (price.currency != CurrencyType::Gold) return SendCurrencyWastedEvent(price, state.last_store);
    state.bought.Push(price.value);
}

void SendStackedEvents() {
    // Both stacks are emptied before anything is sent, so a second call tells nothing twice. A
    // stack whose sum is 0 sends no event, even if items were counted in it.
    const Stack sold = std::exchange(state.sold, {}), bought = std::exchange(state.bought, {});
    if (sold.gold != 0)
        send_currency({sold.gold}, kEarned, EnumText(CurrencyEarnSource::ItemSell), sold.items_count);
    if (bought.gold != 0)
        send_currency({bought.gold}, kWasted, EnumText(state.last_store), bought.items_count);
}

}  // namespace Metrics
