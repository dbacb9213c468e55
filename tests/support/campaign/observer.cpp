#include "support/campaign/observer.h"

#include <algorithm>

#include "ai/ai_manager.h"
#include "ai/character_info.h"
#include "ai/controllers/ai_base.h"
#include "characters/player.h"
#include "engine/templates/scenes.h"
#include "items/equipment/dress_item_data.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "levels/map/current_level.h"
#include "levels/map/level_info.h"
#include "rules/balance/game_variables.h"
#include "support/campaign/belongings.h"
#include "support/hero.h"
#include "support/memory.h"
#include "support/running_game.h"
#include "support/scripted_player.h"
#include "town/craft/craft_manager.h"
#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_manager.h"

using Hero::Bags;

namespace {

constexpr std::size_t kEarlyRun = 5, kLateRun = 40;
constexpr int kFramesOfLoading = 15;         // a new scene is still covered for so long
constexpr std::uint64_t kPotionsGold = 225;  // five good ones

double thread_seconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

/// With the dearest training that he could go on with.
std::uint64_t gold_needed() {
    std::uint64_t training = 0, weapon_level = 0;
    for (int type = 0; type < static_cast<int>(MasteryType::Count); ++type)
        if (const MasteryData& mastery = *MasteryManager::GetMasteryData(static_cast<MasteryType>(type));
            !mastery.IsMaxLevel())
            training = std::max(training, mastery.TrainingPrice().value);
    if (const auto weapon = std::dynamic_pointer_cast<DressItemData>(Bags().RightHandItem()))
        weapon_level =
            CraftManager::GetLevelUpRecipe(weapon->DressInfo().CraftType())->GetLevelUpPrice(*weapon).value;
    return kPotionsGold + training + weapon_level;
}

/// By how much a count of the game has grown. It begins anew with each run, and goes back with a restart.
template <class Count>
Count growth(Count& last, Count now) {
    return now - std::min(now, std::exchange(last, now));
}

}  // namespace

void Observer::NoteFrame(double seconds) {
    note_speed(seconds);
    if (!GameState::IsSaveLoaded()) return;
    entry.gold.Note(Bags().Gold());
    entry.diamonds.Note(Bags().Diamonds());
    const Level* const level = Level::Instance();
    if (!level)
        note_smiths_work();
    else if (!level->IsArenaLevel() && !CurrentLevel::IsIntro() &&
             level->State() != Level::LevelState::Loading)
        note_dungeon(*level);
}

void Observer::CloseEntry() {
    for (const SlotIdentifier slot : Belongings::Slots({SlotType::Cloth}))
        if (const std::string name = Belongings::NameOf(*Bags().GetItem(slot));
            std::exchange(gear[slot.Index], name) != name)
            entry.new_gear.push_back(name);
    entry.potions_left = Belongings::Count(SlotType::Potions, [](const ItemData&) { return true; });
    entry.gold_needed = gold_needed();
    diary.runs.push_back(std::exchange(entry, {}));
    entry.gold.last = Bags().Gold();
    entry.diamonds.last = Bags().Diamonds();
    is_run_over = false;
    qualities.clear();
    if (diary.runs.size() == kEarlyRun) diary.early_heap = Memory::Heap();
    if (diary.runs.size() <= kLateRun) diary.late_heap = Memory::Heap();
}

/// The clock on the wall also counts what others do on this machine, and the processor's what the player
/// thinks between two frames: the lesser of them is the game's.
void Observer::note_speed(double seconds) {
    const double before = std::exchange(processor_time, thread_seconds());
    const double milliseconds = 1000 * std::min(seconds, processor_time - before);
    const Level* const level = Level::Instance();
    const bool is_loading = !GameState::IsSaveLoaded() || GameState::IsLeavingScene() ||
                            (level && level->State() == Level::LevelState::Loading);
    frames_since_loading = is_loading ? 0 : frames_since_loading + 1;
    if (frames_since_loading <= kFramesOfLoading || milliseconds <= diary.slowest_frame) return;
    diary.slowest_frame = milliseconds;
    diary.slowest_frame_place = (GameState::IsDungeon() ? "level " + std::to_string(CurrentLevel::Id())
                                                        : engine::Scenes::Current().name) +
                                ScriptedPlayer::OpenWindows();
}

void Observer::note_dungeon(const Level& level) {
    using enum Level::LevelState;
    if (entry.level_id != CurrentLevel::Id()) entry.hero_level = Hero::Stats().Level();
    entry.level_id = CurrentLevel::Id();
    entry.has_boss = !CurrentLevel::Info()->CharacterLootLists().empty();
    entry.experience = LevelsStatistics::Experience();
    entry.is_won = level.State() == Win;
    is_run_over = level.State() != InProgress;
    if (!std::exchange(lies_dead, level.State() == Lose) && lies_dead) {
        ++entry.falls;
        entry.falls_without_diamonds +=
            entry.falls == 1 && Bags().Diamonds() < GameVariables::Resurrection.DiamondsPrice;
    }
    if (!Player::Current() || is_run_over) return;

    const std::int32_t potions = growth(potions_so_far, LevelsStatistics::PotionsUsed());
    entry.potions_drunk += potions;
    entry.damage += static_cast<double>(growth(damage_so_far, LevelsStatistics::DamageRecieved())) /
                    static_cast<double>(Player::Current()->MaxHP());
    if (GameState::IsPaused()) return;
    entry.minutes += RunningGame::kFrame / 60;
    if (entry.has_boss) note_boss(potions);
}

void Observer::note_boss(std::int32_t potions) {
    CharacterBase* const target = Player::Current()->AttackTarget();
    const AIBase* const mind = target && !boss ? AIManager::GetCharacter(target->CharacterId()) : nullptr;
    if (mind && mind->HasTag(AICharacterTag::Boss)) boss = target;
    if (!boss || boss->IsDead()) return;
    entry.boss_seconds += RunningGame::kFrame;
    entry.boss_potions += potions;
}

void Observer::note_smiths_work() {
    for (const SlotIdentifier slot : Belongings::Slots({SlotType::Cloth})) {
        const auto item = Bags().GetItem(slot);
        const int quality = static_cast<int>(item->ItemQuality());
        entry.quality_ups +=
            quality - std::exchange(qualities.try_emplace(item, quality).first->second, quality);
    }
}
