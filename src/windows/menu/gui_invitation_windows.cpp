/*
 * Runs the windows that send the player to a page outside the game. Each derived Show first calls
 * show_invitation, which opens the window and fills the common parts, and then fills its own. The
 * go button and the toggle reach the derived class through go and set_dont_show_again, which hand
 * the choice to PlayerProfile.
 */
#include "windows/menu/gui_invitation_windows.h"

#include <string>

#include "gui/widgets/gui_parts.h"
#include "rules/balance/game_variables.h"
#include "save/player_account.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/menu/invitations.h"
#include "windows/menu/main_scene.h"

void GUIInvitationWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("closeButton", closeButton);
    fields("goButton", goButton);
    fields("infoText", infoText);
    fields("notShowingToogle", notShowingToogle);
    fields("notShowingToogleText", notShowingToogleText);
}

void GUIInvitationWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { Hide(); });
    on_click(goButton, [this] { go(); });
}

// The language is passed in because the settings window opens this one in a language that the
// player has picked but not yet applied.
void GUIInvitationWindow::show_invitation(std::string_view text_key, std::string_view lang, ShowMode mode) {
    Show();
    GUIParts::SetText(infoText, GUIParts::Translated(text_key, lang));
    GUIParts::SetActive(notShowingToogle, mode == ShowMode::PopUp);
    GUIParts::SetText(notShowingToogleText,
                      GUIParts::Translated("window.facebook.toggle.text.dont_show_again", lang));
    if (goButton) goButton->Show(lang);
}

void GUIInvitationWindow::Hide() {
    // The toggle is active only in a pop-up, so closing a window that the player opened himself
    // leaves the stored choice as it was.
    if (notShowingToogle && notShowingToogle->Object().IsSwitchedOn())
        set_dont_show_again(notShowingToogle->IsOn());
    MainScene::PlayWindowSound();
    GUIWindow::Hide();
}

void GUIInvitationWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton, goButton, notShowingToogle);
}

void GUIFacebookWindow::Describe(engine::Fields& fields) {
    GUIInvitationWindow::Describe(fields);
    fields("rewardObject", rewardObject);
    fields("rewardTitle", rewardTitle);
    fields("rewardCount", rewardCount);
    fields("afterTutorialInfoText", afterTutorialInfoText);
}

void GUIFacebookWindow::Show(std::string_view lang, ShowMode mode) {
    show_invitation("window.facebook.text.info", lang, mode);
    const bool has_reward = !PlayerProfile::IsFacebookRewardGot();
    // NeedFacebookReward tests the same tutorial state. Until it is done the visit pays nothing,
    // and the extra text is shown beside the reward.
    const bool must_wait = TutorialManager::GetTutorialState(TutorialType::Level) != TutorialState::Done;
    GUIParts::SetActive(rewardObject, has_reward);
    GUIParts::SetText(rewardTitle, GUIParts::Translated("window.facebook.reward", lang));
    GUIParts::SetText(rewardCount, "x" + std::to_string(GameVariables::Other.FacebookDiamondsReward));
    GUIParts::SetActive(afterTutorialInfoText, has_reward && must_wait);
    GUIParts::SetText(afterTutorialInfoText,
                      GUIParts::Translated("window.facebook.text.after_tutorial", lang));
}

void GUIFacebookWindow::go() {
    PlayerProfile::GoToFacebook();
    // The settings window listens for this action to put out its diamonds.
    Hide(WindowAction::OpenFacebook);
}

void GUIFacebookWindow::set_dont_show_again(bool dont_show) {
    PlayerProfile::SetFacebookDontShowAgain(dont_show);
}

void GUIRateUsWindow::Describe(engine::Fields& fields) {
    GUIInvitationWindow::Describe(fields);
    fields("starsShowDelay", starsShowDelay);
    fields("betweenStarsDelay", betweenStarsDelay);
    fields("starsShowAnimation", starsShowAnimation);
}

void GUIRateUsWindow::Init() {
    GUIInvitationWindow::Init();
    // Each star gets its own start time. With starsShowDelay 0.5 and betweenStarsDelay 0.2, the
    // stars start at 0.5, 0.7 and 0.9 seconds.
    float delay = starsShowDelay;
    for (const auto& star : starsShowAnimation) {
        if (star)
            show_stars_animation.AddAnimation(*star, AnimationContainer::PlayMode::Forward,
                                              AnimationContainer::PlaySequence::Parallel, delay);
        // Grows for an empty slot too, so the stars after it keep their times.
        delay += betweenStarsDelay;
    }
}

void GUIRateUsWindow::Show(std::string_view lang, ShowMode mode) {
    show_invitation("window.rateus.text.info", lang, mode);
    show_stars_animation.Play();
}

void GUIRateUsWindow::go() {
    PlayerProfile::RateApplication();
    // This is the Hide of the base, so in a pop-up the state of the toggle is stored as well.
    Hide();
}

void GUIRateUsWindow::set_dont_show_again(bool dont_show) {
    PlayerProfile::SetRateUsDontShowAgain(dont_show);
}
