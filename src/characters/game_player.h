#pragma once

#include <cstdint>

#include "characters/effects/player_effects_manager.h"
#include "characters/stats/player_stats.h"
#include "events/event.h"
#include "items/inventory/chest_inventory.h"
#include "items/inventory/human_inventory.h"
#include "items/key_info.h"
#include "rules/head_message_mode.h"

class CharacterBase;
class Player;
class PotionInfo;

/// What the hero does that quests and lessons wait for.
enum class PlayerActionEvent : std::int32_t {
    ActivateShrine,
    ReadBook,
    DrinkPotion,
    OpenDungeonChest,
    WatchAds,
    OpenCatInBag,
    MeltItem,
    OpenMagicChest,
    StartArena,
    WinArena,
    LoseArena,
    StartTraining,
};

/// The hero as he goes on from scene to scene: what he has, what he has become, what acts on him. `Player` is
/// only his figure in a level. There is one: `PlayerProfile::GamePlayer()`.
class GamePlayer {
public:
    GamePlayer();

    /// His figure; null in the town and in the menus.
    static ::Player* Player();

    HumanInventory& PlayerInventory() { return player_inventory; }
    ::PlayerStats& PlayerStats() { return player_stats; }
    ::PlayerEffectsManager& PlayerEffectsManager() { return effects_manager; }
    ChestInventory& TownChest() { return town_chest; }
    ::OverweightStatus OverweightStatus() const { return effects_manager.GetOverweightStatus(); }

    /// Without a figure he is well.
    std::uint64_t HP() const;
    double HPPercent() const;  // 1 for all of it

    HeadMessageMode HeadMessagesMode() const { return head_messages_mode; }
    void SetHeadMessagesMode(HeadMessageMode mode);

    GameEvent::Event<PlayerActionEvent>& EventPlayerAction() { return event_player_action; }
    GameEvent::Event<KeyInfo::KeyType>& EventUseKey() { return event_use_key; }
    GameEvent::Event<CharacterBase*>& EventEnemyKill() { return event_enemy_kill; }
    void RunPlayerActionEvent(PlayerActionEvent action) { event_player_action.Run(action); }

    void OnShrineActivated();
    void OnBookRead(std::uint64_t experience);
    void OnPotionDrink(const PotionInfo& potion);
    void OnEnemyKill(CharacterBase& enemy);
    /// Uses one up. False when he has none; either way the player is told.
    bool UseKey(KeyInfo::KeyType type);

    // For the save game.
    void ClearState();  // as at the start of a new game
    void ApplyLevelProgress();
    void ClearLevelProgress();
    void HPRestore();
    void Resurrect();
    bool LoadTownChest(BinaryUnit& unit);

private:
    HumanInventory player_inventory;
    ::PlayerStats player_stats;
    ::PlayerEffectsManager effects_manager;
    ChestInventory town_chest;
    HeadMessageMode head_messages_mode = HeadMessageMode::Enabled;

    GameEvent::EventInvoker<PlayerActionEvent> event_player_action;
    GameEvent::EventInvoker<KeyInfo::KeyType> event_use_key;
    GameEvent::EventInvoker<CharacterBase*> event_enemy_kill;
};

namespace PlayerProfile {

::GamePlayer& GamePlayer();
/// A hero who has nothing, until the save game is read.
void ResetGamePlayer();

}  // namespace PlayerProfile
