/*
 * Fills the tab with prices, bought marks, the attempts left for the draw and a countdown, and
 * leads its buttons to purchases and info windows. Created connects the buttons and listens to the
 * store, the profile and the ads, whose events refresh just the part they concern. Show may first
 * turn aside to the choice of a store; otherwise it redraws the whole tab. A banner's buy button
 * can be really disabled, which also marks the offer as sold out, or only made pale, which leaves
 * it clickable.
 */
#include "windows/offers/gui_iap_store_tab.h"

#include <algorithm>
#include <utility>

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_numbers.h"
#include "gui/widgets/gui_parts.h"
#include "save/game_settings.h"
#include "save/player_account.h"
#include "services/ads/game_ads.h"
#include "services/purchases/iap.h"
#include "windows/offers/lucky_draw.h"
#include "windows/town/town_gui.h"

using IAP::IAPProduct;

void GUIIAPStoreTab::BigBannerInfo::Describe(engine::Fields& fields) {
    fields("title", title);
    fields("titleLocalizationKey", titleLocalizationKey);
    fields("infoButton", infoButton);
    fields.Optional("buyButton", buyButton);
    fields.Optional("buyButtonCanvasGroup", buyButtonCanvasGroup);
    // The lucky draw has no price.
    fields.Optional("priceText", price.priceText);
    fields.Optional("salesObject", price.salesObject);
    fields.Optional("saleText", price.saleText);
    fields.Optional("oldPriceText", price.oldPriceText);
}

void GUIIAPStoreTab::BigBannerInfo::UpdateTitle() {
    GUIParts::SetTextKey(title, titleLocalizationKey);
}

void GUIIAPStoreTab::BigBannerInfo::SetPrice(IAPProduct product) {
    price.Show(product);
}

// The label takes the place of the price, and the sale object is hidden so that no discount stands
// beside an offer already bought.
void GUIIAPStoreTab::BigBannerInfo::SetBought(std::string_view key) {
    GUIParts::SetTextKey(price.priceText, key);
    GUIParts::SetActive(price.salesObject, false);
}

void GUIIAPStoreTab::BigBannerInfo::SetBuyButtonDisabled(bool disabled) {
    is_sold_out = disabled;
    GUIParts::SetDisabled(disabled, buyButton);
    SetBuyButtonFakeDisabled(disabled);
}

void GUIIAPStoreTab::BigBannerInfo::SetBuyButtonFakeDisabled(bool disabled) {
    if (buyButtonCanvasGroup) buyButtonCanvasGroup->SetAlpha(disabled ? 0.5f : 1);
}

// Keeps the sold-out mark out of the tab's own state. When the tab is enabled with a bought offer,
// the info button gets false and answers, while the buy button gets false || true and stays
// disabled.
void GUIIAPStoreTab::BigBannerInfo::SetDisabled(bool disabled) {
    GUIParts::SetDisabled(disabled, infoButton);
    GUIParts::SetDisabled(disabled || is_sold_out, buyButton);
}

void GUIIAPStoreTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("iapBoughtLocalizationKey", iapBoughtLocalizationKey);
    fields("catInBagInfo", catInBagInfo);
    fields("catInBagAttemptsText", catInBagAttemptsText);
    fields("catInBagUpdateText", catInBagUpdateText);
    fields("catInBagUpdateTextKey", catInBagUpdateTextKey);
    fields("starterPackInfo", starterPackInfo);
    fields("earlyBirdPackInfo", earlyBirdPackInfo);
    fields("potionsPackInfo", potionsPackInfo);
    fields("adsOffInfo", adsOffInfo);
    fields("currencySlots", currencySlots);
}

void GUIIAPStoreTab::Created() {
    GUIBuildingTab::Created();
    connect_buttons();
    IAPStore::EventChanged().Connect(connections, [this] { show_draws(); });
    // The three purchases share one handler, which redraws all the priced banners. The list holds
    // pointers because an initializer list can't hold references.
    for (auto* bought : {&PlayerProfile::EventStarterPackBought(), &PlayerProfile::EventEarlyBirdPackBought(),
                         &PlayerProfile::EventNoAdsBought()})
        bought->Connect(connections, [this] { show_offers(); });
    // Only the return to full opacity comes by event. The button is made pale in Show, when no ad
    // is ready, and after a draw has been requested.
    GameAds::EventOnRewardedAdsReady().Connect(connections,
                                               [this] { catInBagInfo.SetBuyButtonFakeDisabled(false); });
}

void GUIIAPStoreTab::Show() {
    // The exchange clears the flag while reading it, so it lets just one Show past the question.
    // When a choice is needed, the store window opens instead and nothing below runs.
    if (!std::exchange(skip_store_choose, false) && needs_store_choice()) return ask_for_store();
    GUIBuildingTab::Show();
    for (BigBannerInfo* banner :
         {&catInBagInfo, &starterPackInfo, &earlyBirdPackInfo, &potionsPackInfo, &adsOffInfo})
        banner->UpdateTitle();
    show_draws();
    // The button is only pale, not disabled, so a click still reaches LuckyDraw::Request, which
    // tells the player why there is no draw.
    catInBagInfo.SetBuyButtonFakeDisabled(!GameAds::IsRewardedAdReady());
    show_offers();
    show_currency_packs();
}

void GUIIAPStoreTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    for (BigBannerInfo* banner :
         {&catInBagInfo, &starterPackInfo, &earlyBirdPackInfo, &potionsPackInfo, &adsOffInfo})
        banner->SetDisabled(disabled);
    for (const auto& slot : currencySlots) GUIParts::SetDisabled(disabled, slot);
}

void GUIIAPStoreTab::Update() {
    // The text is rewritten only when the time it shows is judged out of date, not at every
    // update, and a hidden tab is left alone.
    if (IsShown() && GUINumbers::IsShownTimeOutOfDate(last_cat_update_time, IAPStore::TimeBeforeCatRefresh()))
        show_time_left();
}

void GUIIAPStoreTab::connect_buttons() {
    // The product is captured by value because the click handler outlives this function. The
    // helper sell_pack may capture by reference, since it is called only here, and its own
    // handlers copy the pack.
    const auto sell = [this](const BigBannerInfo& banner, IAPProduct product) {
        on_click(banner.buyButton, [product] { TownGUI::InitiateIAPPurchase(product); });
    };
    const auto sell_pack = [&](const BigBannerInfo& banner, IAPProduct product, IAPStore::ItemPackType pack) {
        sell(banner, product);
        on_click(banner.infoButton, [pack] { GameGUIBase::ShowItemPackInfoWindow(pack); });
    };
    sell_pack(starterPackInfo, IAPProduct::StarterPack, IAPStore::ItemPackType::Starter);
    sell_pack(earlyBirdPackInfo, IAPProduct::EarlyBirdPack, IAPStore::ItemPackType::EarlyBird);
    sell_pack(potionsPackInfo, IAPProduct::PotionsPack, IAPStore::ItemPackType::Potions);
    sell(adsOffInfo, IAPProduct::AdDisable);
    on_click(adsOffInfo.infoButton, [] { GameGUIBase::ShowAdsOffInfoWindow(); });
    on_click(catInBagInfo.infoButton, [] { GameGUIBase::ShowCatInBagInfoWindow(); });
    on_click(catInBagInfo.buyButton, [this] {
        // A granted request has used the ad that was ready, so the button turns pale until the
        // next ready event. A refused one leaves it as it was.
        if (LuckyDraw::Request()) catInBagInfo.SetBuyButtonFakeDisabled(true);
    });
}

bool GUIIAPStoreTab::needs_store_choice() const {
    // The question makes sense only while no store is set and RuStore is both initialized and
    // installed. If one of these fails, the tab opens without asking.
    return GameSettings::ParametersCurrent().StoreType == IAP::StoreType::Unknown &&
           IAP::IsInit(IAP::StoreType::RuStore) && IAP::IsInstalled(IAP::StoreType::RuStore);
}

void GUIIAPStoreTab::ask_for_store() {
    // Show can come here several times before a choice is made. Dropping the earlier connection
    // keeps one action from being handled twice.
    choose_store_connection.DisconnectAll();
    GameGUIBase::EventChooseStoreWindowAction().Connect(
        choose_store_connection, [this](WindowAction action) { on_store_choice(action); });
    GameGUIBase::ShowChooseStoreWindow();
}

void GUIIAPStoreTab::on_store_choice(WindowAction action) {
    // Closing the window without a choice still opens the tab. Without the flag, this Show would
    // find the store unknown and open the same window again.
    if (action == WindowAction::Closed) {
        choose_store_connection.DisconnectAll();
        skip_store_choose = true;  // whoever hasn't chosen is asked again the next time
        return Show();
    }
    if (action != WindowAction::ChooseGooglePlay && action != WindowAction::ChooseRuStore) return;
    // Changes a copy, in which only the store differs, so the other parameters are applied again
    // with the values they had.
    GameSettings::Parameters settings = GameSettings::ParametersCurrent();
    settings.StoreType =
        action == WindowAction::ChooseRuStore ? IAP::StoreType::RuStore : IAP::StoreType::Google;
    GameSettings::ApplyStore(settings);
    GameSettings::Save();
}

void GUIIAPStoreTab::show_offer(BigBannerInfo& banner, IAPProduct product) {
    const bool is_bought = PlayerProfile::IsBought(product);
    // Called for both outcomes, so that the sold-out mark is also taken off when the product
    // doesn't count as bought.
    banner.SetBuyButtonDisabled(is_bought);
    if (is_bought)
        banner.SetBought(iapBoughtLocalizationKey);
    else
        banner.SetPrice(product);
}

void GUIIAPStoreTab::show_offers() {
    show_offer(starterPackInfo, IAPProduct::StarterPack);
    show_offer(earlyBirdPackInfo, IAPProduct::EarlyBirdPack);
    show_offer(potionsPackInfo, IAPProduct::PotionsPack);
    show_offer(adsOffInfo, IAPProduct::AdDisable);
}

void GUIIAPStoreTab::show_currency_packs() {
    // The smaller count bounds the loop: with 6 slots and 4 products, slots 0 to 3 are set and the
    // last two are left untouched. A null slot is skipped, but its product isn't moved to the next
    // one.
    const int count = std::min(static_cast<int>(currencySlots.size()), IAPStore::NumCurrencyIAPs());
    for (int i = 0; i < count; ++i)
        if (const auto& slot = currencySlots[static_cast<std::size_t>(i)])
            slot->Set(IAPStore::GetCurrencyIAP(i));
}

void GUIIAPStoreTab::show_draws() {
    GUIParts::SetText(
        catInBagAttemptsText,
        Localization::Format("cat_in_bag_attempts", {std::to_string(IAPStore::CatInBagAttempts()),
                                                     std::to_string(IAPStore::CatInBagMaxAttempts())}));
    show_time_left();
}

void GUIIAPStoreTab::show_time_left() {
    // The text below is made from this stored value, so Update later compares the current time
    // with exactly what the player sees.
    last_cat_update_time = IAPStore::TimeBeforeCatRefresh();
    GUIParts::SetText(catInBagUpdateText,
                      GUINumbers::TimeLeftText(catInBagUpdateTextKey, last_cat_update_time));
}
