#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "gui/map/gui_map_item.h"

/// Ties a drawn point of the world map, and the path that leads to it, to the player's progress.
class GUIMapLevel : public engine::Component {
public:
    /// Once the progress is loaded.
    void Init();
    /// What is drawn follows the point's state.
    void UpdateState();
    void UpdateAttentionMarkState();
    /// It counts as shown from now on; the window lets its items appear.
    void Show();

    std::uint16_t MapLevelID() const { return ID; }
    std::uint16_t LevelID() const { return map_level ? map_level->LevelId() : 0; }
    MapLevel::State LevelState() const {
        return map_level ? map_level->CurrentState() : MapLevel::State::Hidden;
    }
    GUIMapPoint* MapPoint() const { return mapPoint; }
    /// In the order in which they appear.
    std::size_t NumMapItems() const { return mapItems.size(); }
    GUIMapItem* GetMapItem(std::size_t index) const { return mapItems.at(index); }
    GameEvent::Event<GUIMapLevel*>& EventClick() { return event_click; }

    void Describe(engine::Fields& fields) override;

private:
    std::uint16_t ID = 0;
    engine::Ref<GUIMapPoint> mapPoint;
    std::vector<engine::Ref<GUIMapItem>> mapItems;

    MapLevel* map_level = nullptr;
    GameEvent::EventInvoker<GUIMapLevel*> event_click;
};
