/*
 * Shows the hero's level and free points and keeps them current while the tab is visible. Show
 * draws both texts and then subscribes to the hero's events, each of which redraws its own text.
 * Hide ends the subscription.
 */
#include "windows/hero/gui_inventory_stats_tab.h"

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"

namespace {

PlayerStats& player_stats() {
    return PlayerProfile::GamePlayer().PlayerStats();
}

}  // namespace

void GUIInventoryStatsTab::Show() {
    GUIParts::SetActive(statsTab, true);
    show_level();
    show_points();
    // Without this, a second Show with no Hide in between would have every change handled twice.
    connections.DisconnectAll();
    player_stats().EventLevelChanged().Connect(connections, [this] { show_level(); });
    player_stats().EventStatPointsChanged().Connect(connections, [this] { show_points(); });
}

void GUIInventoryStatsTab::Hide() {
    GUIParts::SetActive(statsTab, false);
    // Otherwise a hidden tab would go on redrawing its texts.
    connections.DisconnectAll();
}

// The flag goes straight to the stats and is not stored here.
void GUIInventoryStatsTab::SetCanImproveStats(bool can_improve) {
    for (GUIPlayerStat* stat : stats)
        if (stat) stat->SetCanImprove(can_improve);
}

void GUIInventoryStatsTab::Describe(engine::Fields& fields) {
    fields("statsTab", statsTab);
    fields("levelText", levelText);
    fields.Optional("statPointsText", statPointsText);
    fields("levelLocalizationKey", levelLocalizationKey);
    fields("statPointsLocalizationKey", statPointsLocalizationKey);
    fields("stats", stats);
}

void GUIInventoryStatsTab::show_level() {
    GUIParts::SetText(
        levelText, GUIParts::Translated(levelLocalizationKey) + " " + std::to_string(player_stats().Level()));
}

void GUIInventoryStatsTab::show_points() {
    GUIParts::SetText(statPointsText, GUIParts::Translated(statPointsLocalizationKey) + ": " +
                                          std::to_string(player_stats().StatPoints()));
}
