/*
 * Keeps the player's account: packs bought, invitations to rate the game and to visit its social
 * page, and the time of the next town reward. All of it lives in one optional state, which
 * ResetAccount must fill before any other function here is called. A purchase enters through
 * OnProductPurchase, which has grant hand out the goods and save them, and then sends the metrics.
 * WriteAccount and ReadAccount pass the state through the same list of values, so that list is the
 * saved layout.
 */
#include "game/save/player_account.h"

#include <optional>
#include <vector>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "core/save/packed_date.h"
#include "core/save/saved_values.h"
#include "core/texts/localization.h"
#include "engine/app/web_page.h"
#include "engine/base/enum_words.h"
#include "engine/base/numbers.h"
#include "engine/scene/clock.h"
#include "game/save/save_blocks.h"
#include "gui/front/game_gui_base.h"
#include "rules/balance/game_variables.h"
#include "rules/game_state.h"
#include "services/iap_store.h"
#include "services/metrics.h"
#include "town/tutorials/tutorial_manager.h"

namespace PlayerProfile {
namespace {

struct Invitation {
    bool is_link_activated = false;
    bool is_dont_show_again = false;
    std::uint64_t last_pop_up_level = 0;
};

// The starting values are those of a new game. The reward date starts at the moment of creation,
// so the town button is available at once. The event invokers are not part of the saved values.
struct State {
    bool no_ads_bought = false;
    bool starter_pack_bought = false;
    bool early_bird_pack_bought = false;
    bool zizurez_pack_bought = false;
    bool is_first_purchase_done = false;
    Invitation facebook, rate_us;
    bool is_facebook_reward_got = false;
    std::int64_t next_town_reward_button_available = engine::Clock::UtcNow();
    bool is_new_game = true;

    GameEvent::EventInvoker<> event_no_ads_bought, event_starter_pack_bought, event_early_bird_pack_bought,
        event_zizurez_pack_bought;
};
std::optional<State> state;

bool list_values(const auto& save, Invitation& i) {
    return save(i.is_link_activated, i.is_dont_show_again, i.last_pop_up_level);
}

// The order here is the saved layout and differs from the order of the fields. The flags, both
// invitations and the date take 5 + 10 + 10 + 8 = 33 bytes; zizurez_pack_bought follows at 33 and
// is_new_game at 34, where the migration steps write them. Moving a value breaks existing saves. A
// failure skips the groups that follow.
bool list_values(const auto& save, State& s, std::int64_t& packed_reward_date) {
    return save(s.no_ads_bought, s.starter_pack_bought, s.is_first_purchase_done, s.early_bird_pack_bought,
                s.is_facebook_reward_got) &&
           list_values(save, s.facebook) && list_values(save, s.rate_us) &&
           save(packed_reward_date, s.zizurez_pack_bought, s.is_new_game);
}

HumanInventory& inventory() {
    return GamePlayer().PlayerInventory();
}

std::uint64_t player_level() {
    return GamePlayer().PlayerStats().Level();
}

/// Tells of something that the player has been given already.
void show_reward(const Reward& reward) {
    GameGUIBase::ShowRewardMessage(Localization::Translated("you_got"), reward, RewardMessageMode::InfoOnly);
}

// A currency other than gold is paid out as diamonds. False means that the product has no currency
// pack and nothing was given, or that saving failed after the player had received it.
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
    show_reward(reward);
    return SaveGoldAndDiamonds(true);
}

/// The end of a dungeon run would write its inventory over the town's, and the goods with it. The store
/// delivers them again later.
bool can_take_items() {
    return !HasSavedLevel() && !GameState::IsDungeon();
}

// The account is saved along with the goods because it holds the flag of a single pack. Only the
// result of SaveBuy decides the answer.
bool grant_items(IAPStore::ItemPackType pack) {
    std::vector<CountedItemData> items;
    IAPStore::GetItemPack(pack, inventory(), items);
    SavePlayerGlobalVariables(false);
    const bool is_saved = SaveBuy(true);
    GameGUIBase::ShowDroppedWindow(items);
    return is_saved;
}

/// A pack that can be bought once.
bool grant_single_pack(IAPStore::ItemPackType pack, bool& is_bought, GameEvent::EventInvoker<>& event) {
    if (!can_take_items()) return false;
    // Set before grant_items, which saves the account; set later, the flag would miss that save.
    is_bought = true;
    const bool is_saved = grant_items(pack);
    event.Run();
    return is_saved;
}

// Needs no can_take_items, since nothing goes into the inventory.
bool grant_no_ads() {
    state->no_ads_bought = true;
    const bool is_saved = SavePlayerGlobalVariables(true);
    GameGUIBase::ShowMessage("iap.no_ads.bought", true);
    state->event_no_ads_bought.Run();
    return is_saved;
}

bool grant(IAP::IAPProduct product) {
    using enum IAP::IAPProduct;
    using IAPStore::ItemPackType;
    switch (product) {
        case StarterPack:
            return grant_single_pack(ItemPackType::Starter, state->starter_pack_bought,
                                     state->event_starter_pack_bought);
        case EarlyBirdPack:
            return grant_single_pack(ItemPackType::EarlyBird, state->early_bird_pack_bought,
                                     state->event_early_bird_pack_bought);
        case ZizurezPack:
            return grant_single_pack(ItemPackType::Zizurez, state->zizurez_pack_bought,
                                     state->event_zizurez_pack_bought);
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
        // An unknown product gives false, and OnProductPurchase then reports it as not delivered.
        default:
            return false;
    }
}

/// At the first level and then every `period` levels, once at each.
bool need_pop_up(const Invitation& invitation, std::uint64_t first_level, std::uint64_t period) {
    const std::uint64_t level = player_level();
    // With a first level of 5 and a period of 10 this is true at 5, 15 and 25. A period of 0
    // leaves only the first level and must be tested before the remainder, which would divide by
    // zero. The subtraction is unsigned, so it needs the level to be greater than the first.
    const bool is_due =
        level == first_level || (level > first_level && period != 0 && (level - first_level) % period == 0);
    // The last level shown must be lower than the current one, which allows one pop-up per level.
    return is_due && !invitation.is_link_activated && !invitation.is_dont_show_again &&
           invitation.last_pop_up_level < level;
}

}  // namespace

// Replaces the whole state, event invokers included, so events have to be subscribed to after this
// call.
void ResetAccount() {
    state.emplace();
}

bool NoAdsBought() {
    return state->no_ads_bought;
}
bool StarterPackBought() {
    return state->starter_pack_bought;
}
bool EarlyBirdPackBought() {
    return state->early_bird_pack_bought;
}
bool ZizurezPackBought() {
    return state->zizurez_pack_bought;
}
// This setter and the three below change only the state in memory; they neither save nor run the
// event.
void SetNoAdsBought(bool bought) {
    state->no_ads_bought = bought;
}
void SetStarterPackBought(bool bought) {
    state->starter_pack_bought = bought;
}
void SetEarlyBirdPackBought(bool bought) {
    state->early_bird_pack_bought = bought;
}
void SetZizurezPackBought(bool bought) {
    state->zizurez_pack_bought = bought;
}
GameEvent::Event<>& EventNoAdsBought() {
    return state->event_no_ads_bought;
}
GameEvent::Event<>& EventStarterPackBought() {
    return state->event_starter_pack_bought;
}
GameEvent::Event<>& EventEarlyBirdPackBought() {
    return state->event_early_bird_pack_bought;
}
GameEvent::Event<>& EventZizurezPackBought() {
    return state->event_zizurez_pack_bought;
}

// False means that the goods were granted and saved. True stands for a failed purchase and for
// goods that could not be granted now, such as items during a dungeon run.
bool OnProductPurchase(const IAP::StoreProduct*, IAP::PurchaseResult result, IAP::IAPProduct id,
                       const std::string& error) {
    if (result == IAP::PurchaseResult::Fail) {
        GameLog::Error("can't purchase product '" + std::string(engine::EnumText(id)) + "', " + error);
        return true;
    }
    if (!grant(id)) return true;
    if (state->is_first_purchase_done) {
        Metrics::SendPurchaseEvent(id);
    } else {
        // Reached only after a successful grant, so a refused delivery does not use up the first
        // purchase. A purchase sends one of the two metrics, not both.
        state->is_first_purchase_done = true;
        Metrics::SendFirstPurchaseEvent(id);
        SavePlayerGlobalVariables(true);
    }
    return false;
}

bool NeedShowRateUsPopUp() {
    const auto& values = GameVariables::Other;
    return need_pop_up(state->rate_us, values.RateUsPopUpFirstLevel, values.RateUsPopUpPeriod);
}

void ShowRateUsPopUp() {
    // Recorded before the window opens, so that NeedShowRateUsPopUp gives false for the rest of
    // this level.
    state->rate_us.last_pop_up_level = player_level();
    GameGUIBase::ShowRateUsWindow(InvitationMode::PopUp);
    SavePlayerGlobalVariables(true);
}

void RateApplication() {
    engine::OpenWebPage(store_page);
    // Opening the page is enough to end the pop-ups; whether a rating was given is not known here.
    state->rate_us.is_link_activated = true;
    SavePlayerGlobalVariables(true);
}

void SetRateUsDontShowAgain(bool dont_show) {
    state->rate_us.is_dont_show_again = dont_show;
    SavePlayerGlobalVariables(true);
}

bool NeedShowFacebookPopUp() {
    const auto& values = GameVariables::Other;
    return need_pop_up(state->facebook, values.FacebookPopUpFirstLevel, values.FacebookPopUpPeriod);
}

void ShowFacebookPopUp() {
    state->facebook.last_pop_up_level = player_level();  // saved when the window closes
    GameGUIBase::ShowFacebookWindow(InvitationMode::PopUp);
}

void GoToFacebook() {
    engine::OpenWebPage(social_page);
    state->facebook.is_link_activated = true;
    // The link flag must be set before this line, because NeedFacebookReward tests it.
    // AddFacebookReward saves the account itself, hence the save only in the other branch.
    if (NeedFacebookReward())
        AddFacebookReward();
    else
        SavePlayerGlobalVariables(true);
}

void SetFacebookDontShowAgain(bool dont_show) {
    state->facebook.is_dont_show_again = dont_show;
    SavePlayerGlobalVariables(true);
}

// A link opened before the lesson is done leaves the reward due, and this turns true once the
// lesson is finished.
bool NeedFacebookReward() {
    return state->facebook.is_link_activated && !state->is_facebook_reward_got &&
           TutorialManager::GetTutorialState(TutorialType::Level) == TutorialState::Done;
}

// Guards only against a second payout. The link and the lesson are not tested here, so callers
// have to ask NeedFacebookReward first.
void AddFacebookReward() {
    if (state->is_facebook_reward_got) return;
    const Reward reward{.Diamonds = static_cast<std::uint64_t>(GameVariables::Other.FacebookDiamondsReward)};
    inventory().AddDiamonds(reward.Diamonds);
    state->is_facebook_reward_got = true;
    show_reward(reward);
    Metrics::SendCurrencyEarnedEvent(reward, Metrics::CurrencyEarnSource::FacebookLink);
    SaveGoldAndDiamonds(false);
    SavePlayerGlobalVariables(true);
}

bool IsFacebookRewardGot() {
    return state->is_facebook_reward_got;
}

bool IsTownRewardButtonAvailable() {
    return engine::Clock::UtcNow() >= state->next_town_reward_button_available;
}

void OnTownRewardButtonUse() {
    // A delay of 60 gives 60 * kTicksPerSecond ticks. If the product does not convert to an
    // integer, the delay is 0 and the button is available again at once. The new time is not saved
    // here.
    const double delay = double{GameVariables::Other.TownRewardButtonSecondsDelay} * kTicksPerSecond;
    state->next_town_reward_button_available =
        engine::Clock::UtcNow() + engine::ToInteger<std::int64_t>(delay).value_or(0);
}

bool IsNewGame() {
    return state->is_new_game;
}

void SetGameIsNotNew() {
    state->is_new_game = false;
    SavePlayerGlobalVariables(false);
}

void WriteAccount(BinaryUnit& unit) {
    // The state holds plain ticks and the save a packed date, so the conversion goes through a
    // local variable.
    std::int64_t reward_date = PackDate(state->next_town_reward_button_available);
    list_values(SaveWriter(unit.Stream()), *state, reward_date);
}

bool ReadAccount(BinaryUnit& unit) {
    // Starts from the current date, so that a read that fails before reaching it puts the same
    // time back. Values read before a failure stay in the state, and the caller learns of it from
    // the result.
    std::int64_t reward_date = PackDate(state->next_town_reward_button_available);
    const bool is_read = list_values(SaveReader(unit.Stream()), *state, reward_date);
    state->next_town_reward_button_available = UnpackDate(reward_date);
    return is_read;
}

}  // namespace PlayerProfile
