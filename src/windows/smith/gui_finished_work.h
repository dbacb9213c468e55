#pragma once

#include <memory>
#include <vector>

#include "core/animations/animation_base.h"
#include "gui/widgets/slots/gui_stars_item_slot.h"
#include "windows/town/gui_stage.h"

/// The item on the ringing anvil, or on its way into the crucible. It is a part of the item message that only
/// the smith switches on, and it goes when that has closed.
class GUIFinishedWork : public engine::Component {
public:
    void Show(const std::shared_ptr<ItemData>& item);

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    engine::Ref<GUIStagePicture> picture;
    engine::Ref<GUIStarsItemSlot> itemSlot;
    std::vector<std::unique_ptr<AnimationBase>> animations;
};
