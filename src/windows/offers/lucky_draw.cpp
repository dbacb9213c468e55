/*
 * Trades a watched ad for a prize: Request checks the attempts, then the ad, and passes
 * on_film_ended to be called with the result.
 */
#include "windows/offers/lucky_draw.h"

#include "core/texts/localization.h"
#include "gui/front/game_gui_base.h"
#include "services/ads/game_ads.h"
#include "services/purchases/iap_store.h"

namespace LuckyDraw {
namespace {

// Captures no window, so it can run after they have closed. The bag is opened only for a result
// that earns the reward; an empty prize brings an error message instead.
void on_film_ended(GameAds::RewardedAdsResult result) {
    if (result != GameAds::RewardedAdsResult::RecieveReward) return;
    const CountedItemData prize = IAPStore::OpenCatInBag();
    if (prize.Item)
        GameGUIBase::ShowRewardMessage(Localization::Translated("you_got"), prize);
    else
        GameGUIBase::ShowMessage("something_went_wrong", false);
}

}  // namespace

bool Request() {
    if (IAPStore::CatInBagAttempts() == 0) {
        GameGUIBase::ShowMessage("cat_in_bag_zero_attempts", false);
        return false;
    }
    if (!GameAds::IsRewardedAdReady()) {
        GameGUIBase::ShowMessage("ads.text.not_ready", false);
        return false;
    }
    GameAds::ShowRewardedAd(GameAds::RewardedAdPlacement::CatInBag, on_film_ended);
    return true;
}

}  // namespace LuckyDraw
