#pragma once

#include <cstdint>

#include "windows/lessons/town_tutorial.h"

/// The numbers are saved.
enum class TownSecondStage : std::uint16_t {
    GuardReward,
    TakeReward,
    GuardGoSell,
    SellTrash,
    GuardGuild,
    JoinGuild,
    GuildLevelUp,
    ShowSkills,
    HelpStatPoints,
    SkillsOverview,
    UseStatPoints,
    HelpSkills,
    GuildReady,
    ClickToGate,
    Count,
};

/// Back from his first dungeon the hero is paid, learns where to sell, joins the guild and spends his points.
class TownSecondTutorial : public TownTutorial<TownSecondStage> {
public:
    using Stage = TownSecondStage;

    TownSecondTutorial() : TownTutorial(TutorialType::TownSecond) {}

    void Done() override;

private:
    void init() override;
    void clearState() override;
    void update_stage() override;
    bool plays_in_a_window() const override;
    Stage saved_stage() const override;

    void listen();
    void show_overview();
    void ask_to_spend_points();
    void on_points_spent();
    void on_help_ok();
    void on_sell_list_shown();
    void on_building_action(BuildingType building, WindowAction action);
    void on_welcomed();

    bool is_quest_done = false;  // he has seen the list of what he can sell
    int skills_overview_index = 0;
};
