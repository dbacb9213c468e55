#include "game/save/player_profile.h"

#include <algorithm>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "characters/player.h"
#include "core/files/game_log.h"
#include "core/save/binary_data.h"
#include "core/save/game_version.h"
#include "game/balance/game_variables.h"
#include "game/game_player.h"
#include "game/save/game_lock.h"
#include "game/save/global_statistics.h"
#include "game/save/migration/migration_manager.h"
#include "game/save/player_account.h"
#include "game/start/game_system.h"
#include "items/inventory/inventory_manager.h"
#include "items/inventory/potion_slot_manager.h"
#include "levels/level.h"
#include "levels/levels_manager.h"
#include "levels/levels_statistics.h"
#include "levels/shrine_cards_manager.h"
#include "services/apps_flyer_manager.h"
#include "services/game_services.h"
#include "services/iap.h"
#include "services/iap_store.h"
#include "town/arena_manager.h"
#include "town/magic_chest.h"
#include "town/mastery_manager.h"
#include "town/quests/daily_challenge_manager.h"
#include "town/quests/quest_manager.h"
#include "town/salary_manager.h"
#include "town/seasons_and_holidays_manager.h"
#include "town/stores_manager.h"
#include "town/tutorials/tutorial_manager.h"

namespace PlayerProfile {
namespace {

using Type = BinaryUnitType;

/// One persistent part of the game and what its owner does with it. A part without an owner in this build
/// goes from file to file as it is, so that no save loses what another build has put there. Placeholder: many
/// owners have nothing to keep yet.
struct Block {
    Type type;
    void (*write)(BinaryUnit&) = nullptr;
    bool (*read)(BinaryUnit&) = nullptr;
    void (*set_default)() = nullptr;  // when it can't be read
};

void set_default_stats();
void write_inventory(BinaryUnit& unit);
bool read_inventory(BinaryUnit& unit);
void dress_new_player();
void write_level_variables(BinaryUnit& unit);
bool read_level_variables(BinaryUnit& unit);
void write_disappear_items(BinaryUnit& unit);
bool read_disappear_items(BinaryUnit& unit);

/// In the order of the file.
constexpr Block kBlocks[] = {
    {Type::LevelSave, [](BinaryUnit& unit) { Level::Instance()->Save(unit); },
     [](BinaryUnit& unit) { return Level::Instance()->Load(unit); }},
    {Type::PlayerLevelInventory, write_inventory, read_inventory},
    {Type::PlayerInventory, write_inventory, read_inventory, dress_new_player},
    {Type::PlayerItemsBag, [](BinaryUnit& unit) { GamePlayer().PlayerInventory().SaveItemsBag(unit); },
     [](BinaryUnit& unit) { return GamePlayer().PlayerInventory().LoadItemsBag(unit); }},
    {Type::PlayerStats, [](BinaryUnit& unit) { GamePlayer().PlayerStats().SaveStats(unit); },
     [](BinaryUnit& unit) { return GamePlayer().PlayerStats().LoadStats(unit); }, set_default_stats},
    {Type::PlayerCurrency, [](BinaryUnit& unit) { GamePlayer().PlayerInventory().SaveGoldAndDiamonds(unit); },
     [](BinaryUnit& unit) { return GamePlayer().PlayerInventory().LoadGoldAndDiamonds(unit); }},
    {Type::MasteryManager},
    {Type::LevelsData},
    {Type::StoresManager},
    {Type::TownChest, [](BinaryUnit& unit) { GamePlayer().TownChest().SaveInventory(unit); },
     [](BinaryUnit& unit) { return GamePlayer().LoadTownChest(unit); }},
    {Type::TownBuildingsLocked, GameLock::Save, GameLock::Load},
    {Type::ActiveQuests},
    {Type::TutorialManager},
    {Type::PlayerLevelVariables, write_level_variables, read_level_variables},
    {Type::PlayerGlobalVariables, WriteAccount, ReadAccount},
    {Type::MagicChest},
    {Type::IAPStore},
    {Type::ShrineCards},
    {Type::ArenaManager},
    {Type::LevelsStatistics},
    {Type::GlobalStatistics, GlobalStatistics::Save, GlobalStatistics::Load},
    {Type::SalaryManager},
    {Type::DailyChallenge, DailyChallengeManager::SaveData, DailyChallengeManager::LoadData,
     DailyChallengeManager::ClearData},
    {Type::HolidaysManager},
    {Type::DisappearItems, write_disappear_items, read_disappear_items},
    {Type::PotionSlots, PotionSlotManager::Save, PotionSlotManager::Load,
     PotionSlotManager::SetDefaultValues},
};

struct State {
    State() {
        for (const Block& block : kBlocks) blocks.CreateUnit(block.type);
    }

    BinaryData blocks;  // as the file holds them; their places in memory never change
    ::GamePlayer game_player;
    std::uint8_t resurrection_attempts = 0;
    bool is_player_dead = false;
    std::vector<std::uint16_t> can_disappear_items;

    bool is_read = false;    // the blocks hold the save game
    bool is_inited = false;  // the owners have had theirs
    bool is_loaded = false;  // the player is complete
    GameEvent::EventInvoker<> event_save_loaded;
    GameEvent::EventConnection data_load_connection, inventory_changed_connection,
        level_generation_complete_connection;
};
std::unique_ptr<State> state;

const Block* find_block(Type type) {
    const Block* const found = std::ranges::find(kBlocks, type, &Block::type);
    return found == std::end(kBlocks) ? nullptr : found;
}

BinaryUnit& unit_of(Type type) {
    return state->blocks.GetUnit(static_cast<int>(find_block(type) - kBlocks));
}

void clear(std::initializer_list<Type> types) {
    for (const Type type : types) unit_of(type).Clear();
}

/// Takes over what the owner has now.
void write(Type type) {
    const Block& block = *find_block(type);
    if (!block.write) return;
    BinaryUnit& unit = unit_of(type);
    unit.Clear();
    block.write(unit);
}

/// False when the owner could do nothing with it and has its default state.
bool read(Type type) {
    const Block& block = *find_block(type);
    if (!block.read) return true;
    BinaryUnit& unit = unit_of(type);
    unit.Stream().Seek(0);
    if (block.read(unit)) return true;
    if (block.set_default) block.set_default();
    return false;
}

bool save_file() {
    if (!state->is_read) {
        GameLog::Error("PlayerProfile::save_file: the save game isn't read yet");
        return false;
    }
    if (GlobalStatistics::IsInited()) write(Type::GlobalStatistics);
    return GameServices::SaveGame(state->blocks,
                                  static_cast<double>(GlobalStatistics::GlobalPlayTimeSeconds()));
}

bool save(std::initializer_list<Type> types, bool save_to_file) {
    for (const Type type : types) write(type);
    return !save_to_file || save_file();
}

void set_default_stats() {
    GamePlayer().PlayerStats().SetStartValues();
    GameLog::Warning("PlayerProfile::LoadPlayer: unable to load player stats,set to default");
}

void write_inventory(BinaryUnit& unit) {
    GamePlayer().PlayerInventory().SaveInventory(unit);
}

bool read_inventory(BinaryUnit& unit) {
    return GamePlayer().PlayerInventory().LoadInventory(unit);
}

void add_default_dress() {
    InventoryManager::AddToInventory(GamePlayer().PlayerInventory(), "player_default_dress", {1, 1});
}

void dress_new_player() {
    GamePlayer().PlayerInventory().Clear();  // of what was read before it broke off
    add_default_dress();
    GameLog::Warning(std::string("PlayerProfile::LoadPlayer: unable to load player ") +
                     (Level::IsDungeon() ? "level inventory" : "inventory") + ",set to default");
}

void write_level_variables(BinaryUnit& unit) {
    unit.Stream().WriteByte(state->resurrection_attempts);
    unit.Stream().WriteBool(state->is_player_dead);
}

bool read_level_variables(BinaryUnit& unit) {
    return unit.Stream().ReadByte(state->resurrection_attempts) &&
           unit.Stream().ReadBool(state->is_player_dead);
}

void write_disappear_items(BinaryUnit& unit) {
    unit.Stream().WriteInt32(static_cast<std::int32_t>(state->can_disappear_items.size()));
    for (const std::uint16_t id : state->can_disappear_items) unit.Stream().WriteInt16(id);
}

bool read_disappear_items(BinaryUnit& unit) {
    state->can_disappear_items.clear();
    std::int32_t count;
    if (!unit.Stream().ReadInt32(count)) return false;
    for (int i = 0; i < count; ++i) {
        std::uint16_t id;
        if (!unit.Stream().ReadInt16(id)) return false;
        state->can_disappear_items.push_back(id);
    }
    return true;
}

void on_inventory_changed(std::shared_ptr<ItemData> item, InventoryStatus status) {
    if (status != InventoryStatus::ItemAdded || !item || item->Info().DisappearChance() <= 0) return;
    if (!CheckItemCanDisappear(item->Info().Id())) state->can_disappear_items.push_back(item->Info().Id());
}

/// What the dungeon run leaves besides the things of the player.
void clear_run() {
    state->resurrection_attempts = 0;
    state->is_player_dead = false;
    clear({Type::PlayerLevelInventory, Type::LevelSave, Type::ShrineCards, Type::PlayerLevelVariables});
    ShrineCardsManager::ClearEffects();
    GamePlayer().PlayerEffectsManager().RemoveLevelEffects();
}

void drop_run() {
    GamePlayer().ClearLevelProgress();
    clear_run();
    write(Type::PlayerItemsBag);
}

/// Chooses the level of the saved run, so that the player can go on with it.
bool choose_saved_level() {
    DataStream& stream = unit_of(Type::LevelSave).Stream();
    stream.Seek(0);
    std::uint8_t level_state;
    std::int32_t seed;
    std::uint16_t level_id;
    if (!stream.ReadByte(level_state) || !stream.ReadInt32(seed) || !stream.ReadInt16(level_id)) return false;
    GameSystem::SetCurrentLevel(level_id);
    return GameSystem::CurrentLevelData() != nullptr;
}

void load_inventory() {
    HumanInventory& inventory = GamePlayer().PlayerInventory();
    inventory.Clear();
    // Without a run to go on with, the block is a leftover: the town's purchases are not in it.
    if (Level::IsDungeon() && HasSavedLevel()) {
        if (read(Type::PlayerLevelInventory)) return;
        inventory.Clear();
    }
    read(Type::PlayerInventory);
}

/// From the blocks to the owners. Some of them save at once, so all are read from what the file held.
void load_player() {
    const bool is_first = !state->is_inited;
    read(Type::PlayerStats);
    GamePlayer().PlayerEffectsManager().Init();
    load_inventory();
    read(Type::PlayerItemsBag);
    read(Type::PlayerCurrency);
    if (!state->inventory_changed_connection.IsValid())
        state->inventory_changed_connection =
            GamePlayer().PlayerInventory().EventInventoryChanged().Connect(on_inventory_changed);

    if (is_first) {
        for (const Type type :
             {Type::MasteryManager, Type::LevelsData, Type::GlobalStatistics, Type::StoresManager,
              Type::TownChest, Type::TownBuildingsLocked, Type::MagicChest, Type::IAPStore,
              Type::ArenaManager, Type::LevelsStatistics, Type::PotionSlots})
            read(type);
        if (HasSavedLevel() && LevelsManager::NumLevels() > 0 && !choose_saved_level())
            state->is_player_dead = true;
    }
    read(Type::ActiveQuests);
    read(Type::TutorialManager);
    if (is_first)
        for (const Type type : {Type::SalaryManager, Type::DailyChallenge, Type::HolidaysManager}) read(type);

    if (state->is_player_dead) {
        drop_run();
        SaveGame();
    }
    state->is_inited = state->is_loaded = true;
    state->event_save_loaded.Run();
}

/// The last unit of a type counts.
void take_units(BinaryData& file) {
    for (int i = 0; i < file.NumUnits(); ++i) {
        BinaryUnit& unit = file.GetUnit(i);
        if (find_block(unit.Type())) unit_of(unit.Type()) = std::move(unit);
    }
    state->is_read = true;
}

void on_save_read(GameServices::LoadResult result, DataStream* stream) {
    BinaryData file;
    if (result == GameServices::LoadResult::Fail) {
        GameLog::Error("PlayerProfile::Load: can't load game from services");
        GameServices::KeepBrokenSave();
    } else if (!file.Load(*stream)) {
        GameLog::Error("PlayerProfile::Load: can't load game from data");
        GameServices::KeepBrokenSave();
        file.Clear();
    }
    const bool is_migrated = MigrationManager::Migrate(file);
    take_units(file);
    for (const Type type : {Type::PlayerLevelVariables, Type::PlayerGlobalVariables, Type::DisappearItems})
        read(type);
    load_player();
    // Another build may put its levels together in another way.
    if (is_migrated || file.LoadBuildVersionHash() != GameVersion::BuildVersionHash) {
        drop_run();
        SaveGame();
    }

    IAP::SetOnProductPurchaseCallback(OnProductPurchase);
    IAP::Init();
    AppsFlyerManager::SendLoginEvent(GlobalStatistics::GlobalPlayTimeSeconds(),
                                     GlobalStatistics::PlayDaysCount());
}

void on_data_loaded() {
    state->data_load_connection.Disconnect();
    GameServices::LoadGame(on_save_read);
}

void on_level_generation_complete() {
    state->level_generation_complete_connection.Disconnect();
    BinaryUnit* const position = unit_of(Type::LevelSave).FindChildUnit(Type::PlayerPosition);
    if (auto* player = ::GamePlayer::Player(); player && position) player->LoadPosition(*position);
}

}  // namespace

void Reset() {
    state = std::make_unique<State>();
    ResetAccount();
}

void LoadGame() {
    if (GameSystem::IsDataLoaded()) return on_data_loaded();
    state->data_load_connection = GameSystem::EventDataLoaded().Connect(on_data_loaded);
}

bool IsLoaded() {
    return state->is_loaded;
}
GameEvent::Event<>& EventSaveLoaded() {
    return state->event_save_loaded;
}
::GamePlayer& GamePlayer() {
    return state->game_player;
}

void LoadPlayer() {
    if (!state->is_inited) {
        GameLog::Error("PlayerProfile::LoadPlayer: the save game isn't read yet");
        return;
    }
    state->is_loaded = false;
    load_player();
}

void LoadCurrentLevel() {
    Level* const level = Level::Instance();
    if (!level) return;
    if (HasSavedLevel() && read(Type::LevelSave)) {
        read(Type::ShrineCards);
        if (level->IsGenerationComplete()) return on_level_generation_complete();
        state->level_generation_complete_connection =
            level->EventGenerationComplete().Connect(on_level_generation_complete);
        return;
    }
    level->GenerateNew();
    state->resurrection_attempts = GameVariables::Resurrection.LevelAttempts;
    state->is_player_dead = false;
    ShrineCardsManager::ClearEffects();
}

void ClearGameSave() {
    clear({Type::PlayerStats});
    state->resurrection_attempts = 0;
    state->is_player_dead = false;
    GamePlayer().ClearState();
    clear({Type::PlayerLevelInventory, Type::PlayerInventory, Type::PlayerItemsBag, Type::PlayerCurrency});
    add_default_dress();

    struct Owner {
        Type type;
        void (*clear)() = nullptr;
    };
    constexpr Owner owners[] = {
        {Type::MasteryManager, MasteryManager::ClearMasteryData},
        {Type::LevelsData, LevelsManager::ClearLevelsData},
        {Type::StoresManager, StoresManager::ClearStoresData},
        {Type::TownChest},
        {Type::TownBuildingsLocked},
        {Type::LevelSave},
        {Type::PlayerLevelVariables},
        {Type::ShrineCards, ShrineCardsManager::ClearEffects},
        {Type::ActiveQuests, QuestManager::ClearQuests},
        {Type::TutorialManager, TutorialManager::ClearState},
        {Type::MagicChest, MagicChest::ClearData},
        {Type::IAPStore, IAPStore::ClearData},
        {Type::ArenaManager, ArenaManager::SetInitValues},
        {Type::SalaryManager, SalaryManager::SetDefaultData},
        {Type::DailyChallenge, DailyChallengeManager::ClearData},
        {Type::HolidaysManager, SeasonsAndHolidaysManager::SetDefaultValues},
        {Type::DisappearItems, [] { state->can_disappear_items.clear(); }},
        {Type::PotionSlots},
    };
    for (const Owner& owner : owners) {
        clear({owner.type});
        if (owner.clear) owner.clear();
    }
    SaveStoresData(false);
    SaveGame();
    state->is_loaded = true;
    state->event_save_loaded.Run();
}

bool HasSavedGame() {
    return unit_of(Type::PlayerInventory).Stream().Length() > 0;
}

bool HasSavedLevel() {
    const BinaryUnit& run = unit_of(Type::LevelSave);
    return !state->is_player_dead && (run.Stream().Length() > 0 || run.NumChildren() > 0);
}

bool SaveGame() {
    SavePlayer(false);
    SaveCurrentLevel(false);
    return save({Type::TownBuildingsLocked, Type::ActiveQuests, Type::MagicChest, Type::TutorialManager,
                 Type::SalaryManager},
                true);
}

bool SavePlayer(bool save_to_file) {
    write(Level::IsDungeon() ? Type::PlayerLevelInventory : Type::PlayerInventory);
    return save({Type::PlayerItemsBag, Type::TownChest, Type::PlayerStats, Type::PlayerCurrency,
                 Type::MasteryManager, Type::LevelsData},
                save_to_file);
}
bool SavePlayerStats(bool save_to_file) {
    return save({Type::PlayerStats}, save_to_file);
}
bool SaveGoldAndDiamonds(bool save_to_file) {
    return save({Type::PlayerCurrency}, save_to_file);
}
bool SaveBuy(bool save_to_file) {
    // The town's inventory must stay as it was before the run, for a player who leaves the run behind.
    if (!Level::IsDungeon()) write(Type::PlayerInventory);
    return save({Type::PlayerItemsBag, Type::PlayerCurrency}, save_to_file);
}
bool SaveStoreBuy(bool save_to_file) {
    SaveBuy(false);
    return save({Type::StoresManager}, save_to_file);
}
bool SaveInventoryAndChest(bool save_to_file) {
    return save({Type::PlayerInventory, Type::PlayerItemsBag, Type::TownChest}, save_to_file);
}
bool SavePotionSlots(bool save_to_file) {
    return save({Type::PotionSlots}, save_to_file);
}
bool SaveMastery(bool save_to_file) {
    return save({Type::MasteryManager}, save_to_file);
}
bool SaveLevelsData(bool save_to_file) {
    return save({Type::LevelsData}, save_to_file);
}
bool SaveStoresData(bool save_to_file) {
    return save({Type::StoresManager}, save_to_file);
}
bool SaveTownBuildingsLocked(bool save_to_file) {
    return save({Type::TownBuildingsLocked}, save_to_file);
}
bool SaveQuests(bool save_to_file) {
    return save({Type::ActiveQuests}, save_to_file);
}
bool SaveTutorials(bool save_to_file) {
    return save({Type::TutorialManager}, save_to_file);
}
bool SaveSalaryManager(bool save_to_file) {
    return save({Type::SalaryManager}, save_to_file);
}
bool SaveDailyChallenge(bool save_to_file) {
    return save({Type::DailyChallenge}, save_to_file);
}
bool SaveHolidays(bool save_to_file) {
    return save({Type::HolidaysManager}, save_to_file);
}
bool SaveMagicChest(bool save_to_file) {
    return save({Type::MagicChest}, save_to_file);
}
bool SaveIAPStore(bool save_to_file) {
    return save({Type::IAPStore}, save_to_file);
}
bool SaveArenaManager(bool save_to_file) {
    return save({Type::ArenaManager}, save_to_file);
}
bool SaveShrineCards(bool save_to_file) {
    return save({Type::ShrineCards}, save_to_file);
}
bool SaveStatistics(bool save_to_file) {
    return SaveLevelsStatistics(save_to_file);
}
bool SaveLevelsStatistics(bool save_to_file) {
    return save({Type::LevelsStatistics}, save_to_file);
}
bool SavePlayerLevelVariables(bool save_to_file) {
    return save({Type::PlayerLevelVariables}, save_to_file);
}
bool SavePlayerGlobalVariables(bool save_to_file) {
    return save({Type::PlayerGlobalVariables}, save_to_file);
}
bool SaveDisappearItems(bool save_to_file) {
    return save({Type::DisappearItems}, save_to_file);
}

bool SaveCurrentLevel(bool save_to_file) {
    if (!Level::IsDungeon()) return false;
    if (GameSystem::IsIntroLevel()) {
        clear({Type::LevelSave});
        return true;
    }
    return save({Type::LevelSave, Type::ShrineCards, Type::PlayerLevelVariables, Type::LevelsStatistics},
                save_to_file);
}

void OnShrineActivated() {
    LevelsStatistics::AddShrineActivation();
    if (auto* level = Level::Instance()) level->OnShrineActivated();
    SaveGame();
}

void OnPlayerDie() {
    state->is_player_dead = true;
    SavePlayerLevelVariables(false);
    LevelsStatistics::OnPlayerDie();
    GlobalStatistics::OnPlayerDie();
    SaveStatistics(true);
}

void Resurrect() {
    state->is_player_dead = false;
    if (state->resurrection_attempts > 0) --state->resurrection_attempts;
    LevelsStatistics::OnRessurect();
    GamePlayer().Resurrect();
    if (auto* level = Level::Instance()) level->OnPlayerResurrect();
    SavePlayerLevelVariables(true);
}

std::uint8_t ResurrectionAttempts() {
    return state->resurrection_attempts;
}
bool IsPlayerDead() {
    return state->is_player_dead;
}

void ApplyLevelProgress(bool save_to_file) {
    GamePlayer().ApplyLevelProgress();
    clear_run();
    save({Type::PlayerInventory, Type::PlayerItemsBag, Type::PlayerStats, Type::PlayerCurrency,
          Type::LevelsStatistics, Type::LevelsData, Type::DisappearItems},
         save_to_file);
}

void ClearLevelProgress(bool save_to_file) {
    drop_run();
    save({Type::LevelsStatistics, Type::PlayerStats, Type::PlayerCurrency}, save_to_file);
}

bool CheckItemCanDisappear(std::uint16_t item_id) {
    return std::ranges::find(state->can_disappear_items, item_id) != state->can_disappear_items.end();
}

}  // namespace PlayerProfile
