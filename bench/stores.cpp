/*
 * Measures the smith's store: opening its lists for buying and selling, rebuilding the open list
 * after a sale, restocking, buying, and a frame of the store timers with a lesson running. The
 * lists are reached through the real window in a town visit, with the hero's bags filled to a
 * known size first. Opening counts until the interface is arranged.
 */
#include <benchmark/benchmark.h>

#include "engine/interface/interface.h"
#include "engine/scene/scene.h"
#include "items/items_manager.h"
#include "support/hero.h"
#include "support/screen.h"
#include "support/town_visit.h"
#include "town/stores/stores_manager.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/town/buildings/gui_store_tab.h"

using Hero::Bags;

namespace {

constexpr std::uint16_t kBootsForSale = 403;

StoresManager::Store& smiths_store() {
    return *StoresManager::GetStore(StoresManager::StoreType::Blacksmith);
}

/// The hero stands before the smith's two buttons with 60 things to sell.
GUIStoreTab& go_to_the_smith(TownVisit& visit) {
    // Whatever the hero already carries is thrown out, so that the list to sell has these 60
    // things and no others.
    Bags().Clear();
    for (int i = 0; i < 60; ++i)
        Bags().AddInventoryItem(ItemsManager::GetInfo(kBootsForSale)->CreateData(1, ItemQuality::Common));
    visit.Open(BuildingType::Blacksmith, "Trade");
    return *Screen::Find("BlacksmithWindow")->FindNamed("StoreTab")->Find<GUIStoreTab>();
}

void open_list(GUIStoreTab& list, StoreMode mode) {
    list.Show(mode);
    engine::Interface::Arrange();
}

}  // namespace

static void OpenStoreListFirstTime(benchmark::State& state, StoreMode mode) {
    TownVisit visit;
    for (auto _ : state) {
        state.PauseTiming();
        // The town is entered anew for each iteration, so that the list is opened for the first
        // time again. All of this happens while the clock stands.
        visit.GoToTown();
        GUIStoreTab& list = go_to_the_smith(visit);
        state.ResumeTiming();
        open_list(list, mode);
    }
}
// The mode decides which side is listed: the smith's goods for Buy, the hero's own things for
// Sell.
BENCHMARK_CAPTURE(OpenStoreListFirstTime, 12Goods, StoreMode::Buy)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(5);
BENCHMARK_CAPTURE(OpenStoreListFirstTime, 60Things, StoreMode::Sell)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(5);

static void OpenStoreListAgain(benchmark::State& state, StoreMode mode) {
    TownVisit visit;
    GUIStoreTab& list = go_to_the_smith(visit);
    // Opened once before the loop, so that what only the first opening does isn't measured.
    open_list(list, mode);
    for (auto _ : state) {
        // Hiding is part of the measured time here.
        list.Hide();
        open_list(list, mode);
    }
}
BENCHMARK_CAPTURE(OpenStoreListAgain, 12Goods, StoreMode::Buy)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenStoreListAgain, 60Things, StoreMode::Sell)->Unit(benchmark::kMillisecond);

static void RebuildStoreListOf60AfterASale(benchmark::State& state) {
    TownVisit visit;
    open_list(go_to_the_smith(visit), StoreMode::Sell);
    // The event is raised by hand and without an item. The open list hears of a sale, but nothing
    // leaves the bags, so there are 60 things in each iteration.
    for (auto _ : state) Bags().RunInventoryChangedEvent(nullptr, InventoryStatus::Sell);
}
BENCHMARK(RebuildStoreListOf60AfterASale)->Unit(benchmark::kMillisecond);

/// Without the save file, but with its line in the log.
static void RestockTheSmith(benchmark::State& state) {
    TownVisit visit;
    for (auto _ : state) smiths_store().SetUpAnew();
}
BENCHMARK(RestockTheSmith)->Unit(benchmark::kMillisecond)->Iterations(500);

static void BuyAndWriteTheSaveFile(benchmark::State& state) {
    TownVisit visit;
    // The gold is given once and has to pay for all the purchases.
    Bags().AddGold(1'000'000);
    // Buys whatever stands first in the stock. There are as many iterations as the 12 goods named
    // above, so a higher count needs a larger stock.
    for (auto _ : state) smiths_store().GetItem(0)->Buy();
}
BENCHMARK(BuyAndWriteTheSaveFile)->Unit(benchmark::kMillisecond)->Iterations(12);

static void TownLessonAndStoreTimersInAFrame(benchmark::State& state) {
    TownVisit visit;
    // Gives the manager a running lesson, so that its Update has something to check in each frame.
    TutorialManager::StartTutorial(TutorialType::TownFirst);
    for (auto _ : state) {
        TutorialManager::Update();
        StoresManager::Update();
    }
}
BENCHMARK(TownLessonAndStoreTimersInAFrame)->Unit(benchmark::kMicrosecond);
