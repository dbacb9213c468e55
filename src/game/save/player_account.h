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

// Invitations to rate the game and to follow its page. They come at certain levels of the player until he has
// followed them or wants no more.
inline std::string store_page, social_page;  // their addresses; while empty, nothing opens
bool NeedShowRateUsPopUp();
void ShowRateUsPopUp();
void RateApplication();
void SetRateUsDontShowAgain(bool dont_show);
bool NeedShowFacebookPopUp();
void ShowFacebookPopUp();
void GoToFacebook();
void SetFacebookDontShowAgain(bool dont_show);
/// Whether he has earned the reward for following, but not got it yet.
bool NeedFacebookReward();
void AddFacebookReward();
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
/// Gives the player what he has paid for. True when he did not get it or it could not be saved: then the
/// store must not take the purchase for done.
bool OnProductPurchase(const IAP::StoreProduct* product, IAP::PurchaseResult result, IAP::IAPProduct id,
                       const std::string& error);

}  // namespace PlayerProfile
