#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace platform {
struct ShopProduct;
}

/// Reports every granted purchase to the makers' server, one at a time and with growing pauses after
/// failures. What isn't reported yet waits in a file. The server's answer never gives or takes anything.
namespace PurchaseValidationClient {

struct Server {
    std::string address{};              // "https://host"
    std::string signing_key{};          // shared with it
    std::string trusted_certificate{};  // as PEM; for a server that the system doesn't know
};

void Reset();
/// Without its address or key, purchases are queued and nothing is sent.
void SetServer(Server server);
void Init();
void Update();

/// Skips a receipt of any other shop, the test shop's too.
void EnqueueGoogle(const platform::ShopProduct* product, std::string_view receipt);
/// The price is in hundredths of the currency's unit.
void EnqueueRuStore(const std::string& invoice_id, const std::string& purchase_id,
                    const std::string& product_id, std::int64_t price_kopecks, const std::string& currency,
                    bool sandbox);

}  // namespace PurchaseValidationClient
