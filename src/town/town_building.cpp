#include "town/town_building.h"

#include <algorithm>
#include <utility>

#include "core/texts/localization.h"
#include "engine/templates/fields.h"
#include "rules/game_state.h"

void TownBuilding::SetSelected(bool selected, bool force) {
    set_up();
    if (std::exchange(is_selected, selected) == selected && !force) return;
    show_material();
    show_sign();
}

void TownBuilding::SetSeason(GameSeason season) {
    set_up();
    if (materialsSettings.empty()) return;
    const auto found = std::ranges::find(materialsSettings, season, &SeasonMaterials::Season);
    current_materials = found == materialsSettings.end() ? &materialsSettings.front() : &*found;
    show_material();
}

void TownBuilding::SeasonMaterials::Describe(engine::Fields& fields) {
    fields("Season", Season);
    fields("NormalMaterial", NormalMaterial);
    fields("SelectedMaterial", SelectedMaterial);
}

void TownBuilding::Describe(engine::Fields& fields) {
    fields("buildingType", buildingType);
    fields("materialsSettings", materialsSettings);
    fields.Optional("sign", sign);
    fields("signTextKey", signTextKey);
    fields("isSelected", is_selected);
}

void TownBuilding::set_up() {
    if (std::exchange(is_set_up, true)) return;
    mesh_renderer = Object().FindBelow<engine::Shape>(engine::Inactive::Included);
    if (sign) sign_text = sign->FindBelow<engine::WorldText>(engine::Inactive::Included);
    if (!materialsSettings.empty()) current_materials = &materialsSettings.front();
    SetSelected(is_selected, true);
    Localization::EventLangChanged().Connect(connections, [this] { show_sign(); });
    GameState::EventPaused().Connect(connections, [this] { show_sign(); });
    GameState::EventDataLoaded().Connect(connections, [this] { show_sign(); });
}

void TownBuilding::show_material() {
    if (!mesh_renderer || !current_materials) return;
    // Windows and metal are further parts of the model, and stay as they are.
    mesh_renderer->SetMaterial(is_selected ? current_materials->SelectedMaterial
                                           : current_materials->NormalMaterial);
}

void TownBuilding::show_sign() {
    // It would peep out over a window's own name.
    if (sign) sign->SetActive(is_selected && GameState::IsDataLoaded() && !GameState::IsPaused());
    if (sign_text) sign_text->SetContent(Localization::Translated(signTextKey));
}
