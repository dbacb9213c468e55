/*
 * Ties buildings to their keepers' portraits and looks a portrait up by building.
 */
#pragma once

#include <algorithm>
#include <span>

#include "engine/drawing/sprite.h"
#include "engine/templates/fields.h"
#include "rules/building_type.h"

/// The portrait of a building's keeper.
struct BuildingPerson {
    // `Unknown` until `Describe` has filled it in.
    BuildingType building = BuildingType::Unknown;
    engine::Asset<engine::Sprite> sprite;

    void Describe(engine::Fields& fields) {
        fields("building", building);
        fields("sprite", sprite);
    }
};

/// Null when nobody keeps that building.
inline engine::Asset<engine::Sprite> FindPortrait(std::span<const BuildingPerson> persons,
                                                  BuildingType building) {
    // A linear search on the `building` member alone. If two entries name the same building, the
    // first one wins.
    const auto found = std::ranges::find(persons, building, &BuildingPerson::building);
    return found != persons.end() ? found->sprite : nullptr;
}
