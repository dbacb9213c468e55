#include "services/purchases/purchase_handler.h"

#include <vector>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "core/files/outside_text.h"
#include "core/texts/localization.h"
#include "engine/base/enum_words.h"
#include "gui/front/game_gui_base.h"
#include "rules/game_state.h"
#include "save/one_write.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "services/purchases/iap_store.h"
#include "services/statistics/metrics.h"

namespace PlayerProfile {
namespace {

HumanInventory& inventory() {
    return GamePlayer().PlayerInventory();
}

bool write_save() {
    return Blocks::Save({}, true);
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
    SaveGoldAndDiamonds(true);
    return true;
}

/// The end of a dungeon run would write its inventory over the town's, and the goods with it. In lent bags
/// they would never be saved. The store delivers them again later.
bool can_take_items() {
    return !HasSavedLevel() && !GameState::IsDungeon() && !AreBagsLent();
}

/// `set_bought` is for a pack that sells once.
bool grant_pack(IAP::IAPProduct product, IAPStore::ItemPackType pack, void (*set_bought)(bool) = nullptr) {
    if (!can_take_items() || IAPStore::GetItemPackItems(pack).empty()) return false;
    std::vector<CountedItemData> items;
    if (set_bought) set_bought(true);
    IAPStore::GetItemPack(pack, inventory(), items);
    SaveBuy(true);
    GameGUIBase::ShowDroppedWindow(items);
    TellBought(product);
    return true;
}

void grant_no_ads() {
    SetNoAdsBought(true);
    SavePlayerGlobalVariables(true);
    GameGUIBase::ShowMessage("iap.no_ads.bought", true);
    TellBought(IAP::IAPProduct::AdDisable);
}

/// False when it can't be given now. The file is written when its order is marked too.
bool grant(IAP::IAPProduct product) {
    using enum IAP::IAPProduct;
    using IAPStore::ItemPackType;
    switch (product) {
        case StarterPack:
            return grant_pack(product, ItemPackType::Starter, SetStarterPackBought);
        case EarlyBirdPack:
            return grant_pack(product, ItemPackType::EarlyBird, SetEarlyBirdPackBought);
        case ZizurezPack:
            return grant_pack(product, ItemPackType::Zizurez, SetZizurezPackBought);
        case PotionsPack:
            return grant_pack(product, ItemPackType::Potions);
        case AdDisable:
            grant_no_ads();
            return true;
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

/// A lent hero is never saved, and a new game empties the bags.
bool has_hero_who_keeps_goods() {
    return !IsFileUntouched() && !IsNewGame();
}

void report_purchase(IAP::IAPProduct product) {
    if (IsFirstPurchaseDone()) return Metrics::SendPurchaseEvent(product);
    SetFirstPurchaseDone();
    Metrics::SendFirstPurchaseEvent(product);
    SavePlayerGlobalVariables(true);
}

bool deliver(IAP::IAPProduct product, const std::string& order) {
    // What is given can't be taken back, so the file is tried first.
    if (!write_save()) return false;
    if (IsBought(product) || IsOrderGranted(order)) return true;  // the store hasn't heard of it yet
    OneWrite goods_with_order;
    if (!has_hero_who_keeps_goods() || !grant(product)) return false;
    SetOrderGranted(order);
    if (!goods_with_order.End()) return false;
    report_purchase(product);
    return true;
}

}  // namespace

bool OnProductPurchase(const IAP::StoreProduct*, IAP::PurchaseResult result, IAP::IAPProduct id,
                       const std::string& error, const std::string& order) {
    if (result == IAP::PurchaseResult::Fail) {
        GameLog::Error("can't purchase product '" + std::string(engine::EnumText(id)) + "', " +
                       GameLog::FromOutside(error));
        return true;
    }
    const bool is_refused = !deliver(id, order);
    if (is_refused) GameGUIBase::ShowMessage("iap.error.not_delivered", true);
    return is_refused;
}

}  // namespace PlayerProfile
