#pragma once

#include <string>
#include <vector>

#include "engine/interface/control.h"
#include "engine/interface/text.h"
#include "gui/cameras/town_camera.h"
#include "town/town_building.h"

/// Names the building that the camera stands before. Its buttons lead in and to the neighbours, and show
/// their keys.
class GUIStreetSign : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    struct House {
        engine::Ref<TownBuilding> building;
        std::string titleKey;

        void Describe(engine::Fields& fields);
    };

    /// The selected one, or its neighbour; null beyond the street's ends. The holiday's counts only while it
    /// is there.
    const House* house(int steps_to_the_right) const;

    engine::Ref<TownCamera> townCamera;
    std::vector<House> houses;  // from left to right
    engine::Ref<engine::Button> leftButton, rightButton, enterButton;
    engine::Ref<engine::Text> title;
};
