#pragma once

#include <optional>

#include "characters/game_player.h"
#include "events/event.h"
#include "rules/window_types.h"

/// The lesson about potions: he puts two of them into the quick slots of his inventory, drinks one with a tap
/// and the other after a long press. It begins when he opens the inventory.
class PotionTutorialPart {
public:
    /// Who teaches it. By itself it ends with a reward.
    enum class Mode { LevelTutorial, PotionTutorial };
    /// In the order in which they come.
    enum class Stage {
        OpenInventory,
        PotionButtonHelp,
        PotionButtonClick,
        InventoryRight,
        InventoryLeft,
        HPQuickPotionSlot,
        HPPotionSlotHelp,
        OtherPotionSlotHelp,
        SetBasilisk,
        BasiliskDone,
        InventoryClose,
        QuickPotion,
        OtherQuickPotion,
        DrinkPotion,
        Done,
    };

    void Start(Mode teacher);
    void Update();
    /// Broken off half-way, it locks the potions again.
    void ClearState();
    Stage CurrentStage() const { return stage; }

private:
    void init();
    /// With the bubble of that stage.
    void go_to_stage(Stage next);
    void show_bubble() const;
    void on_time_up();

    void on_inventory_open();
    void on_help_action(WindowAction action);
    void on_help_ok();
    void on_quick_slot_changed();
    void on_inventory_close_clicked();
    void on_player_action(PlayerActionEvent action);
    void on_first_drink();
    void on_additional_show();
    void on_quest_done();

    Mode mode = Mode::LevelTutorial;
    Stage stage = Stage::OpenInventory;
    std::optional<float> timer;  // seconds until the next stage
    GameEvent::EventConnections connections;
};
