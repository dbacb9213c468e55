#include "save/save_blocks.h"

#include <algorithm>
#include <utility>

#include "core/files/game_log.h"
#include "rules/game_state.h"
#include "save/one_write.h"
#include "save/save_file.h"

namespace PlayerProfile {
namespace {

using Type = BinaryUnitType;
using Blocks::Run;
using Blocks::Save;

struct State {
    Blocks::Setup setup;
    BinaryData blocks;  // as the file holds them; their places in memory never change
    Blocks::Variables kept;
    bool is_read = false;  // the blocks hold the save game
    bool leaves_file_alone = false;
    int open_deeds = 0;  // `OneWrite`s that go on
    bool is_write_due = false;
};
State state;

const Blocks::Owner* find_owner(Type type) {
    const auto found = std::ranges::find(state.setup.owners, type, &Blocks::Owner::type);
    return found == state.setup.owners.end() ? nullptr : &*found;
}

void write(Type type) {
    const bool is_bag = type == Type::PlayerInventory || type == Type::PlayerItemsBag;
    if (is_bag && AreBagsLent()) return;
    BinaryUnit& unit = Blocks::Unit(type);
    unit.Clear();
    find_owner(type)->write(unit);
}

Run current_run() {
    return GameState::IsDungeon() ? state.setup.current_run() : Run::TakenHome;
}

bool save_file() {
    if (state.leaves_file_alone) return true;
    state.is_write_due = state.open_deeds > 0;
    if (state.is_write_due) return true;
    if (state.is_read) return state.setup.write_file(state.blocks);
    GameLog::Error("PlayerProfile::save_file: the save game isn't read yet");
    return false;
}

}  // namespace

OneWrite::OneWrite() {
    ++state.open_deeds;
}

OneWrite::~OneWrite() {
    End();
}

bool OneWrite::End() {
    if (std::exchange(has_ended, true)) return true;
    return --state.open_deeds > 0 || !state.is_write_due || save_file();
}

bool HasSavedGame() {
    return Blocks::Unit(Type::PlayerInventory).Stream().Length() > 0;
}

bool HasSavedLevel() {
    const BinaryUnit& run = Blocks::Unit(Type::LevelSave);
    return !Blocks::Kept().is_player_dead && (run.Stream().Length() > 0 || run.NumChildren() > 0);
}

void KeepFileUntouched() {
    state.leaves_file_alone = true;
}

bool IsFileUntouched() {
    return state.leaves_file_alone;
}

bool SaveGame() {
    SavePlayer(false);
    return Save({Type::TownBuildingsLocked, Type::ActiveQuests, Type::MagicChest, Type::TutorialManager,
                 Type::SalaryManager},
                true);
}

bool SavePlayer(bool save_to_file) {
    const Run run = current_run();
    if (run == Run::Won) return Save({}, save_to_file);
    SaveCurrentLevel(false);
    write(run == Run::TakenHome ? Type::PlayerInventory : Type::PlayerLevelInventory);
    return Save({Type::PlayerItemsBag, Type::TownChest, Type::PlayerStats, Type::PlayerCurrency,
                 Type::MasteryManager, Type::LevelsData},
                save_to_file);
}
bool SavePlayerStats(bool save_to_file) {
    return Save({Type::PlayerStats}, save_to_file);
}
bool SaveGoldAndDiamonds(bool save_to_file) {
    if (current_run() == Run::Saved) return SavePlayer(save_to_file);
    return Save({Type::PlayerCurrency}, save_to_file);
}
bool SaveBuy(bool save_to_file) {
    if (current_run() != Run::TakenHome) return SavePlayer(save_to_file);
    return Save({Type::PlayerInventory, Type::PlayerItemsBag, Type::PlayerCurrency, Type::TownChest},
                save_to_file);
}
bool SaveStoreBuy(bool save_to_file) {
    SaveBuy(false);
    return Save({Type::StoresManager}, save_to_file);
}
bool SaveInventoryAndChest(bool save_to_file) {
    return Save({Type::PlayerInventory, Type::PlayerItemsBag, Type::TownChest}, save_to_file);
}
bool SavePotionSlots(bool save_to_file) {
    return Save({Type::PotionSlots}, save_to_file);
}
bool SaveMastery(bool save_to_file) {
    return Save({Type::MasteryManager}, save_to_file);
}
bool SaveLevelsData(bool save_to_file) {
    return Save({Type::LevelsData}, save_to_file);
}
bool SaveStoresData(bool save_to_file) {
    return Save({Type::StoresManager}, save_to_file);
}
bool SaveTownBuildingsLocked(bool save_to_file) {
    return Save({Type::TownBuildingsLocked}, save_to_file);
}
bool SaveQuests(bool save_to_file) {
    return Save({Type::ActiveQuests}, save_to_file);
}
bool SaveTutorials(bool save_to_file) {
    return Save({Type::TutorialManager}, save_to_file);
}
bool SaveSalaryManager(bool save_to_file) {
    return Save({Type::SalaryManager}, save_to_file);
}
bool SaveDailyChallenge(bool save_to_file) {
    return Save({Type::DailyChallenge}, save_to_file);
}
bool SaveHolidays(bool save_to_file) {
    return Save({Type::HolidaysManager}, save_to_file);
}
bool SaveMagicChest(bool save_to_file) {
    return Save({Type::MagicChest}, save_to_file);
}
bool SaveIAPStore(bool save_to_file) {
    return Save({Type::IAPStore}, save_to_file);
}
bool SaveArenaManager(bool save_to_file) {
    return Save({Type::ArenaManager}, save_to_file);
}
bool SaveShrineCards(bool save_to_file) {
    return Save({Type::ShrineCards}, save_to_file);
}
bool SaveStatistics(bool save_to_file) {
    return SaveLevelsStatistics(save_to_file);
}
bool SaveLevelsStatistics(bool save_to_file) {
    return Save({Type::LevelsStatistics}, save_to_file);
}
bool SavePlayerLevelVariables(bool save_to_file) {
    return Save({Type::PlayerLevelVariables}, save_to_file);
}
bool SavePlayerGlobalVariables(bool save_to_file) {
    return Save({Type::PlayerGlobalVariables}, save_to_file);
}
bool SaveDisappearItems(bool save_to_file) {
    return Save({Type::DisappearItems}, save_to_file);
}

bool SaveCurrentLevel(bool save_to_file) {
    if (!GameState::IsDungeon()) return false;
    const Run run = current_run();
    if (run == Run::NeverSaved) Blocks::Clear({Type::LevelSave});
    if (run != Run::Saved) return true;
    return Save({Type::LevelSave, Type::ShrineCards, Type::PlayerLevelVariables, Type::LevelsStatistics},
                save_to_file);
}

std::uint8_t ResurrectionAttempts() {
    return Blocks::Kept().resurrection_attempts;
}
bool IsPlayerDead() {
    return Blocks::Kept().is_player_dead;
}
bool AreBagsLent() {
    return Blocks::Kept().are_bags_lent;
}

bool CheckItemCanDisappear(std::uint16_t item_id) {
    return std::ranges::find(Blocks::Kept().can_disappear_items, item_id) !=
           Blocks::Kept().can_disappear_items.end();
}

namespace Blocks {

void Reset(const Setup& setup) {
    state = {};
    state.setup = setup;
    for (const Owner& owner : setup.owners) state.blocks.CreateUnit(owner.type);
}

Variables& Kept() {
    return state.kept;
}

void Take(BinaryData& file) {
    for (int i = 0; i < file.NumUnits(); ++i) {
        BinaryUnit& unit = file.GetUnit(i);
        if (find_owner(unit.Type())) Unit(unit.Type()) = std::move(unit);
    }
    state.is_read = true;
}

BinaryUnit& Unit(Type type) {
    return state.blocks.GetUnit(static_cast<int>(find_owner(type) - state.setup.owners.data()));
}

void Clear(std::initializer_list<Type> types) {
    for (const Type type : types) Unit(type).Clear();
}

bool Save(std::initializer_list<Type> types, bool save_to_file) {
    for (const Type type : types) write(type);
    return !save_to_file || save_file();
}

bool Read(Type type) {
    const Owner& owner = *find_owner(type);
    BinaryUnit& unit = Unit(type);
    unit.Stream().Seek(0);
    if (owner.read(unit)) return true;
    if (unit.Stream().Length() > 0 || unit.NumChildren() > 0) SaveFile::KeepNotUnderstood();
    if (owner.set_default) owner.set_default();
    return false;
}

}  // namespace Blocks
}  // namespace PlayerProfile
