#include "windows/dungeon/gui_level_loot_window.h"

#include <algorithm>
#include <utility>

#include "characters/game_player.h"
#include "core/sound/sound_manager.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_lists.h"
#include "items/items_manager.h"
#include "levels/level.h"
#include "rules/game_flow.h"
#include "save/one_write.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "services/ads/game_ads.h"

using enum AnimationContainer::PlayMode;
using enum AnimationContainer::PlaySequence;
using Action = AnimationBase::AnimationAction;

namespace {

void play_collect_sound(ItemType type) {
    if (const ItemInfo* const info = ItemsManager::GetRandomInfo(type, ItemSubType::None, 0))
        SoundManager::PlaySound(SoundType::Collect, info->GetItemSoundMaterial());
}

/// Potions are his in any case.
bool can_be_lost(const CountedItemData& find) {
    return find.Item->ItemType() != ItemType::Potion;
}

}  // namespace

void GUILevelLootWindow::Gain::Describe(engine::Fields& fields) {
    fields("object", object);
    fields("showAnimation", showAnimation);
    fields("textAnimation", textAnimation);
}

void GUILevelLootWindow::Gain::Set(std::uint64_t amount) {
    GUIParts::SetActive(object, amount != 0);
    textAnimation.SetValues(0, amount);
}

void GUILevelLootWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("windowBackgroundTrigger", windowBackgroundTrigger);
    fields("elementsGroup", elementsGroup);
    fields("playerButton", playerButton);
    fields("infoButton", infoButton);
    fields("playerTab", playerTab);
    fields("infoTab", infoTab);
    fields("infoTitleText", infoTitleText);
    fields("findText", findText);
    fields("rewardButton", rewardButton);
    fields("nextButton", nextButton);
    fields("closeButton", closeButton);
    fields("skipButton", skipButton);
    fields("experience", experience);
    fields("gold", gold);
    fields("diamonds", diamonds);
    fields("slotsContainer", slotsContainer);
    fields("slotPrefab", slotPrefab);
    fields("slots", slots);
    fields("lootSound", lootSound);
    fields("deathTextLocalizationKey", deathTextLocalizationKey);
    fields("winTextLocalizationKey", winTextLocalizationKey);

    fields("playerShowDelay", playerShowDelay);
    fields("playerMoveDelay", playerMoveDelay);
    fields("slotShowDelay", slotShowDelay);
    fields("closeButtonShowDelay", closeButtonShowDelay);
    fields("playerShowAnimation", playerShowAnimation);
    fields("levelShowAnimation", levelShowAnimation);
    fields("expShowAnimation", expShowAnimation);
    fields("playerPositionAnimation", playerPositionAnimation);
    fields("findTextAnimation", findTextAnimation);
    fields("decorAnimation", decorAnimation);
    fields("playerButtonAnimation", playerButtonAnimation);
    fields("infoButtonAnimation", infoButtonAnimation);
    fields("rewardButtonAnimation", rewardButtonAnimation);
    fields("nextButtonAnimation", nextButtonAnimation);
    fields("closeButtonAnimation", closeButtonAnimation);
    fields("skipButtonShowAnimation", skipButtonShowAnimation);
}

void GUILevelLootWindow::Init() {
    GUIWindow::Init();
    on_click(playerButton, [this] { on_tab_click(TabType::Player); });
    on_click(infoButton, [this] { on_tab_click(TabType::Info); });
    on_click(rewardButton, [this] { on_reward_click(); });
    on_click(nextButton, [this] { go_home(); });
    on_click(closeButton, [this] { go_home(); });
    on_click(skipButton, [this] { skip(); });
    on_click(windowBackgroundTrigger, [this] { on_background_click(); });
    GameAds::EventOnRewardedAdsReady().Connect(connections, [this] {
        if (rewardButton) rewardButton->SetFakeDisabled(false);
    });
    connect_sounds();

    // The hero, then his bar, then all the rest.
    show_player_animation.AddAnimation(playerShowAnimation, Forward, Parallel, playerShowDelay);
    show_player_animation.AddAnimation(levelShowAnimation, Forward, InSeries);
    show_player_animation.AddAnimation(expShowAnimation, Forward, Parallel);
    show_player_animation.EventComplete().Connect(connections, [this] { experience.Play(); });
    experience.Init(connections);
    experience.EventComplete().Connect(connections, [this] { show_window_animation.Play(); });
    infoButtonAnimation.EventAction().Connect(connections, [this](Action action) {
        if (action == Action::Ended) free_controls();
    });
}

void GUILevelLootWindow::connect_sounds() {
    const auto on_start = [this](AnimationBase& animation, auto play) {
        animation.EventAction().Connect(connections, [play](Action action) {
            if (action == Action::Started) play();
        });
    };
    on_start(gold.showAnimation, [] { play_collect_sound(ItemType::Gold); });
    on_start(diamonds.showAnimation, [] { play_collect_sound(ItemType::Diamond); });
    if (!slots.empty() && slots.front()->ShowAnimation())
        on_start(*slots.front()->ShowAnimation(), [this] { SoundManager::PlaySound(lootSound); });
}

void GUILevelLootWindow::Show() {
    if (IsOpen()) return;  // a run ends once
    GUIWindow::Show();
    show_tab(TabType::Player);
    if (elementsGroup) elementsGroup->SetBlocksPointer(false);
    show_player_animation.Play();
    GUIParts::SetTextKey(findText, "loot_window_found");
    if (Level* const level = Level::Instance()) end_run(*level);
}

void GUILevelLootWindow::end_run(Level& level) {
    const bool is_lost = level.State() == Level::LevelState::Lose,
               is_won = level.State() == Level::LevelState::Win;
    GUIParts::SetTextKey(infoTitleText, is_won    ? winTextLocalizationKey
                                        : is_lost ? deathTextLocalizationKey
                                                  : "");
    GUIParts::SetShown(skipButton, false);
    can_show_skip_button = true;

    GamePlayer& hero = PlayerProfile::GamePlayer();
    hero.PlayerInventory().ClearLevelItems();  // they stay below in any case
    const HumanInventory& bags = hero.PlayerInventory();
    gold.Set(bags.NewGold());
    diamonds.Set(bags.NewDiamonds());
    const PlayerProfile::OneWrite whole_run;
    experience.SetStretches(RunGains::CreditExperience(level, hero.PlayerStats()));
    PlayerProfile::SavePlayerLevelVariables(false);  // nothing is owed to him any more
    const auto loot = RunGains::ListFinds(bags);
    show_finds(loot);
    build_window_animation(loot.size());

    // Last: once they are his, the finds are no longer new.
    is_undecided = is_lost && !PlayerProfile::NoAdsBought();
    offer_ways_home(is_undecided &&
                    (std::ranges::any_of(loot, can_be_lost) || bags.NewGold() > 0 || bags.NewDiamonds() > 0));
    if (is_undecided)
        PlayerProfile::SavePlayer(true);  // whoever closes the game here has still risen, and read his books
    else
        GameFlow::ApplyLevelProgress(true);
}

void GUILevelLootWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton, playerButton, infoButton);
}

void GUILevelLootWindow::onUpdate() {
    show_player_animation.Update();
    experience.Update();
    show_window_animation.Update();
    skipButtonShowAnimation.Update();
}

void GUILevelLootWindow::show_finds(const std::vector<CountedItemData>& loot) {
    GUIParts::FillContainer(slotsContainer, slotPrefab, slots, RunGains::SlotsFor(loot.size()),
                            [&](GUILootSlot& slot, std::size_t index) {
                                slot.SetItem(index < loot.size() ? loot[index] : CountedItemData{});
                            });
}

void GUILevelLootWindow::build_window_animation(std::size_t finds) {
    const auto add = [this](AnimationBase& animation, AnimationContainer::PlaySequence sequence,
                            float delay = 0) {
        show_window_animation.AddAnimation(animation, Forward, sequence, delay);
    };
    const auto add_gain = [&](Gain& gain, AnimationContainer::PlaySequence sequence) {
        if (!gain.object || !gain.object->IsSwitchedOn()) return;
        add(gain.showAnimation, sequence);
        add(gain.textAnimation, InSeries);
    };
    show_window_animation.Clear();
    add(playerPositionAnimation, InSeries, playerMoveDelay);
    add(findTextAnimation, InSeries);
    add(decorAnimation, InSeries);
    add_gain(gold, InSeries);
    add_gain(diamonds, Parallel);
    // Those below the first two lines come together, so that nobody waits for what he can't see.
    for (std::size_t i = 0; i < std::min(finds, slots.size()); ++i)
        if (AnimationBase* const animation = slots[i]->ShowAnimation())
            add(*animation, Parallel,
                slotShowDelay * static_cast<float>(std::min(i, RunGains::kSlotsAtScreen)));
    add(rewardButtonAnimation, InSeries);
    add(nextButtonAnimation, Parallel);
    add(playerButtonAnimation, Parallel);
    add(infoButtonAnimation, Parallel);
    add(closeButtonAnimation, InSeries, closeButtonShowDelay);
    show_window_animation.ToStartValues();
}

void GUILevelLootWindow::offer_ways_home(bool has_choice) {
    GUIParts::SetShown(nextButton, !has_choice);
    GUIParts::SetShown(closeButton, has_choice);
    GUIParts::SetShown(rewardButton, has_choice);
    if (rewardButton) rewardButton->SetFakeDisabled(!GameAds::IsRewardedAdReady());
}

void GUILevelLootWindow::show_tab(TabType tab) {
    current_tab = tab;
    if (playerButton) playerButton->SetActive(tab == TabType::Player);
    if (infoButton) infoButton->SetActive(tab == TabType::Info);
    GUIParts::SetActive(playerTab, tab == TabType::Player);
    GUIParts::SetActive(infoTab, tab == TabType::Info);
}

void GUILevelLootWindow::on_tab_click(TabType tab) {
    if (tab == current_tab) return;
    show_tab(tab);
    GameGUIBase::PlayWindowSound();
}

void GUILevelLootWindow::on_background_click() {
    if (std::exchange(can_show_skip_button, false)) {
        GUIParts::SetShown(skipButton, true);
        skipButtonShowAnimation.Play(0);
    }
    runActionEvent(WindowAction::BackgroundClicked);
}

void GUILevelLootWindow::skip() {
    show_player_animation.ToEndValues();
    experience.Skip();
    show_window_animation.ToEndValues();
    free_controls();
}

void GUILevelLootWindow::free_controls() {
    can_show_skip_button = false;
    GUIParts::SetShown(skipButton, false);
    if (elementsGroup) elementsGroup->SetBlocksPointer(true);
}

void GUILevelLootWindow::on_reward_click() {
    if (!is_undecided) return;
    if (!GameAds::IsRewardedAdReady()) return GameGUIBase::ShowMessage("ads.text.not_ready", false);
    GameAds::ShowRewardedAd(GameAds::RewardedAdPlacement::LootAfterDeath,
                            [window = engine::Ref(*this)](GameAds::RewardedAdsResult result) {
                                if (result != GameAds::RewardedAdsResult::RecieveReward || !window) return;
                                if (!std::exchange(window->is_undecided, false)) return;
                                GameFlow::ApplyLevelProgress(true);
                                GameFlow::LoadTown();
                            });
}

void GUILevelLootWindow::go_home() {
    if (std::exchange(is_undecided, false)) GameFlow::ClearLevelProgress(true);
    GameFlow::LoadTown();
}
