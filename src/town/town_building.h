#pragma once

#include <string>
#include <vector>

#include "engine/drawing/shape.h"
#include "engine/drawing/world_text.h"
#include "engine/scene/component.h"
#include "rules/building_type.h"
#include "rules/game_season.h"

/// A house of the street; its colliders lie on the layer `TownBuilding`. While it is selected it is a little
/// brighter and its name stands over the roof.
class TownBuilding : public engine::Component {
public:
    BuildingType Type() const { return buildingType; }

    bool IsSelected() const { return is_selected; }
    void SetSelected(bool selected, bool force = false);
    /// A season without materials of its own has the first ones.
    void SetSeason(GameSeason season);

    void Describe(engine::Fields& fields) override;
    void Created() override { set_up(); }

private:
    struct SeasonMaterials {
        GameSeason Season = GameSeason::Summer;
        engine::Asset<engine::Material> NormalMaterial, SelectedMaterial;

        void Describe(engine::Fields& fields);
    };

    /// Once. The camera may come before `Created`.
    void set_up();
    void show_material();
    void show_sign();

    BuildingType buildingType = BuildingType::Unknown;
    std::vector<SeasonMaterials> materialsSettings;
    engine::Ref<engine::SceneObject> sign;
    std::string signTextKey;

    bool is_selected = false;
    bool is_set_up = false;
    const SeasonMaterials* current_materials = nullptr;
    engine::Ref<engine::Shape> mesh_renderer;
    engine::Ref<engine::WorldText> sign_text;
};

/// Something in the street that answers a click; its colliders lie on the layer `TownClickObject`.
class TownClickObject : public engine::Component {
public:
    virtual void OnClick() = 0;
};
