#pragma once

#include <cstdint>
#include <string_view>

#include "windows/lessons/town_tutorial.h"

/// The numbers are saved.
enum class TownFirstStage : std::uint16_t {
    HelloDialog,
    HelpWindow,
    LookAroundTown,
    GuardBuyBoots,
    GuardGiveMoney,
    BuyBootsQuest,
    ShowInventoryButton,
    OpenInventory,
    InventoryOverview,
    DressBootsQuest,
    CloseInventory,
    GuardBuyPotion,
    BuyPotionQuest,
    GuardYouAreReady,
    GateHelpMessage,
    ClickToGate,
    Count,
};

/// The first visit. The guard sends the hero along the street, pays for boots and a potion, and lets him
/// through the gate only when he has both.
class TownFirstTutorial : public TownTutorial<TownFirstStage> {
public:
    using Stage = TownFirstStage;

    TownFirstTutorial() : TownTutorial(TutorialType::TownFirst) {}

    void Done() override;

private:
    void init() override;
    void clearState() override;
    void update_stage() override;
    bool plays_in_a_window() const override;
    Stage saved_stage() const override;

    void listen();
    void start_quest(std::string_view name, Stage when_done);
    void show_overview();
    void on_help_ok();
    void on_inventory_open();

    int inventory_overview_index = 0;  // also the help position
    GameEvent::EventConnections quest_connection;
};
