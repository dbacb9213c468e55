#include "windows/town/gui_street_sign.h"

#include <algorithm>

#include "gui/widgets/gui_parts.h"
#include "windows/town/town_gui.h"

void GUIStreetSign::House::Describe(engine::Fields& fields) {
    fields("building", building);
    fields("titleKey", titleKey);
}

void GUIStreetSign::Describe(engine::Fields& fields) {
    fields("townCamera", townCamera);
    fields.Each("House", houses);
    fields("leftButton", leftButton);
    fields("rightButton", rightButton);
    fields("enterButton", enterButton);
    fields("title", title);
}

void GUIStreetSign::Created() {
    const auto walk = [this](int steps) {
        if (const House* next = house(steps)) townCamera->ScrollCameraToBuilding(next->building->Type());
        GameGUIBase::PlayWindowSound();
    };
    if (leftButton) leftButton->Clicked().Connect(connections, walk, -1);
    if (rightButton) rightButton->Clicked().Connect(connections, walk, 1);
    if (!enterButton) return;
    enterButton->Clicked().Connect(connections, [this] {
        if (const House* here = house(0)) TownGUI::ShowBuildingWindow(here->building->Type());
    });
}

void GUIStreetSign::Update() {
    if (const House* here = house(0)) GUIParts::SetTextKey(title, here->titleKey);
    GUIParts::SetDisabled(!house(-1), leftButton);
    GUIParts::SetDisabled(!house(1), rightButton);
}

const GUIStreetSign::House* GUIStreetSign::house(int steps_to_the_right) const {
    std::vector<const House*> street;
    for (const House& one : houses)
        if (one.building && one.building->Object().IsActive()) street.push_back(&one);
    const auto selected =
        std::ranges::find_if(street, [](const House* one) { return one->building->IsSelected(); });
    const auto index = selected - street.begin() + steps_to_the_right;
    return selected != street.end() && index >= 0 && index < std::ssize(street)
               ? street[static_cast<std::size_t>(index)]
               : nullptr;
}
