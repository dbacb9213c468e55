/*
 * Explains the trader's offers in windows that share one base, which wires the buttons and can
 * swap the action button for one that closes. Each derived Show opens the window through the base,
 * then sets its texts and fills the list with what IAPStore supplies. A click on the action button
 * arrives in the virtual onButtonClick. The pack and ads windows then hide and start a purchase,
 * while the window of the draw asks for one and hides only if it is granted.
 */
#include "windows/offers/gui_specials_info_windows.h"

#include <cstddef>
#include <string_view>

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_lists.h"
#include "save/player_account.h"
#include "services/ads/game_ads.h"
#include "windows/offers/lucky_draw.h"
#include "windows/town/town_gui.h"

void GUISpecialsInfoBaseWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("title", title);
    fields("closeButton", closeButton);
    fields("button", button);
    fields.Optional("bottomCloseButton", bottomCloseButton);
    fields("slotsContainer", slotsContainer);
    fields("slotPrefab", slotPrefab);
}

void GUISpecialsInfoBaseWindow::Init() {
    GUIWindow::Init();
    on_click(button, [this] { onButtonClick(); });
    on_click(closeButton, [this] { Hide(); });
    on_click(bottomCloseButton, [this] { Hide(); });
}

void GUISpecialsInfoBaseWindow::Show() {
    GUIWindow::Show();
    GUIParts::SetShown(closeButton, true);
}

void GUISpecialsInfoBaseWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, button, bottomCloseButton);
}

// The two buttons get opposite states, so the player always has one of them, provided the layout
// has both.
void GUISpecialsInfoBaseWindow::SetBuyButtonShown(bool shown) {
    GUIParts::SetShown(button, shown);
    GUIParts::SetShown(bottomCloseButton, !shown);
}

void GUISpecialsInfoBaseWindow::SetButtonFakeDisabled(bool disabled) {
    if (button) button->SetFakeDisabled(disabled);
}

void GUIItemPackInfoWindow::Describe(engine::Fields& fields) {
    GUISpecialsInfoBaseWindow::Describe(fields);
    fields("starterPackTitleLocalizationKey", starterPackTitleLocalizationKey);
    fields("earlyBirdPackTitleLocalizationKey", earlyBirdPackTitleLocalizationKey);
    fields("potionsPackTitleLocalizationKey", potionsPackTitleLocalizationKey);
    fields("zizurezPackTitleLocalizationKey", zizurezPackTitleLocalizationKey);
    fields("subtitle", subtitle);
    fields("subtitleLocalizationKey", subtitleLocalizationKey);
}

void GUIItemPackInfoWindow::Show(IAPStore::ItemPackType pack) {
    struct Offer {
        IAP::IAPProduct product;
        std::string_view title_key;
    };
    // Built anew at each call because the keys are members filled from the layout. The views point
    // into those strings and are used only before the call ends.
    const Offer offers[] = {
        // in the order of `ItemPackType`
        {IAP::IAPProduct::StarterPack, starterPackTitleLocalizationKey},
        {IAP::IAPProduct::EarlyBirdPack, earlyBirdPackTitleLocalizationKey},
        {IAP::IAPProduct::PotionsPack, potionsPackTitleLocalizationKey},
        {IAP::IAPProduct::ZizurezPack, zizurezPackTitleLocalizationKey},
    };
    // The pack serves directly as the index, so a new ItemPackType needs its own row in the table,
    // at the same position.
    const Offer& offer = offers[static_cast<std::size_t>(pack)];

    Show();
    // Kept for onButtonClick, which gets no argument and has to know what to buy.
    product = offer.product;
    GUIParts::SetTextKey(title, offer.title_key);
    GUIParts::SetTextKey(subtitle, subtitleLocalizationKey);
    SetBuyButtonShown(!PlayerProfile::IsBought(product));
    // The lambda below holds a reference to this list, so it needs a name and must live until the
    // container is filled.
    const std::vector<CountedItemData> items = IAPStore::GetItemPackItems(pack);
    GUIParts::FillContainer(slotsContainer, slotPrefab, slots, items.size(),
                            [&items](GUIItemsPackSlot& slot, std::size_t i) { slot.SetItem(items[i]); });
}

// Also closes the item details, which would otherwise outlast the list they belong to.
void GUIItemPackInfoWindow::Hide() {
    GUIWindow::Hide();
    GameGUIBase::HideItemInfoWindow();
}

void GUIItemPackInfoWindow::onButtonClick() {
    // The window goes first, so the purchase doesn't start with the offer still open. The product
    // is the one stored by the last Show that was given a pack.
    Hide();
    TownGUI::InitiateIAPPurchase(product);
}

void GUIAdsOffInfoWindow::Describe(engine::Fields& fields) {
    GUISpecialsInfoBaseWindow::Describe(fields);
    fields("titleLocalizationKey", titleLocalizationKey);
}

void GUIAdsOffInfoWindow::Show() {
    GUISpecialsInfoBaseWindow::Show();
    GUIParts::SetTextKey(title, titleLocalizationKey);
    // The rows here are plain lines of text instead of item slots, and the member keeps them from
    // one Show to the next.
    GUIParts::FillContainer(slotsContainer, slotPrefab, infos,
                            static_cast<std::size_t>(IAPStore::NumAdsOffInfos()),
                            [](engine::Text& line, std::size_t i) {
                                line.SetContent(IAPStore::GetAdsOffInfo(static_cast<int>(i)));
                            });
    // After the purchase the window can still be read, but its button only closes it.
    SetBuyButtonShown(!PlayerProfile::NoAdsBought());
}

void GUIAdsOffInfoWindow::onButtonClick() {
    Hide();
    TownGUI::InitiateIAPPurchase(IAP::IAPProduct::AdDisable);
}

void GUICatInBagInfoWindow::Describe(engine::Fields& fields) {
    GUISpecialsInfoBaseWindow::Describe(fields);
    fields("titleLocalizationKey", titleLocalizationKey);
    fields("chancesText", chancesText);
    fields("chancesLocalizationKey", chancesLocalizationKey);
}

void GUICatInBagInfoWindow::Init() {
    GUISpecialsInfoBaseWindow::Init();
    // An ad may become ready while the window is open; the button then recovers without a new
    // Show.
    GameAds::EventOnRewardedAdsReady().Connect(connections, [this] { SetButtonFakeDisabled(false); });
}

void GUICatInBagInfoWindow::Show() {
    GUISpecialsInfoBaseWindow::Show();
    // The draw isn't bought once and for all, so its button is always offered. Whether attempts or
    // an ad are lacking is checked on the click.
    SetBuyButtonShown(true);
    SetButtonFakeDisabled(!GameAds::IsRewardedAdReady());
    GUIParts::SetTextKey(title, titleLocalizationKey);
    GUIParts::SetTextKey(chancesText, chancesLocalizationKey);
    GUIParts::FillContainer(
        slotsContainer, slotPrefab, slots, static_cast<std::size_t>(IAPStore::NumCatInBagQueries()),
        [](GUICatInBagSlot& slot, std::size_t i) {
            const auto [prize, chance] = IAPStore::GetCatInBagTitleChance(static_cast<int>(i));
            slot.Set(prize, chance);
        });
}

void GUICatInBagInfoWindow::onButtonClick() {
    // After a refusal the window stays, and the player has already been given the reason by
    // Request.
    if (LuckyDraw::Request()) Hide();
}
