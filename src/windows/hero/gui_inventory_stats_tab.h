#pragma once

#include <string>
#include <vector>

#include "engine/interface/text.h"
#include "gui/widgets/panels/gui_player_stat.h"

/// The hero in numbers: his level, his free points and the stats to spend them on. A part of its window.
class GUIInventoryStatsTab {
public:
    void Show();
    void Hide();
    void SetCanImproveStats(bool can_improve);

    void Describe(engine::Fields& fields);

private:
    void show_level();
    void show_points();

    engine::Ref<engine::SceneObject> statsTab;
    engine::Ref<engine::Text> levelText;
    engine::Ref<engine::Text> statPointsText;  // may be absent
    std::string levelLocalizationKey, statPointsLocalizationKey;
    std::vector<engine::Ref<GUIPlayerStat>> stats;

    GameEvent::EventConnections connections;
};
