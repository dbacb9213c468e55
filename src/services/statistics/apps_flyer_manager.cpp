/*
 * Reports milestones of play to an attribution service and stores the conversion data that it
 * sends back. `Init` takes effect once, and only where the platform offers such a service; it
 * hands over the listener that logs the answers and writes the conversion file. The senders for
 * login, tutorial, ad and purchase first ask `may_send`, which joins the started flag with the
 * mask, then turn their values into texts. Ad income leaves by a call of its own, the others
 * through `SendEvent`.
 */
#include "services/statistics/apps_flyer_manager.h"

#include <algorithm>
#include <string_view>
#include <system_error>

#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "core/files/outside_text.h"
#include "core/texts/localization.h"
#include "engine/base/enum_words.h"
#include "engine/base/replace_file.h"
#include "platform/services.h"
#include "services/purchases/price_text.h"
#include "town/tutorials/tutorial_type.h"

namespace AppsFlyerManager {
namespace {

constexpr const char *kFolder = "AF", *kConversionFile = "AF/Conversion.data";

struct State {
    bool is_init = false;
    std::int32_t send_event_type_mask = AFEventLogin | AFEventPurchase;
    std::string user_region;
};
State state;

class ConversionListener final : public platform::Attribution::Listener {
public:
    void ConversionDataArrived(const std::string& data) override {
        const std::string me = "AppsFlyerManager::onConversionDataSuccess";
        GameLog::Message(me);
        // The folder has to exist before the file is written into it. A failure here or in the
        // write is only logged, so the caller goes on without the saved data.
        if (!FileSystem::MKDir(kFolder)) return GameLog::Error(me + ": can't create AF directory");
        try {
            engine::ReplaceFile(FileSystem::RootPath() + kConversionFile, data);
        } catch (const std::system_error&) {
            GameLog::Error(me + ": can't save AF conversion data");
        }
    }
    void ConversionDataFailed(const std::string& error) override {
        GameLog::Message("AppsFlyerManager::onConversionDataFail:" + GameLog::FromOutside(error));
    }
    void OpenedByLink(const std::string& data) override {
        GameLog::Message("AppsFlyerManager::onAppOpenAttribution:" + GameLog::FromOutside(data));
    }
    void OpenedByLinkFailed(const std::string& error) override {
        GameLog::Error("AppsFlyerManager::onAppOpenAttributionFailure:" + GameLog::FromOutside(error));
    }
};
ConversionListener listener;

// Dereferences without a check, so callers ask `state.is_init` first; `Init` sets that only when
// the service exists.
platform::Attribution& service() {
    return *platform::Outside().attribution;
}

// With the first mask, 1 | 2 = 3, a tutorial event gives 3 & 4 = 0 and is held back.
bool may_send(AFEventType type) {
    return state.is_init && (state.send_event_type_mask & type) != 0;
}

/// "BR" of "pt-BR" and of "pt_BR.UTF-8".
std::string region_of(std::string_view locale) {
    const auto separator = locale.find_first_of("_-");
    if (separator == std::string_view::npos) return "UN";
    std::string_view region = locale.substr(separator + 1);
    // When neither sign is found, `find_first_of` gives npos and `substr` keeps the whole rest.
    region = region.substr(0, region.find_first_of(".@"));
    const auto is_capital = [](char letter) { return letter >= 'A' && letter <= 'Z'; };
    // "zh-Hans-CN" leaves "Hans-CN" after the first separator, which isn't two capitals, so it
    // becomes "UN".
    return region.size() == 2 && std::ranges::all_of(region, is_capital) ? std::string(region) : "UN";
}

const char* content_type(platform::ProductType type) {
    switch (type) {
        case platform::ProductType::Consumable:
            return "consumable";
        case platform::ProductType::NonConsumable:
            return "non_consumable";
        case platform::ProductType::Subscription:
            return "subscription";
    }
    // Reached only by a value that is none of the enumerators.
    return "unknown";
}

}  // namespace

void Reset() {
    // Brings back the first mask too, and lets `Init` start the service again.
    state = {};
}

void Init(const std::string& key) {
    if (state.is_init || !platform::Outside().attribution) return;
    state.is_init = true;
    // Read once; a later change of the device's locale doesn't reach the ad events.
    state.user_region = region_of(Localization::device_locale);
    service().Start(key, "", listener);
    GameLog::Message("AppsFlyerManager::Init: SDK initialized");
}

bool IsInit() {
    return state.is_init;
}

std::string GetDeviceId() {
    return state.is_init ? service().DeviceId() : "";
}

void SetSendEventTypeMask(std::int32_t mask) {
    state.send_event_type_mask = mask;
}

void SendEvent(const std::string& event_name, const platform::Attribution::Values& values) {
    if (state.is_init) service().SendEvent(event_name, values);
}

void SendLoginEvent(std::uint64_t global_game_time, std::int32_t days_count) {
    if (!may_send(AFEventLogin)) return;
    SendEvent("af_login",
              {{"af_global_time", std::to_string(global_game_time)}, {"af_day", std::to_string(days_count)}});
}

void SendTutorialEvent(TutorialType type) {
    // `Count` and what lies above it name no tutorial, so they stop before a word is looked up.
    if (!may_send(AFEventTutorial) || type >= TutorialType::Count) return;
    SendEvent("af_tutorial_completion",
              {{"af_success", "true"}, {"af_tutorial_id", std::string(engine::EnumText(type))}});
}

void SendAdEvent(const platform::AdReport& ad) {
    // Written as a negation so that a NaN, for which every comparison is false, is turned away
    // along with zero and less.
    if (!may_send(AFEventAd) || !(ad.revenue > 0)) return;
    // The revenue goes out unconverted under "USD", so it has to be in dollars already.
    service().SendAdRevenue(ad.network, "USD", ad.revenue,
                            {{"country", state.user_region},
                             {"ad_unit", ad.unit},
                             {"ad_type", std::string(engine::EnumText(ad.kind))},
                             {"placement", ad.placement}});
}

void SendPurchaseEvent(const platform::ShopProduct& product, IAP::StoreType store) {
    if (!may_send(AFEventPurchase)) return;
    // Each call stands for one piece, and a store other than RuStore is told as "google_play".
    SendEvent("af_purchase", {{"af_currency", product.currency},
                              {"af_revenue", IAP::PriceText(product.price)},
                              {"af_quantity", "1"},
                              {"af_content_id", product.id},
                              {"af_content_type", content_type(product.type)},
                              {"af_store", store == IAP::StoreType::RuStore ? "ru_store" : "google_play"}});
}

}  // namespace AppsFlyerManager
