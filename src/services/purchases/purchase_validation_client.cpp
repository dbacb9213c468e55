#include "services/purchases/purchase_validation_client.h"

#include <algorithm>
#include <chrono>
#include <exception>
#include <limits>
#include <optional>
#include <stdexcept>
#include <utility>

#include "core/files/data_file.h"
#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "core/files/outside_text.h"
#include "core/save/game_version.h"
#include "core/save/packed_date.h"
#include "core/texts/json_reader.h"
#include "engine/base/numbers.h"
#include "engine/scene/clock.h"
#include "platform/device.h"
#include "platform/random_id.h"
#include "platform/shop.h"
#include "platform/web_client.h"
#include "services/cloud/game_services.h"
#include "services/purchases/validation_queue.h"
#include "services/statistics/apps_flyer_manager.h"
#include "services/statistics/metrics.h"

namespace PurchaseValidationClient {
namespace {

using Entry = Queue::iterator;
using JsonReader::Dictionary;

constexpr const char* kPackage = "com.marrowgleam.cwf";
constexpr const char* kPath = "/v1/iap/validate";
constexpr const char* kUserIdFile = "player_uid.dat";
constexpr int kTimeoutSeconds = 20;
constexpr std::int64_t kBackoffBase = 15, kBackoffCap = 3600;  // seconds
constexpr int kMostDoublings = 12;
constexpr std::int64_t kMicrosPerHundredth = 10'000;
constexpr std::int64_t kLeast = std::numeric_limits<std::int64_t>::min(),
                       kMost = std::numeric_limits<std::int64_t>::max();

struct State {
    Server server;
    Queue queue;
    std::optional<Entry> current_item;  // in flight
    bool initialized = false;
    std::int64_t clock_offset = 0;  // seconds that the server's clock is ahead
    std::string local_user_id;
    bool has_complained = false;
};
State state;

std::int64_t now_unix() {
    return (engine::Clock::UtcNow() - engine::Clock::UtcOf(std::chrono::sys_days())) / kTicksPerSecond;
}

/// Stops at the limits: a server may name any time.
std::int64_t add_seconds(std::int64_t time, std::int64_t more) {
    return more < 0 ? std::max(time, kLeast - more) + more : std::min(time, kMost - more) + more;
}

std::string member(const Dictionary& object, const std::string& key) {
    const std::string* const value = object.Find(key);
    return value ? *value : "";
}

Dictionary parse(std::string_view json) {
    Dictionary object;
    JsonReader::Parse(json, object);
    return object;
}

std::int64_t micros_of(std::int64_t hundredths) {
    if (hundredths > kMost / kMicrosPerHundredth || hundredths < kLeast / kMicrosPerHundredth)
        throw std::overflow_error("the price is too large");
    return hundredths * kMicrosPerHundredth;
}

/// "13" of "Mobile OS 13 / API-33"; any other description stays whole.
std::string os_version_of(const std::string& description) {
    constexpr std::string_view kMark = "OS ";
    const auto mark = description.find(kMark);
    if (mark == std::string::npos) return description;
    const std::string rest = description.substr(mark + kMark.size());
    return rest.substr(0, rest.find(' '));
}

/// The shared folder has one name for all players.
const std::string& local_user_id() {
    std::string& id = state.local_user_id;
    DataFile file;
    if (id.empty() && FileSystem::IsFile(kUserIdFile) && file.Open(kUserIdFile, DataFileMode::Read))
        file.ReadString(id);
    if (!id.empty()) return id;
    id = platform::RandomId();
    if (file.Open(kUserIdFile, DataFileMode::Write)) {
        file.WriteString(id);
        file.Save();
    }
    return id;
}

/// A desktop has no advertising id.
void append(Item item) {
    const platform::DeviceInfo device = platform::Device::Describe();
    item.app_version = GameVersion::BuildVersion;
    item.appsflyer_id = AppsFlyerManager::GetDeviceId();
    item.appmetrica_device_id = Metrics::GetDeviceId();
    item.os_version = os_version_of(device.system);
    item.device_model = device.model;
    state.queue.push_back(std::move(item));
    SaveQueue(state.queue);
}

/// The receipt is JSON in JSON in JSON.
void append_receipt(const platform::ShopProduct& product, std::string_view receipt) {
    const Dictionary outer = parse(receipt);
    if (member(outer, "Store") != "GooglePlay") return;
    const Dictionary payload = parse(member(outer, "Payload"));
    if (!payload.Find("json")) return;
    const Dictionary purchase = parse(member(payload, "json"));
    const std::string token = member(purchase, "purchaseToken"), order = member(purchase, "orderId");
    if (token.empty() || order.empty())
        return GameLog::Error("PurchaseValidationClient: failed to extract token/order from the receipt");
    append({.platform = "google_play",
            .package_name = member(purchase, "packageName"),
            .product_id = member(purchase, "productId"),
            .purchase_token = token,
            .order_id = order,
            .price_micros = micros_of(product.price),
            .currency = product.currency,
            .user_id = GameServices::IsInit() ? local_user_id() : ""});
}

void remove(Entry entry) {
    state.queue.erase(entry);
    SaveQueue(state.queue);
}

void schedule_retry(Item& item) {
    if (item.attempts < std::numeric_limits<std::int32_t>::max()) ++item.attempts;
    const std::int64_t delay = kBackoffBase << std::clamp(item.attempts, 0, kMostDoublings);
    item.next_attempt_unix = now_unix() + std::min(delay, kBackoffCap);
    SaveQueue(state.queue);
}

void correct_clock(const Dictionary& verdict) {
    if (const auto server_ts = engine::ParseNumber<std::int64_t>(member(verdict, "server_ts")))
        state.clock_offset = add_seconds(*server_ts, -now_unix());
}

Dictionary read_verdict(const std::string& body) {
    Dictionary verdict;
    try {
        JsonReader::Parse(body, verdict);
    } catch (const std::exception&) {
        // What stood before the fault counts.
    }
    return verdict;
}

/// Every try would repeat it, so only the first of a run is logged.
void complain_once(const platform::WebAnswer& answer) {
    if (!answer.error.empty() && !std::exchange(state.has_complained, true))
        GameLog::Error("PurchaseValidationClient: no answer from " + state.server.address + ": " +
                       GameLog::FromOutside(answer.error));
}

void handle_response(Entry entry, const platform::WebAnswer& answer) {
    const bool was_stale = std::exchange(entry->was_stale, false);
    if (answer.status == 0 || answer.status == 429 || answer.status >= 500) return schedule_retry(*entry);
    if (answer.status != 200) {
        GameLog::Error("PurchaseValidationClient: response " + std::to_string(answer.status) + " " +
                       GameLog::FromOutside(answer.body) + " - dropping from the queue");
        return remove(entry);
    }

    const Dictionary verdict = read_verdict(answer.body);
    const std::string reason = member(verdict, "valid") == "true" ? "" : member(verdict, "reason");
    if (reason == "pending") return schedule_retry(*entry);
    if (reason != "stale_request") return remove(entry);

    correct_clock(verdict);
    entry->was_stale = true;
    if (was_stale) return schedule_retry(*entry);  // or such a server would be called in every frame
    entry->next_attempt_unix = 0;
    SaveQueue(state.queue);
}

void on_send_completed(const platform::WebAnswer& answer) {
    complain_once(answer);
    if (const auto entry = std::exchange(state.current_item, std::nullopt)) handle_response(*entry, answer);
}

void begin_send(Entry entry) {
    state.current_item = entry;
    if (entry->appmetrica_device_id.empty()) entry->appmetrica_device_id = Metrics::GetDeviceId();
    const std::string body =
        BuildBody(*entry, platform::RandomId(), add_seconds(state.clock_offset, now_unix()));
    platform::WebClient::Post(
        {.url = state.server.address + kPath,
         .headers = {"Content-Type: application/json",
                     "X-App-Signature: " + platform::Sign(state.server.signing_key, body)},
         .body = body,
         .timeout_seconds = kTimeoutSeconds,
         .trusted_certificate = state.server.trusted_certificate},
        on_send_completed);
}

}  // namespace

void Reset() {
    state = {};
}

void SetServer(Server server) {
    while (server.address.ends_with('/')) server.address.pop_back();
    state.server = std::move(server);
}

void Init() {
    if (std::exchange(state.initialized, true)) return;
    FileSystem::Init();
    state.queue = LoadQueue();
}

void Update() {
    if (state.current_item || state.queue.empty()) return;
    if (state.server.address.empty() || state.server.signing_key.empty()) return;
    if (Metrics::IsInit() && Metrics::GetDeviceId().empty()) return;
    // No pause is longer than the cap: a later time comes from a clock that once stood ahead.
    const auto is_due = [now = now_unix()](const Item& item) {
        return item.next_attempt_unix <= now || item.next_attempt_unix > now + kBackoffCap;
    };
    if (const Entry due = std::ranges::find_if(state.queue, is_due); due != state.queue.end())
        begin_send(due);
}

void EnqueueGoogle(const platform::ShopProduct* product, std::string_view receipt) {
    Init();
    if (!product || receipt.empty()) return;
    try {
        append_receipt(*product, receipt);
    } catch (const std::exception& failure) {
        GameLog::Error("PurchaseValidationClient::EnqueueGoogle: " + GameLog::FromOutside(failure.what()));
    }
}

void EnqueueRuStore(const std::string& invoice_id, const std::string& purchase_id,
                    const std::string& product_id, std::int64_t price_kopecks, const std::string& currency,
                    bool sandbox) {
    Init();
    if (invoice_id.empty() || purchase_id.empty())
        return GameLog::Error("PurchaseValidationClient: empty invoice/purchase id on a RuStore purchase");
    append({.platform = "rustore",
            .package_name = kPackage,
            .product_id = product_id,
            .purchase_token = invoice_id,
            .order_id = purchase_id,
            .price_micros = micros_of(
                std::clamp(price_kopecks, kLeast / kMicrosPerHundredth, kMost / kMicrosPerHundredth)),
            .currency = currency,
            .user_id = local_user_id(),
            .is_test = sandbox});
}

}  // namespace PurchaseValidationClient
