#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/animations/anchored_position_animation.h"
#include "engine/interface/canvas.h"
#include "engine/templates/template.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "gui/widgets/slots/gui_loot_slots.h"
#include "windows/dungeon/gui_experience_bar.h"

class Level;

/// Ends a run: gives the hero his experience, shows what he has found, and leads home. A winner's finds are
/// saved as it opens. After a death the player keeps them for a film, or leaves them; the experience stays
/// either way.
class GUILevelLootWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    enum class TabType : std::int32_t { Player, Info };

    /// Gold or diamonds: the sign appears, then its number counts up.
    struct Gain {
        engine::Ref<engine::SceneObject> object;
        ScaleAnimation showAnimation;
        UlongNumbersAnimation textAnimation;
        void Set(std::uint64_t amount);
        void Describe(engine::Fields& fields);
    };

    void onUpdate() override;
    void connect_sounds();
    void end_run(Level& level);
    void show_finds(const std::vector<CountedItemData>& loot);
    void build_window_animation(std::size_t finds);
    /// Whoever has nothing to keep just goes.
    void offer_ways_home(bool has_choice);
    void show_tab(TabType tab);
    void on_tab_click(TabType tab);
    void on_background_click();
    void skip();
    void free_controls();
    void on_reward_click();
    /// What he hasn't decided to keep stays behind.
    void go_home();

    engine::Ref<engine::PointerTrigger> windowBackgroundTrigger;
    engine::Ref<engine::CanvasGroup> elementsGroup;
    engine::Ref<GUITripleStateButton> playerButton, infoButton;
    engine::Ref<engine::SceneObject> playerTab, infoTab, slotsContainer;
    engine::Ref<engine::Text> infoTitleText, findText;
    engine::Ref<GUIInteractableButton> rewardButton, nextButton, closeButton, skipButton;
    GUIExperienceBar experience;
    Gain gold, diamonds;
    engine::Asset<engine::Template> slotPrefab;
    std::vector<engine::Ref<GUILootSlot>> slots;  // more are made when they are needed
    std::string lootSound = "LootSound";
    std::string deathTextLocalizationKey = "you_died", winTextLocalizationKey = "you_won";

    float playerShowDelay = 0, playerMoveDelay = 0, slotShowDelay = 0, closeButtonShowDelay = 0;  // seconds
    AnchoredPositionAnimation playerPositionAnimation;
    FadeCanvasGroupAnimation playerShowAnimation, levelShowAnimation, expShowAnimation, findTextAnimation,
        decorAnimation, skipButtonShowAnimation;
    ScaleAnimation playerButtonAnimation, infoButtonAnimation, rewardButtonAnimation, nextButtonAnimation,
        closeButtonAnimation;

    AnimationContainer show_player_animation, show_window_animation;
    TabType current_tab = TabType::Player;
    bool can_show_skip_button = false;
    bool is_undecided = false;  // a fallen hero's finds are neither kept nor lost yet
};
