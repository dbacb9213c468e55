#include "save/player_account.h"

#include <algorithm>
#include <optional>

#include "core/save/packed_date.h"
#include "core/save/saved_values.h"
#include "engine/scene/clock.h"
#include "rules/balance/game_variables.h"
#include "save/refill_grid.h"
#include "save/save_blocks.h"

namespace PlayerProfile {
namespace {

constexpr std::size_t kMostOrders = 255;  // the byte before them in the file counts no more

struct Account {
    bool no_ads_bought = false;
    bool starter_pack_bought = false;
    bool early_bird_pack_bought = false;
    bool zizurez_pack_bought = false;
    bool is_first_purchase_done = false;
    Invitation facebook, rate_us;
    bool is_facebook_reward_got = false;
    std::int64_t next_town_reward_button_available = engine::Clock::UtcNow();
    bool is_new_game = true;
    SavedList<std::uint8_t, std::string> granted_orders;  // the newest last

    GameEvent::EventInvoker<> event_no_ads_bought, event_starter_pack_bought, event_early_bird_pack_bought,
        event_zizurez_pack_bought;
};
std::optional<Account> account;

bool list_values(const auto& save, Invitation& i) {
    return save(i.is_link_activated, i.is_dont_show_again, i.last_pop_up_level);
}

bool list_values(const auto& save, Account& s, std::int64_t& packed_reward_date) {
    return save(s.no_ads_bought, s.starter_pack_bought, s.is_first_purchase_done, s.early_bird_pack_bought,
                s.is_facebook_reward_got) &&
           list_values(save, s.facebook) && list_values(save, s.rate_us) &&
           save(packed_reward_date, s.zizurez_pack_bought, s.is_new_game);
}

std::int64_t town_reward_rest() {
    return RefillGrid::Ticks(GameVariables::Other.TownRewardButtonSecondsDelay);
}

}  // namespace

void ResetAccount() {
    account.emplace();
}

bool NoAdsBought() {
    return account->no_ads_bought;
}
bool StarterPackBought() {
    return account->starter_pack_bought;
}
bool EarlyBirdPackBought() {
    return account->early_bird_pack_bought;
}
bool ZizurezPackBought() {
    return account->zizurez_pack_bought;
}
void SetNoAdsBought(bool bought) {
    account->no_ads_bought = bought;
}
void SetStarterPackBought(bool bought) {
    account->starter_pack_bought = bought;
}
void SetEarlyBirdPackBought(bool bought) {
    account->early_bird_pack_bought = bought;
}
void SetZizurezPackBought(bool bought) {
    account->zizurez_pack_bought = bought;
}
GameEvent::Event<>& EventNoAdsBought() {
    return account->event_no_ads_bought;
}
GameEvent::Event<>& EventStarterPackBought() {
    return account->event_starter_pack_bought;
}
GameEvent::Event<>& EventEarlyBirdPackBought() {
    return account->event_early_bird_pack_bought;
}
GameEvent::Event<>& EventZizurezPackBought() {
    return account->event_zizurez_pack_bought;
}

bool IsBought(IAP::IAPProduct product) {
    using enum IAP::IAPProduct;
    return (product == AdDisable && NoAdsBought()) || (product == StarterPack && StarterPackBought()) ||
           (product == EarlyBirdPack && EarlyBirdPackBought()) ||
           (product == ZizurezPack && ZizurezPackBought());
}

void TellBought(IAP::IAPProduct product) {
    using enum IAP::IAPProduct;
    if (product == AdDisable) account->event_no_ads_bought.Run();
    if (product == StarterPack) account->event_starter_pack_bought.Run();
    if (product == EarlyBirdPack) account->event_early_bird_pack_bought.Run();
    if (product == ZizurezPack) account->event_zizurez_pack_bought.Run();
}

bool IsOrderGranted(const std::string& order) {
    return std::ranges::count(account->granted_orders, order) > 0;
}
void SetOrderGranted(const std::string& order) {
    auto& orders = account->granted_orders;
    orders.push_back(order);
    if (orders.size() > kMostOrders) orders.erase(orders.begin());
    SavePlayerGlobalVariables(false);
}

bool IsFirstPurchaseDone() {
    return account->is_first_purchase_done;
}
void SetFirstPurchaseDone() {
    account->is_first_purchase_done = true;
}

Invitation& RateUsInvitation() {
    return account->rate_us;
}
Invitation& FacebookInvitation() {
    return account->facebook;
}

void SetFacebookRewardGot() {
    account->is_facebook_reward_got = true;
}
bool IsFacebookRewardGot() {
    return account->is_facebook_reward_got;
}

bool IsTownRewardButtonAvailable() {
    return RefillGrid::IsDue(account->next_town_reward_button_available, town_reward_rest());
}

void OnTownRewardButtonUse() {
    account->next_town_reward_button_available = engine::Clock::UtcNow() + town_reward_rest();
}

bool IsNewGame() {
    return account->is_new_game;
}

void SetGameIsNotNew() {
    account->is_new_game = false;
    SavePlayerGlobalVariables(false);
}

void WriteAccount(BinaryUnit& unit) {
    std::int64_t reward_date = PackDate(account->next_town_reward_button_available);
    list_values(SaveWriter(unit.Stream()), *account, reward_date);
    SaveWriter(unit.Stream())(account->granted_orders);
}

bool ReadAccount(BinaryUnit& unit) {
    std::int64_t reward_date = PackDate(account->next_town_reward_button_available);
    const bool is_read = list_values(SaveReader(unit.Stream()), *account, reward_date);
    account->next_town_reward_button_available = UnpackDate(reward_date);
    if (is_read) SaveReader(unit.Stream())(account->granted_orders);  // older records end before
    return is_read;
}

}  // namespace PlayerProfile
