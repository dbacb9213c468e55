#pragma once

#include "characters/game_player.h"
#include "core/documents.h"
#include "core/player_folder.h"
#include "core/save/binary_data.h"
#include "game/save/player_profile.h"
#include "game/start/game_system.h"
#include "items/inventory/human_inventory.h"
#include "items/inventory/potion_slot_manager.h"
#include "levels/map/current_level.h"
#include "levels/map/levels_manager.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "save/global_statistics.h"
#include "services/purchases/iap.h"
#include "services/purchases/iap_store.h"
#include "town/quests/daily_challenge_manager.h"
#include "town/quests/quest_manager.h"

/// The game from its loaded data on, without scenes. Levels, quests and packs are those that the test adds.
struct SavedGame {
    SavedGame() { Start(); }

    /// A new run of the program in the same folder, up to the moment when the data are there.
    void Launch() {
        folder.Start();
        GlobalStatistics::Reset();
        GameLock::Reset();
        IAP::Reset();
        GameState::Reset();
        GameSystem::Reset();
        QuestManager::Reset();
        QuestManager::Load(ParseDocument("<QuestsInfo>" + quests + "</QuestsInfo>"));
        DailyChallengeManager::Reset();
        CurrentLevel::Reset();
        LevelsManager::Reset();
        LevelsManager::Load(ParseDocument("<Levels>" + levels + "</Levels>"));
        PlayerProfile::Reset();
        PlayerProfile::LoadGame();
        PotionSlotManager::Init();
    }
    void DataLoaded() { GameState::OnDataLoaded(); }
    void Start() {
        Launch();
        DataLoaded();
    }

    BinaryData File() const {
        BinaryData file;
        file.Load("Data/Save.data");
        return file;
    }

    std::string levels, quests;  // their elements, for the next start
    PlayerFolder folder;
};

inline HumanInventory& PlayersInventory() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

/// The block of a save file; the last of its type counts.
inline BinaryUnit& UnitOf(BinaryData& file, BinaryUnitType type) {
    int i = file.NumUnits() - 1;
    while (file.GetUnit(i).Type() != type) --i;
    return file.GetUnit(i);
}
