#include "game/save/purchase_handler.h"

#include <vector>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "core/texts/localization.h"
#include "engine/base/enum_words.h"
#include "gui/front/game_gui_base.h"
#include "rules/game_state.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "services/purchases/iap_store.h"
#include "services/statistics/metrics.h"

namespace PlayerProfile {
namespace {

HumanInventory& inventory() {
    return GamePlayer().PlayerInventory();
}

bool grant_currency(IAP::IAPProduct product, CurrencyType currency) {
    const IAPStore::CurrencyIAP* const pack = IAPStore::GetCurrencyIAP(product);
    if (!pack) return false;
    const auto count = static_cast<std::uint64_t>(pack->count);
    Reward reward;
    if (currency == CurrencyType::Gold) {
        inventory().AddPurchaseGold(count);
        reward.Gold = count;
    } else {
        inventory().AddPurchaseDiamonds(count);
        reward.Diamonds = count;
    }
    Metrics::SendCurrencyEarnedEvent(Price{count, currency}, Metrics::CurrencyEarnSource::IAP);
    GameGUIBase::ShowRewardMessage(Localization::Translated("you_got"), reward, RewardMessageMode::InfoOnly);
    return SaveGoldAndDiamonds(true);
}

/// The end of a dungeon run would write its inventory over the town's, and the goods with it. The store
/// delivers them again later.
bool can_take_items() {
    return !HasSavedLevel() && !GameState::IsDungeon();
}

bool grant_items(IAPStore::ItemPackType pack) {
    std::vector<CountedItemData> items;
    IAPStore::GetItemPack(pack, inventory(), items);
    SavePlayerGlobalVariables(false);
    const bool is_saved = SaveBuy(true);
    GameGUIBase::ShowDroppedWindow(items);
    return is_saved;
}

/// A pack that can be bought once.
bool grant_single_pack(IAP::IAPProduct product, IAPStore::ItemPackType pack, void (*set_bought)(bool)) {
    if (!can_take_items()) return false;
    set_bought(true);
    const bool is_saved = grant_items(pack);
    TellBought(product);
    return is_saved;
}

bool grant_no_ads() {
    SetNoAdsBought(true);
    const bool is_saved = SavePlayerGlobalVariables(true);
    GameGUIBase::ShowMessage("iap.no_ads.bought", true);
    TellBought(IAP::IAPProduct::AdDisable);
    return is_saved;
}

bool grant(IAP::IAPProduct product) {
    using enum IAP::IAPProduct;
    using IAPStore::ItemPackType;
    switch (product) {
        case StarterPack:
            return grant_single_pack(product, ItemPackType::Starter, SetStarterPackBought);
        case EarlyBirdPack:
            return grant_single_pack(product, ItemPackType::EarlyBird, SetEarlyBirdPackBought);
        case ZizurezPack:
            return grant_single_pack(product, ItemPackType::Zizurez, SetZizurezPackBought);
        case PotionsPack:
            return can_take_items() && grant_items(ItemPackType::Potions);
        case AdDisable:
            return grant_no_ads();
        case DiamondsTier1:
        case DiamondsTier2:
        case DiamondsTier3:
            return grant_currency(product, CurrencyType::Diamond);
        case GoldTier1:
        case GoldTier2:
            return grant_currency(product, CurrencyType::Gold);
        default:
            return false;
    }
}

}  // namespace

bool OnProductPurchase(const IAP::StoreProduct*, IAP::PurchaseResult result, IAP::IAPProduct id,
                       const std::string& error) {
    if (result == IAP::PurchaseResult::Fail) {
        GameLog::Error("can't purchase product '" + std::string(engine::EnumText(id)) + "', " + error);
        return true;
    }
    if (!grant(id)) return true;
    if (IsFirstPurchaseDone()) {
        Metrics::SendPurchaseEvent(id);
    } else {
        SetFirstPurchaseDone();
        Metrics::SendFirstPurchaseEvent(id);
        SavePlayerGlobalVariables(true);
    }
    return false;
}

}  // namespace PlayerProfile
