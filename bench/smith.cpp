/*
 * Measures the smithy and the magic chests: opening the list of things to upgrade, the frame in
 * which an item is raised, and opening ten chests at once. The smithy benchmarks share a fixture
 * that fills the bags, opens the building and paints once, all outside the measured time. The
 * raising goes through real presses on the screen, so the order of pressing, settling and
 * releasing matters.
 */
#include <benchmark/benchmark.h>

#include <optional>

#include "engine/interface/interface.h"
#include "gui/front/game_gui_base.h"
#include "items/items_manager.h"
#include "support/hero.h"
#include "support/screen.h"
#include "support/town_visit.h"
#include "town/feasts/magic_chest.h"
#include "windows/smith/gui_craft_tab.h"

using Hero::Bags;

namespace {

std::shared_ptr<ItemData> make(std::uint16_t id) {
    return ItemsManager::GetInfo(id)->CreateData(1, ItemQuality::Rare);
}

/// At the smithy's choice, with 60 things.
struct Smithy : TownVisit {
    Smithy() {
        Hero::Stats().SetLevel(30);
        // Odd numbers give item 1110 and even ones 411, thirty of each.
        for (int i = 0; i < 60; ++i) Bags().AddInventoryItem(make(i % 2 ? 1110 : 411));
        Open(BuildingType::Blacksmith, "Smithy");
        engine::Interface::Paint();  // what is on the screen already has its letters
        // The tab isn't shown yet at this point, so inactive objects are searched too.
        list = Screen::Find("BlacksmithWindow")->FindBelow<GUICraftTab>(engine::Inactive::Included);
    }

    /// Until it is laid out and ready to be drawn.
    void OpenList() {
        list->Show(CraftMode::Upgrade);
        engine::Interface::Arrange();
        benchmark::DoNotOptimize(engine::Interface::Paint());
    }

    // Belongs to the open window and is only borrowed here.
    GUICraftTab* list;
};

}  // namespace

static void OpenSmithsListFirstTime(benchmark::State& state) {
    std::optional<Smithy> smithy;
    for (auto _ : state) {
        state.PauseTiming();
        // Destroys the last smithy and builds a new one, so the list is opened for the first time
        // in each of the three iterations.
        smithy.emplace();
        state.ResumeTiming();
        smithy->OpenList();
    }
}
BENCHMARK(OpenSmithsListFirstTime)->Unit(benchmark::kMillisecond)->Iterations(3);

static void OpenSmithsListAgain(benchmark::State& state) {
    Smithy smithy;
    smithy.OpenList();
    for (auto _ : state) {
        smithy.list->Hide();
        smithy.OpenList();
    }
}
BENCHMARK(OpenSmithsListAgain)->Unit(benchmark::kMillisecond)->Iterations(200);

/// The frame of the click, with the open list, the message and the file.
static void RaiseAnItem(benchmark::State& state) {
    Smithy smithy;
    smithy.OpenList();
    // Handed out once, so the gold and the 99 pieces have to last for all 30 iterations.
    Bags().AddGold(1'000'000);
    Bags().AddInventoryItems(make(302), 99);
    for (auto _ : state) {
        state.PauseTiming();
        // A new sword of level 1 for each iteration; the check below expects level 2 after a
        // single raise.
        const auto sword = make(1110);
        // The hand is emptied first, so that the new sword finds its place free.
        Bags().TakeRightHandItem();
        Bags().AddClothes(sword);
        GameGUIBase::ShowItemLevelUpWindow(sword, SlotOf(ClothesSlotsIndex::Weapon));
        Screen::Settle();
        // The place of the button is asked for after the window has settled, when it no longer
        // moves.
        const Vec2 button = Screen::MiddleOf("WorkButton");
        Screen::PressAt(button);
        state.ResumeTiming();
        // The press was made while the clock stood. The click is complete with the release, so
        // only that is timed.
        Screen::ReleaseAt(button);
        state.PauseTiming();
        if (sword->Level() != 2) state.SkipWithError("the smith did nothing");
        Screen::Settle();
        // Closes the message, so that it doesn't cover the button in the next iteration.
        smithy.Press("ItemMessage");
        state.ResumeTiming();
    }
}
BENCHMARK(RaiseAnItem)->Unit(benchmark::kMillisecond)->Iterations(30);

/// With the file.
static void OpenTenChests(benchmark::State& state) {
    const TownVisit visit;
    for (auto _ : state) {
        // A new list each time, so the goods of earlier chests don't pile up in it.
        std::vector<CountedItemData> goods;
        MagicChest::OpenChest(MagicChest::Mode::Magic, 10, goods);
    }
}
BENCHMARK(OpenTenChests)->Unit(benchmark::kMillisecond)->Iterations(10);
