#include "game/save/player_profile.h"

#include <algorithm>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "ai/ai_manager.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/files/game_log.h"
#include "core/save/binary_data.h"
#include "core/save/game_version.h"
#include "core/save/saved_values.h"
#include "game/save/migration/migration_manager.h"
#include "game/start/game_system.h"
#include "gui/front/game_gui_base.h"
#include "items/inventory/inventory_manager.h"
#include "items/inventory/potion_slot_manager.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "levels/map/levels_manager.h"
#include "levels/run/saved_run.h"
#include "levels/run/test_level.h"
#include "rules/balance/game_variables.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "save/global_statistics.h"
#include "save/one_write.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "save/save_file.h"
#include "services/ads/game_ads.h"
#include "services/cloud/game_services.h"
#include "services/purchases/iap.h"
#include "services/purchases/iap_store.h"
#include "services/purchases/purchase_handler.h"
#include "services/statistics/apps_flyer_manager.h"
#include "town/arena/arena_manager.h"
#include "town/feasts/magic_chest.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/masteries/mastery_manager.h"
#include "town/quests/daily_challenge_manager.h"
#include "town/quests/quest_manager.h"
#include "town/salary_manager.h"
#include "town/stores/stores_manager.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/menu/main_scene.h"

namespace PlayerProfile {
namespace {

using Type = BinaryUnitType;
using Blocks::Kept;

void set_default_stats();
void write_inventory(BinaryUnit& unit);
bool read_inventory(BinaryUnit& unit);
void dress_new_player();
void write_level_variables(BinaryUnit& unit);
bool read_level_variables(BinaryUnit& unit);
void write_disappear_items(BinaryUnit& unit);
bool read_disappear_items(BinaryUnit& unit);

/// In the order of the file. A new one also needs its place in `load_player`, one in `ClearGameSave` unless
/// it outlives a new game, and a new `BinaryData::Version` with its step in migration/.
constexpr Blocks::Owner kOwners[] = {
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
    {Type::MasteryManager, MasteryManager::SaveMasteryData, MasteryManager::LoadMasteryData},
    {Type::LevelsData, LevelsManager::SaveLevelsData, LevelsManager::LoadLevelsData,
     LevelsManager::CreateDefaultLevelsData},
    {Type::StoresManager, StoresManager::SaveData, StoresManager::LoadData, StoresManager::ClearStoresData},
    {Type::TownChest, [](BinaryUnit& unit) { GamePlayer().TownChest().SaveInventory(unit); },
     [](BinaryUnit& unit) { return GamePlayer().LoadTownChest(unit); }},
    {Type::TownBuildingsLocked, GameLock::Save, GameLock::Load},
    {Type::ActiveQuests, QuestManager::Save, QuestManager::Load},
    {Type::TutorialManager, TutorialManager::Save, TutorialManager::Load},
    {Type::PlayerLevelVariables, write_level_variables, read_level_variables},
    {Type::PlayerGlobalVariables, WriteAccount, ReadAccount},
    {Type::MagicChest, MagicChest::Save, MagicChest::Load},
    {Type::IAPStore, IAPStore::SaveData, IAPStore::LoadData},
    {Type::ShrineCards, ShrineCardsManager::Save, ShrineCardsManager::Load},
    {Type::ArenaManager, ArenaManager::SaveData, ArenaManager::LoadData, ArenaManager::SetInitValues},
    {Type::LevelsStatistics, LevelsStatistics::Save, LevelsStatistics::Load},
    {Type::GlobalStatistics, GlobalStatistics::Save, GlobalStatistics::Load},
    {Type::SalaryManager, SalaryManager::SaveData, SalaryManager::LoadData, SalaryManager::SetDefaultData},
    {Type::DailyChallenge, DailyChallengeManager::SaveData, DailyChallengeManager::LoadData,
     DailyChallengeManager::ClearData},
    {Type::HolidaysManager, SeasonsAndHolidaysManager::Save, SeasonsAndHolidaysManager::Load,
     SeasonsAndHolidaysManager::SetDefaultValues},
    {Type::DisappearItems, write_disappear_items, read_disappear_items},
    {Type::PotionSlots, PotionSlotManager::Save, PotionSlotManager::Load,
     PotionSlotManager::SetDefaultValues},
};

/// Whether the player knows that his game can't be saved.
enum class Refusal { None, Untold, Told };

struct State {
    Refusal refusal = Refusal::None;
    bool is_inited = false;             // the owners have had their blocks
    std::uint64_t owed_experience = 0;  // of a run in which he fell just before the program ended
    GameEvent::EventConnection data_load_connection, inventory_changed_connection,
        level_generation_complete_connection;
    GameEvent::EventConnections player_action_connections;
    // A level goes on for a while after its run, under the last window and while the scene fades.
    engine::Ref<Level> taken_home, left_behind;
};
std::unique_ptr<State> state;

Blocks::Run current_run() {
    using enum Blocks::Run;
    Level* const level = Level::Instance();
    if (dynamic_cast<TestLevel*>(level)) return LeftAlone;  // a scene for trying things out
    if (level == state->taken_home) return TakenHome;
    const bool is_won = level->State() == Level::LevelState::Win;
    if (GameSystem::IsIntroLevel()) return is_won ? TakenHome : NeverSaved;  // nobody plays its end again
    if (level == state->left_behind || level->State() == Level::LevelState::Loading) return LeftAlone;
    return is_won ? Won : Saved;
}

bool write_file(const BinaryData& blocks) {
    if (GlobalStatistics::IsInited()) Blocks::Save({Type::GlobalStatistics}, false);
    const bool is_written =
        GameServices::SaveGame(blocks, static_cast<double>(GlobalStatistics::GlobalPlayTimeSeconds()));
    if (is_written)
        state->refusal = Refusal::None;
    else if (state->refusal == Refusal::None)
        state->refusal = Refusal::Untold;
    return is_written;
}

/// A message pauses the game, and takes the place of what a lesson or another message says. The windows of
/// the town's buildings don't count: it opens above them.
bool can_read_a_message() {
    const GameGUIBase* const front = GameGUIBase::Instance();
    return front && !front->GameGUIBase::IsSomeWindowShown() && !GameState::IsLeavingScene() &&
           !AIManager::IsAnyAiAttackingPlayer();
}

/// What the hero does in the town and its shops counts for his quests.
void pass_on_player_actions() {
    const auto pass_on = [](auto& event, PlayerActionEvent action) {
        event.Connect(state->player_action_connections,
                      [action] { GamePlayer().RunPlayerActionEvent(action); });
    };
    pass_on(MagicChest::EventMagicChestOpened(), PlayerActionEvent::OpenMagicChest);
    pass_on(GameAds::EventPlayerWatchAds(), PlayerActionEvent::WatchAds);
    pass_on(IAPStore::EventCatInBagOpen(), PlayerActionEvent::OpenCatInBag);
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
                     (GameState::IsDungeon() ? "level inventory" : "inventory") + ",set to default");
}

bool level_variables(const auto& save) {
    return save(Kept().resurrection_attempts, Kept().is_player_dead);
}
void write_level_variables(BinaryUnit& unit) {
    level_variables(SaveWriter(unit.Stream()));
    // Until the loot window hands it over. Only a fallen hero's record is this long.
    if (Kept().is_player_dead && Level::Instance() && !GameSystem::IsIntroLevel())
        SaveWriter(unit.Stream())(Level::Instance()->Experience());
}
bool read_level_variables(BinaryUnit& unit) {
    if (!level_variables(SaveReader(unit.Stream()))) return false;
    SaveReader(unit.Stream())(state->owed_experience);
    return true;
}

void write_disappear_items(BinaryUnit& unit) {
    SaveWriter(unit.Stream())(Kept().can_disappear_items);
}
bool read_disappear_items(BinaryUnit& unit) {
    return SaveReader(unit.Stream())(Kept().can_disappear_items);
}

void on_inventory_changed(std::shared_ptr<ItemData> item, InventoryStatus status) {
    if (status != InventoryStatus::ItemAdded || !item || item->Info().DisappearChance() <= 0) return;
    if (!CheckItemCanDisappear(item->Info().Id())) Kept().can_disappear_items.push_back(item->Info().Id());
}

/// What the dungeon run leaves besides the things of the player.
void clear_run() {
    Kept().resurrection_attempts = 0;
    Kept().is_player_dead = false;
    Blocks::Clear(
        {Type::PlayerLevelInventory, Type::LevelSave, Type::ShrineCards, Type::PlayerLevelVariables});
    ShrineCardsManager::ClearEffects();
    GamePlayer().PlayerEffectsManager().RemoveLevelEffects();
}

void drop_run() {
    GamePlayer().ClearLevelProgress();
    clear_run();
    Blocks::Save({Type::PlayerItemsBag}, false);
}

/// Chooses the level of the saved run, so that the player can go on with it.
bool choose_saved_level() {
    DataStream& stream = Blocks::Unit(Type::LevelSave).Stream();
    stream.Seek(0);
    SavedRun run;
    if (!run.List(SaveReader(stream))) return false;
    GameSystem::SetCurrentLevel(run.level_id);
    return GameSystem::CurrentLevelData() != nullptr;
}

void load_inventory() {
    HumanInventory& inventory = GamePlayer().PlayerInventory();
    inventory.Clear();
    // Without a run to go on with, the block is a leftover: the town's purchases are not in it.
    if (GameState::IsDungeon() && HasSavedLevel()) {
        if (Blocks::Read(Type::PlayerLevelInventory)) return;
        inventory.Clear();
    }
    Blocks::Read(Type::PlayerInventory);
}

/// From the blocks to the owners. Some of them save at once, so all are read from what the file held.
void load_player() {
    const bool is_first = !state->is_inited;
    Blocks::Read(Type::PlayerStats);
    GamePlayer().PlayerEffectsManager().Init();
    load_inventory();
    Blocks::Read(Type::PlayerItemsBag);
    Kept().are_bags_lent = Level::IsArena();
    Blocks::Read(Type::PlayerCurrency);
    if (!state->inventory_changed_connection.IsValid())
        state->inventory_changed_connection =
            GamePlayer().PlayerInventory().EventInventoryChanged().Connect(on_inventory_changed);

    if (is_first) {
        for (const Type type :
             {Type::MasteryManager, Type::LevelsData, Type::GlobalStatistics, Type::StoresManager,
              Type::TownChest, Type::TownBuildingsLocked, Type::MagicChest, Type::IAPStore,
              Type::ArenaManager, Type::LevelsStatistics, Type::PotionSlots})
            Blocks::Read(type);
        if (HasSavedLevel() && !choose_saved_level()) Kept().is_player_dead = true;
    }
    Blocks::Read(Type::ActiveQuests);
    Blocks::Read(Type::TutorialManager);
    if (is_first)
        for (const Type type : {Type::SalaryManager, Type::DailyChallenge, Type::HolidaysManager})
            Blocks::Read(type);

    if (Kept().is_player_dead) {
        const OneWrite credited_once;
        GamePlayer().PlayerStats().AddExperience(std::exchange(state->owed_experience, 0));
        drop_run();
        SaveGame();
    }
    state->is_inited = true;
    GameState::SetSaveLoaded(true);
}

bool has_unknown_type(const BinaryUnit& unit) {
    for (int i = 0; i < unit.NumChildren(); ++i)
        if (has_unknown_type(unit.GetChild(i))) return true;
    return unit.Type() == Type::Unknown;
}

int count_units(const BinaryData& file, Type type) {
    int count = 0;
    for (int i = 0; i < file.NumUnits(); ++i) count += file.GetUnit(i).Type() == type;
    return count;
}

/// Older formats had fewer blocks; the first one of all can't be migrated.
bool is_understood(const BinaryData& file) {
    if (file.LoadVersion() < 2 || file.LoadVersion() > BinaryData::Version) return false;
    for (int i = 0; i < file.NumUnits(); ++i)
        if (has_unknown_type(file.GetUnit(i))) return false;
    if (file.LoadVersion() < BinaryData::Version) return true;
    const auto is_there_once = [&](const Blocks::Owner& owner) { return count_units(file, owner.type) == 1; };
    return file.NumUnits() == std::ssize(kOwners) && std::ranges::all_of(kOwners, is_there_once);
}

/// Of a file that has just been loaded from this stream. That alone says little: zeros load too.
bool is_whole(const BinaryData& file, const DataStream& stream) {
    return stream.Carret() == stream.Length() && is_understood(file);
}

bool read_whole(DataStream& stream, BinaryData& file) {
    return file.Load(stream) && is_whole(file, stream);
}

/// Empty when neither the save nor the one before it reads.
BinaryData read_file(DataStream* stream) {
    BinaryData file;
    if (stream && file.Load(*stream)) {
        if (!is_whole(file, *stream)) SaveFile::KeepNotUnderstood();
        return file;
    }
    if (stream)
        GameLog::Error("PlayerProfile::Load: can't load game from data");
    else
        GameLog::Message("PlayerProfile::Load: can't load game from services");
    SaveFile::FallBack(file);
    return file;
}

/// Whoever has a save must never be offered only a new game. The block stays empty until the intro is over.
void read_account(bool is_block_lost) {
    const bool is_written = Blocks::Unit(Type::PlayerGlobalVariables).Stream().Length() > 0;
    if (!Blocks::Read(Type::PlayerGlobalVariables) && (is_written || is_block_lost)) SetGameIsNotNew();
}

void on_save_read(GameServices::LoadResult, DataStream* stream) {
    BinaryData file = read_file(stream);
    const bool is_migrated = MigrationManager::Migrate(file);
    if (is_migrated) SaveFile::KeepNotUnderstood();  // a damaged version would cost what it misreads
    const bool is_account_lost = file.NumUnits() > 0 && count_units(file, Type::PlayerGlobalVariables) == 0;
    Blocks::Take(file);
    Blocks::Read(Type::PlayerLevelVariables);
    read_account(is_account_lost);
    Blocks::Read(Type::DisappearItems);
    {
        // Some owners save as they are read, and that would stamp the old run with this build.
        const OneWrite whole_start;
        load_player();
        // Another build may put its levels together in another way.
        if (is_migrated || file.LoadBuildVersionHash() != GameVersion::BuildVersionHash) {
            drop_run();
            SaveGame();
        }
    }

    IAP::SetOnProductPurchaseCallback(OnProductPurchase);
    IAP::Init(MainScene::IsActive);
    AppsFlyerManager::SendLoginEvent(GlobalStatistics::GlobalPlayTimeSeconds(),
                                     GlobalStatistics::PlayDaysCount());
}

void on_data_loaded() {
    state->data_load_connection.Disconnect();
    GameServices::LoadGame(on_save_read);
}

void on_level_generation_complete() {
    state->level_generation_complete_connection.Disconnect();
    BinaryUnit* const position = Blocks::Unit(Type::LevelSave).FindChildUnit(Type::PlayerPosition);
    if (auto* player = ::GamePlayer::Player(); player && position) player->LoadPosition(*position);
}

}  // namespace

void Reset() {
    state = std::make_unique<State>();
    SaveFile::Reset();
    GameServices::Reset({read_whole, MigrationManager::Migrate});
    Blocks::Reset({kOwners, current_run, write_file});
    ResetAccount();
    ResetGamePlayer();
    pass_on_player_actions();
}

void LoadGame() {
    if (GameState::IsDataLoaded()) return on_data_loaded();
    state->data_load_connection = GameState::EventDataLoaded().Connect(on_data_loaded);
}

void Update() {
    if (state->refusal != Refusal::Untold || !can_read_a_message()) return;
    state->refusal = Refusal::Told;
    GameGUIBase::ShowMessage("save.refused", true);
}

void LoadPlayer() {
    if (!state->is_inited) {
        GameLog::Error("PlayerProfile::LoadPlayer: the save game isn't read yet");
        return;
    }
    GameState::SetSaveLoaded(false);
    load_player();
}

void LoadCurrentLevel() {
    Level* const level = Level::Instance();
    if (!level) return;
    if (HasSavedLevel() && Blocks::Read(Type::LevelSave)) {
        Blocks::Read(Type::ShrineCards);
        if (level->IsGenerationComplete()) return on_level_generation_complete();
        state->level_generation_complete_connection =
            level->EventGenerationComplete().Connect(on_level_generation_complete);
        return;
    }
    level->GenerateNew();
    Kept().resurrection_attempts = GameVariables::Resurrection.LevelAttempts;
    Kept().is_player_dead = false;
    ShrineCardsManager::ClearEffects();
}

void ClearGameSave() {
    SaveFile::KeepBeforeNewGame();
    const OneWrite whole_new_game;  // some owners save as they are cleared
    Blocks::Clear({Type::PlayerStats});
    Kept().are_bags_lent = false;
    Kept().resurrection_attempts = 0;
    Kept().is_player_dead = false;
    GamePlayer().ClearState();
    Blocks::Clear(
        {Type::PlayerLevelInventory, Type::PlayerInventory, Type::PlayerItemsBag, Type::PlayerCurrency});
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
        {Type::DisappearItems, [] { Kept().can_disappear_items.clear(); }},
        {Type::PotionSlots},
    };
    for (const Owner& owner : owners) {
        Blocks::Clear({owner.type});
        if (owner.clear) owner.clear();
    }
    SaveStoresData(false);
    SaveGame();
    GameState::SetSaveLoaded(true);
}

void OnShrineActivated() {
    LevelsStatistics::AddShrineActivation();
    if (auto* level = Level::Instance()) level->OnShrineActivated();
    SaveGame();
}

void OnPlayerDie() {
    Kept().is_player_dead = true;
    SavePlayerLevelVariables(false);
    LevelsStatistics::OnPlayerDie();
    GlobalStatistics::OnPlayerDie();
    SaveStatistics(true);
}

void Resurrect() {
    Kept().is_player_dead = false;
    if (Kept().resurrection_attempts > 0) --Kept().resurrection_attempts;
    LevelsStatistics::OnRessurect();
    GamePlayer().Resurrect();
    if (auto* level = Level::Instance()) level->OnPlayerResurrect();
    SavePlayerLevelVariables(false);
    SaveGame();  // what he has paid is saved, and with it all that he has found
}

void ApplyLevelProgress(bool save_to_file) {
    state->taken_home = Level::Instance();
    GamePlayer().ApplyLevelProgress();
    clear_run();
    Blocks::Save({Type::PlayerInventory, Type::PlayerItemsBag, Type::PlayerStats, Type::PlayerCurrency,
                  Type::LevelsStatistics, Type::LevelsData, Type::DisappearItems},
                 save_to_file);
}

void ClearLevelProgress(bool save_to_file) {
    state->left_behind = Level::Instance();
    drop_run();
    if (GameState::IsDungeon()) Kept().are_bags_lent = true;  // the main menu doesn't read them again
    Blocks::Save({Type::LevelsStatistics, Type::PlayerStats, Type::PlayerCurrency}, save_to_file);
}

}  // namespace PlayerProfile
