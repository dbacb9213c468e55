/*
 * Declares the common base of the invitation windows and the two windows built on it. The base
 * handles closing, the toggle and the shared texts. A derived class decides where the go button
 * leads and where the toggle's state is kept.
 */
#pragma once

#include <string_view>
#include <vector>

#include "core/animations/animation_container.h"
#include "engine/interface/text.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"

/// Invites the player to a page outside the game. One that comes by itself can be told not to come again.
class GUIInvitationWindow : public GUIWindow {
public:
    using ShowMode = InvitationMode;

    void Init() override;
    using GUIWindow::Hide;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

protected:
    // Opens the window, so a derived Show calls it before touching its own parts.
    void show_invitation(std::string_view text_key, std::string_view lang, ShowMode mode);
    // Runs on a click of the go button. The override must also close the window, as the base does
    // not.
    virtual void go() = 0;
    // Called from Hide while the toggle is on view, with false as well as true.
    virtual void set_dont_show_again(bool dont_show) = 0;

private:
    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<GUIInteractableButton> goButton;
    engine::Ref<engine::Text> infoText, notShowingToogleText;
    engine::Ref<engine::Toggle> notShowingToogle;
};

/// To the game's community page, for a reward.
class GUIFacebookWindow : public GUIInvitationWindow {
public:
    using GUIWindow::Show;
    void Show(std::string_view lang, ShowMode mode);
    void Describe(engine::Fields& fields) override;

private:
    void go() override;
    void set_dont_show_again(bool dont_show) override;

    engine::Ref<engine::SceneObject> rewardObject;
    engine::Ref<engine::Text> rewardTitle, rewardCount, afterTutorialInfoText;
};

/// To rate the game.
class GUIRateUsWindow : public GUIInvitationWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show(std::string_view lang, ShowMode mode);
    void Describe(engine::Fields& fields) override;

private:
    void onUpdate() override { show_stars_animation.Update(); }
    void go() override;
    void set_dont_show_again(bool dont_show) override;

    float starsShowDelay = 0, betweenStarsDelay = 0;  // seconds
    std::vector<std::unique_ptr<AnimationBase>> starsShowAnimation;
    AnimationContainer show_stars_animation;
};
