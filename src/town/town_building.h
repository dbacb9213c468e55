#pragma once

#include "engine/scene/component.h"
#include "engine/templates/fields.h"
#include "rules/building_type.h"
#include "rules/game_season.h"

/// A house of the street; its colliders lie on the layer `TownBuilding`.
/// Placeholder: it looks the same whether selected or not, in summer and in winter.
class TownBuilding : public engine::Component {
public:
    BuildingType Type() const { return buildingType; }

    bool IsSelected() const { return is_selected; }
    void SetSelected(bool selected, bool /*force*/ = false) { is_selected = selected; }
    GameSeason Season() const { return season; }
    void SetSeason(GameSeason value) { season = value; }

    void Describe(engine::Fields& fields) override { fields("buildingType", buildingType); }

private:
    BuildingType buildingType = BuildingType::Unknown;
    bool is_selected = false;
    GameSeason season = GameSeason::Summer;
};

/// Something in the street that answers a click; its colliders lie on the layer `TownClickObject`.
class TownClickObject : public engine::Component {
public:
    virtual void OnClick() = 0;
};
