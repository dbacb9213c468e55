#pragma once

#include <cstdint>
#include <list>
#include <string>

namespace PurchaseValidationClient {

/// A purchase that the server hasn't heard of yet. What is not known is empty.
struct Item {
    std::string platform{}, package_name{}, product_id{};
    std::string purchase_token{}, order_id{};
    std::int64_t price_micros = 0;  // millionths of the currency's unit
    std::string currency{};
    std::string app_version{};
    std::string appsflyer_id{}, appmetrica_device_id{}, user_id{}, advertising_id{};
    std::string os_version{}, device_model{};
    bool is_test = false;
    std::int32_t attempts = 0;           // that have failed
    std::int64_t next_attempt_unix = 0;  // seconds on this device's clock

    bool was_stale = false;  // so said the last answer; not saved
};

/// In the order of arrival. An entry keeps its place in memory while others come and go.
using Queue = std::list<Item>;

/// The entries before the first damaged one.
Queue LoadQueue();
/// When the file can't be written, the queue lives in memory only.
void SaveQueue(const Queue& queue);

/// What is sent for an entry: one line of JSON.
std::string BuildBody(const Item& item, const std::string& nonce, std::int64_t client_ts);
/// A text as it stands between the quotes of JSON.
std::string Escape(const std::string& text);

}  // namespace PurchaseValidationClient
