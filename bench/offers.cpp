/*
 * Measures how long the trader's tab of offers takes to be shown and laid out, the first time and
 * after it has been hidden. Opening the store window around it is left out of both times.
 */
#include <benchmark/benchmark.h>

#include "engine/interface/interface.h"
#include "support/screen.h"
#include "support/town_visit.h"
#include "windows/offers/gui_iap_store_tab.h"

namespace {

/// Until it is laid out.
void ShowOffers(GUIIAPStoreTab& tab) {
    tab.Show();
    engine::Interface::Arrange();
}

GUIIAPStoreTab& OffersOfTheTrader(TownVisit& visit) {
    visit.Open(BuildingType::Store);
    // The tab hasn't been shown yet, so the search has to include inactive objects.
    return *Screen::Find("StoreWindow")->FindBelow<GUIIAPStoreTab>(engine::Inactive::Included);
}

}  // namespace

static void OpenOffersForTheFirstTime(benchmark::State& state) {
    TownVisit visit;
    GUIIAPStoreTab& tab = OffersOfTheTrader(visit);
    for (auto _ : state) ShowOffers(tab);
}
// Just one iteration, since a second Show would no longer be the first.
BENCHMARK(OpenOffersForTheFirstTime)->Unit(benchmark::kMillisecond)->Iterations(1);

static void OpenOffersAgain(benchmark::State& state) {
    TownVisit visit;
    GUIIAPStoreTab& tab = OffersOfTheTrader(visit);
    ShowOffers(tab);
    for (auto _ : state) {
        tab.Hide();
        ShowOffers(tab);
    }
}
BENCHMARK(OpenOffersAgain)->Unit(benchmark::kMillisecond)->Iterations(200);
