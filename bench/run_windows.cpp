/*
 * Measures what follows a run through a dungeon and what goes on during it: the loot window after
 * a victory, a frame of the lessons, and a kill that several quests count. Each benchmark starts
 * its own game and enters the same level. Lessons are skipped except where they are the thing
 * measured.
 */
#include <benchmark/benchmark.h>

#include <optional>

#include "characters/game_player.h"
#include "characters/player.h"
#include "engine/base/xml.h"
#include "engine/interface/interface.h"
#include "gui/front/game_gui_base.h"
#include "items/items_manager.h"
#include "levels/level.h"
#include "support/running_game.h"
#include "town/quests/quest_manager.h"
#include "town/tutorials/tutorial_manager.h"

namespace {

constexpr std::uint16_t kLibrary = 2;

void FindThings(int count) {
    const auto weapons = ItemsManager::GetInfoList(ItemType::Weapon);
    for (int i = 0; i < count; ++i) {
        // The weapons are taken in turn: with 25 of them, the find with index 27 is weapon 2
        // again.
        const ItemInfo& info = *weapons.at(static_cast<std::size_t>(i) % weapons.size());
        // The lowest level and the item's own quality are used instead of random ones, so each run
        // shows the same finds.
        const auto item = info.CreateData(info.Level().Min, info.Quality());
        item->SetNew(true);
        PlayerProfile::GamePlayer().PlayerInventory().AddInventoryItems(item, 1);
    }
}

}  // namespace

/// After a victory, so with the save file written; until the window is laid out.
static void ShowLootOf60Finds(benchmark::State& state) {
    RunningGame game;
    game.SkipLessons();
    for (auto _ : state) {
        // The victory, the finds and one more frame are prepared while the clock stands. Each
        // iteration enters the level anew, so that it can end again.
        state.PauseTiming();
        game.Enter(kLibrary).OnLevelEnd();
        FindThings(60);
        game.Step();
        state.ResumeTiming();
        GameGUIBase::ShowLevelLootWindow();
        engine::Interface::Arrange();
    }
}
BENCHMARK(ShowLootOf60Finds)->Unit(benchmark::kMillisecond)->Iterations(10);

/// With the first dungeon's lesson running. Quests have no step of their own: they only listen.
static void QuestsAndLessonsInAFrame(benchmark::State& state) {
    RunningGame game;
    TutorialManager::DoneTutorial(TutorialType::Intro);
    game.Enter(kLibrary);
    // Started by hand, so that Update has a running lesson to look after.
    TutorialManager::StartTutorial(TutorialType::Level);
    for (auto _ : state) TutorialManager::Update();
}
BENCHMARK(QuestsAndLessonsInAFrame)->Unit(benchmark::kMicrosecond);

/// Each of them writes the save file.
static void KillThatThreeQuestsCount(benchmark::State& state) {
    RunningGame game;
    game.SkipLessons();
    game.Enter(kLibrary);
    std::string hunts;
    // The ids are strings and not plain literals, because the plus signs below need a std::string
    // on one side.
    for (const std::string id : {"901", "902", "903"})
        hunts += "<Quest name='" + id + "' id='" + id +
                 "' show='false'><Task type='kill_enemies' count='255'/></Quest>";
    engine::XmlError error;
    QuestManager::Load(engine::ParseXml("<QuestsInfo>" + hunts + "</QuestsInfo>", error).value());
    for (const char* name : {"901", "902", "903"}) QuestManager::StartQuest(name, false);
    // The hero himself is passed as the one killed, so no enemy has to be created.
    for (auto _ : state) PlayerProfile::GamePlayer().OnEnemyKill(*Player::Current());
}
// The 200 kills stay below the 255 that each task asks for, so no quest is completed on the way
// and each iteration does the same work. Raise both numbers together.
BENCHMARK(KillThatThreeQuestsCount)->Unit(benchmark::kMillisecond)->Iterations(200);
