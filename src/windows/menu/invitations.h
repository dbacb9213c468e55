#pragma once

#include <string>

/// Invitations to rate the game and to follow its page. They come at certain levels of the player until he
/// has followed them or wants no more.
namespace PlayerProfile {

inline std::string store_page, social_page;  // their addresses; no invitation comes without its own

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

}  // namespace PlayerProfile
