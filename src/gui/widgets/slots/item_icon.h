#pragma once

#include <array>

#include "core/animations/image_animations.h"
#include "core/engine_types.h"
#include "engine/interface/image.h"

class ItemData;
class ItemInfo;

/// The one way in which an item's icon is drawn.
namespace ItemIconManager {

/// Null empties the image. Epic items get their glow.
void SetItem(engine::Image* image, const ItemInfo* item);
/// Takes the glow away for good.
void Remove(engine::Image& image);
/// What lies behind the icon of a better item, in the colour of its quality. Either may be null.
void ShowQuality(engine::Image* light, const ItemData* item);

}  // namespace ItemIconManager

/// Three layers that pulse behind the icon of an epic item. It is added to the icon's object for the first
/// one.
class ItemIcon : public engine::Component {
public:
    void Init(engine::Image& image, int epic_level);
    void SetEpicLevel(int level);
    void SetActive(bool active);

    void Update() override;
    void Destroyed() override;

private:
    engine::Image& add_layer(std::string_view name);
    void fit_layers();
    std::array<engine::Image*, 3> layers() const { return {background_image, black_image, glow_image}; }

    engine::Ref<engine::Image> background_image, black_image, glow_image;
    ImageAlphaAnimation black_animation, glow_animation;
    int current_epic_level = 0;
    Vec2 fitted_size{0};
};
