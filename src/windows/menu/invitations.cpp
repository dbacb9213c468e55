/*
 * Decides when the two invitations pop up by themselves, and records what the player did with
 * them. Showing a pop-up notes the level, so the same level does not ask twice; a used link or a
 * set toggle stops further ones. The community page also pays diamonds once, after the link has
 * been used and the tutorial is done.
 */
#include "windows/menu/invitations.h"

#include "characters/game_player.h"
#include "core/texts/localization.h"
#include "engine/app/web_page.h"
#include "gui/front/game_gui_base.h"
#include "rules/balance/game_variables.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"
#include "town/tutorials/tutorial_manager.h"

namespace PlayerProfile {
namespace {

std::uint64_t player_level() {
    return GamePlayer().PlayerStats().Level();
}

/// At the first level and then every `period` levels, once at each.
bool need_pop_up(const Invitation& invitation, std::uint64_t first_level, std::uint64_t period) {
    const std::uint64_t level = player_level();
    // With first level 5 and period 3, levels 5, 8 and 11 are due. A period of 0 leaves only the
    // first level, and is tested before the remainder to avoid dividing by zero. The subtraction
    // is unsigned, so the level must be known to be higher.
    const bool is_due =
        level == first_level || (level > first_level && period != 0 && (level - first_level) % period == 0);
    return is_due && !invitation.is_link_activated && !invitation.is_dont_show_again &&
           invitation.last_pop_up_level < level;
}

}  // namespace

bool NeedShowRateUsPopUp() {
    const auto& values = GameVariables::Other;
    return !store_page.empty() &&
           need_pop_up(RateUsInvitation(), values.RateUsPopUpFirstLevel, values.RateUsPopUpPeriod);
}

void ShowRateUsPopUp() {
    RateUsInvitation().last_pop_up_level = player_level();
    GameGUIBase::ShowRateUsWindow(InvitationMode::PopUp);
    SavePlayerGlobalVariables(true);
}

void RateApplication() {
    engine::OpenWebPage(store_page);
    // From now on need_pop_up refuses this invitation.
    RateUsInvitation().is_link_activated = true;
    SavePlayerGlobalVariables(true);
}

void SetRateUsDontShowAgain(bool dont_show) {
    RateUsInvitation().is_dont_show_again = dont_show;
    SavePlayerGlobalVariables(true);
}

bool NeedShowFacebookPopUp() {
    const auto& values = GameVariables::Other;
    return !social_page.empty() &&
           need_pop_up(FacebookInvitation(), values.FacebookPopUpFirstLevel, values.FacebookPopUpPeriod);
}

void ShowFacebookPopUp() {
    FacebookInvitation().last_pop_up_level = player_level();  // saved when the window closes
    GameGUIBase::ShowFacebookWindow(InvitationMode::PopUp);
}

void GoToFacebook() {
    engine::OpenWebPage(social_page);
    FacebookInvitation().is_link_activated = true;
    // The link must be marked before this check, which reads the mark. Before the tutorial is done
    // only the mark is saved, and NeedFacebookReward turns true later.
    if (NeedFacebookReward())
        AddFacebookReward();
    else
        SavePlayerGlobalVariables(true);
}

void SetFacebookDontShowAgain(bool dont_show) {
    FacebookInvitation().is_dont_show_again = dont_show;
    SavePlayerGlobalVariables(true);
}

// Stays true from the moment both conditions are met until the reward is marked as got.
bool NeedFacebookReward() {
    return FacebookInvitation().is_link_activated && !IsFacebookRewardGot() &&
           TutorialManager::GetTutorialState(TutorialType::Level) == TutorialState::Done;
}

void AddFacebookReward() {
    // Keeps a second call from paying again. The link and the tutorial are not checked here, so a
    // caller asks NeedFacebookReward first.
    if (IsFacebookRewardGot()) return;
    const Reward reward{.Diamonds = static_cast<std::uint64_t>(GameVariables::Other.FacebookDiamondsReward)};
    GamePlayer().PlayerInventory().AddDiamonds(reward.Diamonds);
    SetFacebookRewardGot();
    GameGUIBase::ShowRewardMessage(Localization::Translated("you_got"), reward, RewardMessageMode::InfoOnly);
    Metrics::SendCurrencyEarnedEvent(reward, Metrics::CurrencyEarnSource::FacebookLink);
    SaveGoldAndDiamonds(false);
    SavePlayerGlobalVariables(true);
}

}  // namespace PlayerProfile
