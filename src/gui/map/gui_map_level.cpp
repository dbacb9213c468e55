/*
 * Looks up one level's progress by `ID`, passes its state on to the drawn items, and reports a
 * click on the point with itself as the argument.
 */
#include "gui/map/gui_map_level.h"

#include "levels/map/levels_manager.h"

void GUIMapLevel::Describe(engine::Fields& fields) {
    fields("ID", ID);
    fields("mapPoint", mapPoint);
    fields("mapItems", mapItems);
}

void GUIMapLevel::Init() {
    map_level = LevelsManager::GetMapLevel(ID);
    UpdateState();
    if (map_level && mapPoint) mapPoint->EventClick().Connect(connections, [this] { event_click.Run(this); });
}

void GUIMapLevel::UpdateState() {
    // `mapPoint` gets its state only if it is listed here too. Without a level the state is
    // Hidden.
    for (GUIMapItem* item : mapItems)
        if (item) item->SetState(LevelState());
}

void GUIMapLevel::UpdateAttentionMarkState() {
    if (mapPoint) mapPoint->SetAttentionMarkActive(map_level && map_level->IsMarked());
}

void GUIMapLevel::Show() {
    if (map_level) map_level->SetState(MapLevel::State::Shown);
}
