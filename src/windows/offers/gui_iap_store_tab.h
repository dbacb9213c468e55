#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "gui/widgets/slots/gui_iap_store_currency_slot.h"
#include "gui/widgets/slots/gui_sale_price.h"
#include "rules/window_types.h"
#include "windows/town/buildings/gui_building_tab.h"

/// The trader's offers: the lucky draw, packs of items, the end of forced ads, gold and diamonds. A player
/// who could pay in two stores is first asked in which.
class GUIIAPStoreTab : public GUIBuildingTab {
public:
    /// One offer with its picture.
    struct BigBannerInfo {
        void UpdateTitle();
        void SetPrice(IAP::IAPProduct product);
        void SetBought(std::string_view key);
        void SetBuyButtonDisabled(bool disabled);
        /// Pale but still answering.
        void SetBuyButtonFakeDisabled(bool disabled);
        void SetDisabled(bool disabled);
        void Describe(engine::Fields& fields);

        engine::Ref<engine::Text> title;
        std::string titleLocalizationKey;
        engine::Ref<engine::Button> infoButton, buyButton;
        engine::Ref<engine::CanvasGroup> buyButtonCanvasGroup;
        GUISalePrice price;
        bool is_sold_out = false;  // then its button stays disabled when the tab is enabled again
    };

    void Show() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void connect_buttons();
    bool needs_store_choice() const;
    void ask_for_store();
    void on_store_choice(WindowAction action);

    void show_offer(BigBannerInfo& banner, IAP::IAPProduct product);
    void show_offers();
    void show_currency_packs();
    void show_draws();
    void show_time_left();

    std::string iapBoughtLocalizationKey = "iap_bought";
    BigBannerInfo catInBagInfo, starterPackInfo, earlyBirdPackInfo, potionsPackInfo, adsOffInfo;
    engine::Ref<engine::Text> catInBagAttemptsText, catInBagUpdateText;
    std::string catInBagUpdateTextKey = "cat_in_bag_update_text";
    std::vector<engine::Ref<GUIIAPStoreCurrencySlot>> currencySlots;

    std::int64_t last_cat_update_time = 0;  // what was left when its text was written
    bool skip_store_choose = false;
    GameEvent::EventConnections choose_store_connection;
};
