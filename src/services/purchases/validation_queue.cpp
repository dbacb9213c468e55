#include "services/purchases/validation_queue.h"

#include <cstdio>
#include <utility>

#include "core/files/data_file.h"
#include "core/files/file_system.h"
#include "core/save/saved_values.h"

namespace PurchaseValidationClient {
namespace {

constexpr const char* kQueueFile = "iap_validation_queue.dat";

bool list_values(const auto& save, auto& item) {
    return save(item.platform, item.package_name, item.product_id, item.purchase_token, item.order_id,
                item.price_micros, item.currency, item.app_version, item.appsflyer_id,
                item.appmetrica_device_id, item.user_id, item.advertising_id, item.os_version,
                item.device_model, item.is_test, item.attempts, item.next_attempt_unix);
}

}  // namespace

Queue LoadQueue() {
    Queue queue;
    DataFile file;
    std::int32_t count = 0;
    if (FileSystem::IsFile(kQueueFile) && file.Open(kQueueFile, DataFileMode::Read)) file.ReadInt32(count);
    for (Item item; std::ssize(queue) < count && list_values(SaveReader(file), item);) queue.push_back(item);
    return queue;
}

void SaveQueue(const Queue& queue) {
    DataFile file;
    if (!file.Open(kQueueFile, DataFileMode::Write)) return;
    file.WriteInt32(static_cast<std::int32_t>(queue.size()));
    for (const Item& item : queue) list_values(SaveWriter(file), item);
    file.Save();
}

std::string BuildBody(const Item& item, const std::string& nonce, std::int64_t client_ts) {
    const std::pair<const char*, const std::string&> texts[] = {
        {"platform", item.platform},
        {"package_name", item.package_name},
        {"product_id", item.product_id},
        {"purchase_token", item.purchase_token},
        {"order_id", item.order_id},
        {"currency", item.currency},
        {"app_version", item.app_version},
        {"appsflyer_id", item.appsflyer_id},
        {"appmetrica_device_id", item.appmetrica_device_id},
        {"user_id", item.user_id},
        {"advertising_id", item.advertising_id},
        {"os_version", item.os_version},
        {"device_model", item.device_model},
        {"nonce", nonce},
    };
    std::string body = "{";
    for (const auto& [key, text] : texts)
        body += '"' + std::string(key) + "\":" + (text.empty() ? "null" : '"' + Escape(text) + '"') + ',';
    body += "\"price_micros\":" + std::to_string(item.price_micros);
    body += ",\"client_ts\":" + std::to_string(client_ts);
    return body + ",\"is_test\":" + (item.is_test ? "true" : "false") + '}';
}

std::string Escape(const std::string& text) {
    constexpr std::string_view kSpecial = "\t\n\r\"\\", kWrittenAs = "tnr\"\\";
    std::string escaped;
    for (const char byte : text) {
        if (const auto special = kSpecial.find(byte); special != std::string_view::npos) {
            escaped += {'\\', kWrittenAs[special]};
        } else if (const auto code = static_cast<unsigned char>(byte); code < 0x20) {
            char digits[7];
            std::snprintf(digits, sizeof digits, "\\u%04x", code);
            escaped += digits;
        } else {
            escaped += byte;
        }
    }
    return escaped;
}

}  // namespace PurchaseValidationClient
