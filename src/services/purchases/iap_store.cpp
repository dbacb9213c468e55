#include "services/purchases/iap_store.h"

#include <deque>

namespace IAPStore {
namespace {

std::deque<CurrencyIAP> currency_iaps;

}  // namespace

void Reset() {
    currency_iaps.clear();
}

void AddCurrencyIAP(const CurrencyIAP& pack) {
    currency_iaps.push_back(pack);
}

const CurrencyIAP* GetCurrencyIAP(IAP::IAPProduct product) {
    for (const CurrencyIAP& pack : currency_iaps)
        if (pack.product == product) return &pack;
    return nullptr;
}

}  // namespace IAPStore
