#pragma once

#include <cstdint>
#include <string>

#include "core/save/binary_unit.h"
#include "events/event.h"
#include "rules/purchase_types.h"

/// What belongs to the player rather than to his game: what he has paid for, the invitations he has seen,
/// when he may watch for a reward again. A new game changes none of it.
namespace PlayerProfile {

// Paid goods. The setters only note it, without event and file.
bool NoAdsBought();
bool StarterPackBought();
bool EarlyBirdPackBought();
bool ZizurezPackBought();
void SetNoAdsBought(bool bought);
void SetStarterPackBought(bool bought);
void SetEarlyBirdPackBought(bool bought);
void SetZizurezPackBought(bool bought);
GameEvent::Event<>& EventNoAdsBought();
GameEvent::Event<>& EventStarterPackBought();
GameEvent::Event<>& EventEarlyBirdPackBought();
GameEvent::Event<>& EventZizurezPackBought();
/// False for all that can be bought again.
bool IsBought(IAP::IAPProduct product);
/// Runs the event of this product, if it has one.
void TellBought(IAP::IAPProduct product);
/// Whether the goods of this purchase were given. Only the latest are remembered.
bool IsOrderGranted(const std::string& order);
void SetOrderGranted(const std::string& order);
bool IsFirstPurchaseDone();
void SetFirstPurchaseDone();

/// How he has answered an invitation to rate the game or to follow its page.
struct Invitation {
    bool is_link_activated = false;
    bool is_dont_show_again = false;
    std::uint64_t last_pop_up_level = 0;
};
Invitation& RateUsInvitation();
Invitation& FacebookInvitation();
void SetFacebookRewardGot();
bool IsFacebookRewardGot();

/// The town's button for a film with a reward.
bool IsTownRewardButtonAvailable();
void OnTownRewardButtonUse();

/// No intro has been played to its end.
bool IsNewGame();
void SetGameIsNotNew();

// For the save game itself.
void ResetAccount();
void WriteAccount(BinaryUnit& unit);
bool ReadAccount(BinaryUnit& unit);

}  // namespace PlayerProfile
