/*
 * Takes the hero from the guard's reward by way of the sell list, the guild and the skills window
 * to the gate. update_stage() sets up each stage, and the handlers from listen() go on when a
 * window, a button or the number of stat points reports what he did. The quests are only started
 * here; their ends are not awaited, as the lesson watches the windows itself. The skills window is
 * held at first and released bit by bit, so the stages in between rely on their order. Stages that
 * can't be taken up in the middle are saved as an earlier or later one by saved_stage().
 */
#include "windows/lessons/town_second_tutorial.h"

#include <string_view>

#include "characters/game_player.h"
#include "gui/hud/attention_mark_base.h"
#include "save/game_lock.h"
#include "save/one_write.h"
#include "town/quests/quest_manager.h"
#include "town/salary_manager.h"
#include "windows/town/buildings/store_mode.h"
#include "windows/town/town_gui.h"

namespace {

using GuildMode = TownGUI::WarriorsWindowMode;

/// By help position, from the first of the overview on.
constexpr std::string_view kSkillsOverview[] = {"this_is_strength",     "this_is_dexterity",
                                                "this_is_constitution", "this_is_intelligence",
                                                "this_is_stat_points",  "this_is_parameters"};
// Added to an index of the table to get its help position, for showing the bubble as well as for
// taking its mark away: index 2 is this value plus 2.
constexpr int kSkillsOverviewPosition = static_cast<int>(TownGUI::HelpMessageMode::SkillsOverview);
// Index of "this_is_stat_points", which on_help_ok() leaves out when he has none. It must be
// changed along with the order of the table.
constexpr int kStatPointsBubble = 4;
constexpr std::string_view kSellQuest = "sell_trash";

bool has_stat_points() {
    return PlayerProfile::GamePlayer().PlayerStats().StatPoints() > 0;
}

void give_skills() {
    GameLock::SetLocked(GameLock::Feature::Skills, false);
    TownGUI::ShowSkillsButton();
}

/// While it is held he can only look at it. It doesn't even say why: the OK would count as the lesson's.
void set_skills_window_held(bool held) {
    TownGUI::SetSkillsTabsHidden(held);
    TownGUI::SetSkillsWindowCanImproveStats(!held);
    TownGUI::SetSkillsWindowInteractable(!held);
    TownGUI::SetSkillsWindowCloseForbidden(held, "");
}

}  // namespace

// Some of this has been opened by the stages already. It is repeated so that the end is the same
// whatever they did.
void TownSecondTutorial::Done() {
    const PlayerProfile::OneWrite whole_end;
    tear_down();
    give_skills();
    set_building_locked(BuildingType::Gate, false);
    set_building_locked(BuildingType::Watchtower, false);
    open_tab(BuildingType::Store, GameLock::StoreTabs::Specials);
    TownGUI::ShowIapStoreButton();
    GameLock::SetLocked(GameLock::Feature::StatsReset, false);
    SalaryManager::SetSalaryEnabled();
    TownTutorial::Done();
}

void TownSecondTutorial::init() {
    // May start as false after a load too, because saved_stage() turns a finished SellTrash into
    // GuardGuild.
    is_quest_done = false;
    // Locked whatever the stage; ClickToGate unlocks it again when it is entered.
    set_building_locked(BuildingType::Gate, true);
    GameLock::SetLocked(GameLock::Feature::Sell, false);
    listen();
}

void TownSecondTutorial::clearState() {
    TownGUI::HideHelpMessage();
    TownGUI::WarriorsWindowSetMode(GuildMode::Normal, "");
    // Released in any stage, or leaving the lesson half-way would keep the skills window held.
    set_skills_window_held(false);
}

void TownSecondTutorial::update_stage() {
    switch (stage) {
        case Stage::GuardReward:
            return guard_says("guard_reward");
        case Stage::TakeReward:
            return guard_pays();
        case Stage::GuardGoSell:
            return guard_says("guard_go_sell");
        case Stage::SellTrash:
            is_quest_done = false;
            return QuestManager::StartQuest(kSellQuest, true);
        case Stage::GuardGuild:
            return guard_says("guard_guild");
        case Stage::JoinGuild:
            TownGUI::WarriorsWindowSetMode(GuildMode::Task, "warriors_window_join_guild");
            return QuestManager::StartQuest("join_guild", true);
        case Stage::GuildLevelUp:
            return TownGUI::WarriorsWindowSetMode(GuildMode::Text, "warriors_window_increase_level");
        case Stage::ShowSkills:
            give_skills();
            // The window is held before he opens it and comes free in steps: it reacts after the
            // first OK, lets him improve stats in UseStatPoints, and shows its tabs and may be
            // closed in HelpSkills.
            set_skills_window_held(true);
            return TownGUI::ShowHelpMessage("help_skills_button", TownGUI::HelpMessageMode::Skills, false);
        case Stage::HelpStatPoints:
            return TownGUI::ShowHelpMessage("help_stat_points");
        case Stage::SkillsOverview:
            skills_overview_index = 0;
            return show_overview();
        case Stage::UseStatPoints:
            // He may have spent them before a load took him back to ShowSkills. With none left, no
            // change to 0 would come to lead on, so the stage is passed over.
            return has_stat_points() ? ask_to_spend_points() : on_points_spent();
        case Stage::HelpSkills:
            set_skills_window_held(false);
            return TownGUI::ShowHelpMessage("help_skills");
        case Stage::GuildReady:
            // The text is set first, so that the window opens with it; closing the window leads to
            // on_welcomed().
            TownGUI::WarriorsWindowSetMode(GuildMode::Text, "guild_ready");
            return TownGUI::ShowBuildingWindow(BuildingType::Watchtower);
        case Stage::ClickToGate:
            set_building_locked(BuildingType::Gate, false);
            // When the gate's window opens, only the gate's own mark is taken away; the two of the
            // levels stay.
            for (const std::string_view mark : {"gate", "level_library_1", "level_cave_1"})
                AttentionMarkBase::SetMarkActive(mark, true);
            return;
        case Stage::Count:
            return;
    }
}

// ShowSkills is not among them, as its button has to be clicked first. saved_stage() uses this
// range too, so a stage added here is also saved as ShowSkills.
bool TownSecondTutorial::plays_in_a_window() const {
    return stage >= Stage::HelpStatPoints && stage <= Stage::HelpSkills;
}

TownSecondStage TownSecondTutorial::saved_stage() const {
    // Once this stage is entered he has his gold, and it must not be paid again after a load.
    if (waits_in(Stage::TakeReward)) return Stage::GuardGoSell;
    if (stage == Stage::SellTrash && is_quest_done) return Stage::GuardGuild;
    if (stage == Stage::GuildLevelUp) return Stage::JoinGuild;
    // The window is gone after a load, so he has to open it again: stage 10, UseStatPoints, is
    // saved as 7.
    if (plays_in_a_window()) return Stage::ShowSkills;
    return stage == Stage::ClickToGate ? Stage::GuildReady : stage;
}

void TownSecondTutorial::listen() {
    WindowEvent& speech = TownGUI::EventTownerWindowAction();
    go_on_after(speech, Stage::GuardReward, Stage::TakeReward);
    go_on_after(speech, Stage::GuardGoSell, Stage::SellTrash);
    go_on_after(speech, Stage::GuardGuild, Stage::JoinGuild);
    go_on_after(TownGUI::EventRewardMessageWindowAction(), Stage::TakeReward, Stage::GuardGoSell);
    on_window(TownGUI::EventHelpMessageWindowAction(), WindowAction::YesClicked, [this] { on_help_ok(); });

    // Seeing the list is enough for the quest; he needn't sell anything.
    TownGUI::EventBlacksmithStoreShowAction().Connect(connections, [this](StoreMode mode) {
        if (stage == Stage::SellTrash && mode == StoreMode::Sell) on_sell_list_shown();
    });
    TownGUI::EventBuildingAction().Connect(connections, [this](BuildingType building, WindowAction action) {
        on_building_action(building, action);
    });

    WindowEvent& guild = TownGUI::EventGuildWindowAction();
    on_window(guild, WindowAction::YesClicked, [this] {
        // GuildLevelUp doesn't count as played in a window, so after a pause it would wait for a
        // free street. It is entered at once to change the text while the guild window is up.
        if (stage == Stage::JoinGuild) enter_stage(Stage::GuildLevelUp);
    });
    go_on_after(guild, Stage::GuildLevelUp, Stage::ShowSkills);
    on_window(guild, WindowAction::Closed, [this] {
        if (waits_in(Stage::GuildReady)) on_welcomed();
    });

    TownGUI::EventSkillsButtonClick().Connect(connections, [this] {
        TownGUI::HideHelpMessage();
        if (waits_in(Stage::ShowSkills)) go_to_stage(Stage::HelpStatPoints);
    });
    PlayerProfile::GamePlayer().PlayerStats().EventStatPointsChanged().Connect(
        connections, [this](std::uint64_t points) {
            // Two points spent one at a time report 1 and then 0, and only the 0 leads on.
            if (stage == Stage::UseStatPoints && points == 0) on_points_spent();
        });
    TownGUI::EventSkillsClosed().Connect(connections, [this] {
        if (stage == Stage::HelpSkills) go_to_stage(Stage::GuildReady);
    });
}

void TownSecondTutorial::show_overview() {
    TownGUI::ShowHelpMessage(kSkillsOverview[skills_overview_index],
                             kSkillsOverviewPosition + skills_overview_index, true);
}

void TownSecondTutorial::ask_to_spend_points() {
    TownGUI::SetSkillsWindowCanImproveStats(true);
    // Still forbidden, but now he is told why: in this stage an OK only hides the message and
    // can't be taken for a step of the lesson.
    TownGUI::SetSkillsWindowCloseForbidden(true, "skills_window_forbidden_message");
    TownGUI::ShowHelpMessage("help_use_stat_points");
}

// Comes from the event when the last point goes, or straight from update_stage() when there was
// none.
void TownSecondTutorial::on_points_spent() {
    TownGUI::HideHelpMessageAttentionMark(TownGUI::HelpMessageMode::Skills);
    enter_stage(Stage::HelpSkills);
}

void TownSecondTutorial::on_help_ok() {
    if (waits_in(Stage::HelpStatPoints)) {
        TownGUI::SetSkillsWindowInteractable(true);
        return enter_stage(Stage::SkillsOverview);
    }
    if (stage != Stage::SkillsOverview) return TownGUI::HideHelpMessage();

    // Before the index is raised, since the mark belongs to the bubble he has just confirmed.
    TownGUI::HideHelpMessageAttentionMark(kSkillsOverviewPosition + skills_overview_index);
    // Without points index 3 is followed by 5, so the bubble about them is left out. After 5 comes
    // 6, the size of the table, and the overview is over.
    if (++skills_overview_index == kStatPointsBubble && !has_stat_points()) ++skills_overview_index;
    if (skills_overview_index < std::ssize(kSkillsOverview)) return show_overview();
    TownGUI::HideHelpMessage();
    go_to_stage(Stage::UseStatPoints);
}

void TownSecondTutorial::on_sell_list_shown() {
    const PlayerProfile::OneWrite whole_task;
    // Set before anything is saved: saved_stage() reads it, and with false a load would start the
    // finished quest again.
    is_quest_done = true;
    QuestManager::DoneQuest(kSellQuest);
    save_progress();
}

void TownSecondTutorial::on_building_action(BuildingType building, WindowAction action) {
    // The guard speaks only after the blacksmith's window is closed, not as soon as the list is
    // seen.
    if (stage == Stage::SellTrash && is_quest_done && building == BuildingType::Blacksmith &&
        action == WindowAction::Closed)
        return go_to_stage(Stage::GuardGuild);
    if (stage != Stage::ClickToGate || building != BuildingType::Gate || action != WindowAction::Opened)
        return;
    AttentionMarkBase::SetMarkActive("gate", false);
    Done();
}

void TownSecondTutorial::on_welcomed() {
    // Otherwise the next visit to the guild would still show the welcome.
    TownGUI::WarriorsWindowSetMode(GuildMode::Normal, "");
    set_building_locked(BuildingType::Watchtower, false);
    go_to_stage(Stage::ClickToGate);
}
