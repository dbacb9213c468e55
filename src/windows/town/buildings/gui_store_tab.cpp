/*
 * Fills one list with a store's goods or with the hero's own things, and redraws it on changes
 * while it is open. `Show` with a mode stores the mode first, and `store()` then gives a seller
 * only for buying; its null switches the refresh controls off. The change listeners sit in
 * `shown_connections`, which is emptied at each `Show` and on hiding. Refreshing costs a rewarded
 * ad or diamonds, and neither path draws the list itself: that is left to the store's change
 * event.
 */
#include "windows/town/buildings/gui_store_tab.h"

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_lists.h"
#include "gui/widgets/gui_numbers.h"
#include "rules/balance/game_variables.h"
#include "save/game_lock.h"
#include "save/save_blocks.h"
#include "services/ads/game_ads.h"
#include "services/statistics/metrics.h"
#include "town/stores/stores_manager.h"
#include "windows/items/gear_slots.h"

namespace {

/// What it holds is counted out, so that the guard's gold lasts for all that he asks.
bool is_lesson_store(const StoresManager::Store& store) {
    using enum StoresManager::StoreType;
    return store.StoreType() == BlacksmithTutorial || store.StoreType() == OrdinaryTutorial;
}

bool is_refresh_for_a_film(const StoresManager::Store& store) {
    // Only the first refresh can be had for a film, and only while an ad is ready. With one
    // refresh done, or no ad, it costs diamonds.
    return store.RefreshesDone() == 0 && GameAds::IsRewardedAdReady();
}

/// He gets it also when the list has gone by then.
void refresh_for_a_film(StoresManager::StoreType type) {
    using enum GameAds::RewardedAdPlacement;
    GameAds::ShowRewardedAd(type == StoresManager::StoreType::Ordinary ? InnStoreRefresh : ForgeStoreRefresh,
                            [type](GameAds::RewardedAdsResult result) {
                                // The callback holds just the type and looks the store up when the
                                // result comes, so it doesn't depend on this tab. Any other result
                                // leaves the store as it was.
                                if (result == GameAds::RewardedAdsResult::RecieveReward)
                                    StoresManager::GetStore(type)->Refresh();
                            });
}

void refresh_for_diamonds(StoresManager::Store& store) {
    const Price price{GameVariables::Store.StoreRefreshDiamonds, CurrencyType::Diamond};
    // A failed payment ends it here, before anything is saved, restocked or reported.
    if (!PlayerProfile::GamePlayer().PlayerInventory().TryBuy(price)) return;
    PlayerProfile::SaveBuy(false);
    store.Refresh();
    using enum Metrics::CurrencyWasteTarget;
    Metrics::SendCurrencyWastedEvent(
        price, store.StoreType() == StoresManager::StoreType::Blacksmith ? ForgeRefresh : StoreRefresh);
}

}  // namespace

void GUIStoreTab::Show(StoreMode new_mode) {
    mode = new_mode;
    Show();
}

void GUIStoreTab::Show() {
    GUIBuildingTab::Show();
    // `Show` may come while the tab is open, perhaps in the other mode. Old listeners left in
    // place would go on drawing their own list over the new one.
    shown_connections.DisconnectAll();
    // Buying without a store leaves the tab shown, but skips the refresh controls, the scrolling
    // and the event.
    if (mode == StoreMode::Sell)
        open_for_selling();
    else if (store())
        open_for_buying(*store());
    else
        return;
    update_refresh_controls();
    // Only opening resets the scroll position; redraws after a change don't touch it here.
    if (scrollRect) scrollRect->SetNormalizedPosition({0, 1});
    event_show_action.Run(mode);
}

void GUIStoreTab::Hide() {
    if (!IsShown()) return;
    // Dropped first, so that no change during the hiding redraws the list.
    shown_connections.DisconnectAll();
    GameGUIBase::HideItemInfoWindow();
    GUIBuildingTab::Hide();
}

void GUIStoreTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    for (const auto& slot : slots) GUIParts::SetDisabled(disabled, slot);
    GUIParts::SetDisabled(disabled, refreshButton);
}

void GUIStoreTab::OnTestButtonClick() {
    if (store()) store()->UpdateItems();
}

void GUIStoreTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("buyTextKey", buyTextKey);
    fields("sellTextKey", sellTextKey);
    fields("refreshTimeTextKey", refreshTimeTextKey);
    fields("adsSprite", adsSprite);
    fields("diamondsSprite", diamondsSprite);
    fields("refreshIcon", refreshIcon);
    fields.Optional("refreshText", refreshText);
    fields.Optional("refreshButton", refreshButton);
    fields("storeType", storeType);
    fields.Optional("scrollRect", scrollRect);
    fields("slotsContainer", slotsContainer);
    fields("slotPrefab", slotPrefab);
    fields("emptyText", emptyText);
    marks_pool.Describe(fields);
}

void GUIStoreTab::Created() {
    GUIBuildingTab::Created();
    on_click(refreshButton, [this] { on_refresh_click(); });
    // An ad can become ready while the list is open; the icon then has to change from diamonds to
    // the film.
    GameAds::EventOnRewardedAdsReady().Connect(connections, [this] { update_refresh_controls(); });
}

void GUIStoreTab::Update() {
    if (!IsShown() || !store()) return;
    const std::int64_t left = store()->TimeBeforeRefresh();
    // This runs every frame, so the text is rebuilt only once the time on display is out of date.
    if (GUINumbers::IsShownTimeOutOfDate(last_update_time, left)) show_time_left(left);
}

StoresManager::Store* GUIStoreTab::store() const {
    return mode == StoreMode::Buy ? StoresManager::GetStore(storeType) : nullptr;
}

void GUIStoreTab::open_for_buying(StoresManager::Store& seller) {
    // An empty store is stocked on opening, except a lesson's, which stays empty once sold out. It
    // happens before the listener is connected, so it causes no extra redraw.
    if (seller.NumItems() == 0 && !is_lesson_store(seller)) seller.UpdateItems();
    // The handler keeps a reference to the seller, so the store must outlive the connection.
    seller.EventChanged().Connect(shown_connections, [this, &seller] {
        if (refresh_confirmation.IsOpen()) GameGUIBase::HideSystemMessage();  // they came by themselves
        show_goods(seller);
        update_refresh_controls();
    });
    show_goods(seller);
    setTitle(buyTextKey);
}

void GUIStoreTab::open_for_selling() {
    // The event's arguments are ignored and the whole list is built anew, as a change in the bags
    // may move other things to different slots.
    PlayerProfile::GamePlayer().PlayerInventory().EventInventoryChanged().Connect(
        shown_connections, [this](std::shared_ptr<ItemData>, InventoryStatus) { show_own_things(); });
    show_own_things();
    setTitle(sellTextKey);
}

void GUIStoreTab::show_goods(const StoresManager::Store& seller) {
    std::vector<std::shared_ptr<StoresManager::StoreItemData>> goods;
    for (int i = 0; i < seller.NumItems(); ++i) {
        // Invalid offers are logged and left out, so indexes may differ from the seller's: if the
        // second of three is invalid, `goods[1]` is the seller's item 2.
        if (seller.GetItem(i)->IsValid())
            goods.push_back(seller.GetItem(i));
        else
            GameLog::Error("GUIStoreSlot::SetItem: invalid item");
    }
    GUIParts::SetActive(emptyText, goods.empty());
    GUIParts::FillContainer(slotsContainer, slotPrefab, slots, goods.size(),
                            [&](GUIStoreSlot& slot, std::size_t index) {
                                slot.SetItem(goods[index]);
                                marks_pool.SetMarked(slot, goods[index]->Item()->IsMarked(), Object());
                            });
}

void GUIStoreTab::show_own_things() {
    const Inventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    const std::vector<SlotIdentifier> things = GearSlots(inventory);
    GUIParts::SetActive(emptyText, things.empty());
    GUIParts::FillContainer(slotsContainer, slotPrefab, slots, things.size(),
                            [&](GUIStoreSlot& slot, std::size_t index) {
                                slot.SetItem(inventory.GetItem(things[index]),
                                             inventory.GetNumItems(things[index]), things[index]);
                                // Slots are reused between the modes, so a mark left from buying
                                // has to be taken off.
                                marks_pool.SetMarked(slot, false, Object());
                            });
}

void GUIStoreTab::update_refresh_controls() {
    const StoresManager::Store* const seller = store();
    GUIParts::SetActive(refreshText, seller && !GameLock::IsLocked(GameLock::Feature::StoreRefresh));
    // The button follows `CanRefresh`, while the time text follows the feature lock, so one may
    // show without the other.
    GUIParts::SetShown(refreshButton, seller && seller->CanRefresh());
    if (!seller) return;
    // The click makes the same test, so the icon tells which way of paying it will lead to.
    GUIParts::SetSprite(refreshIcon, is_refresh_for_a_film(*seller) ? adsSprite : diamondsSprite);
    show_time_left(seller->TimeBeforeRefresh());
}

void GUIStoreTab::show_time_left(std::int64_t left) {
    // `Update` compares against this to decide when the text is due again.
    last_update_time = left;
    GUIParts::SetText(refreshText, GUINumbers::TimeLeftText(refreshTimeTextKey, left));
}

void GUIStoreTab::on_refresh_click() {
    // Asked again at the click, since the store may have changed after the button was drawn.
    if (!store() || !store()->CanRefresh()) return;
    GameGUIBase::HideItemInfoWindow();  // what it shows is about to go
    is_refresh_for_a_film(*store()) ? refresh_for_a_film(storeType) : ask_for_diamonds();
}

void GUIStoreTab::ask_for_diamonds() {
    // The sum named here is the same variable that `refresh_for_diamonds` charges.
    GameGUIBase::ShowSystemMessageText(Localization::Format(
        "refresh_store_confirmation", {std::to_string(GameVariables::Store.StoreRefreshDiamonds)}));
    // The seller is fixed when the question is asked. Calling `store()` at the answer could give
    // null if the tab had turned to selling.
    refresh_confirmation.Await(GameGUIBase::EventSystemMessageWindowAction(),
                               [this, seller = store()] { refresh_for_diamonds(*seller); });
}
