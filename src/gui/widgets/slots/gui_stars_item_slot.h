#pragma once

#include <cstdint>
#include <memory>

#include "core/engine_types.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "engine/templates/template.h"

class ItemData;

/// The stars that stand for an item's level. They are made as they are needed.
class GUIStarRow {
public:
    void Show(std::int32_t count, Color color);
    void Describe(engine::Fields& fields);

private:
    engine::Ref<engine::SceneObject> stars;  // holds nothing else
    engine::Asset<engine::Template> star;
};

/// An item's icon with its stars and how many there are of it.
class GUIStarsItemSlot : public engine::Component {
public:
    /// Null empties it.
    void SetItem(const std::shared_ptr<ItemData>& item, std::int32_t count);
    void ShowStarsOnly(std::int32_t count, Color color);
    void SetDisabled(bool disabled);

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Image> quality;  // glows in its colour behind a better item
    engine::Ref<engine::Text> countText;
    GUIStarRow star_row;
};
