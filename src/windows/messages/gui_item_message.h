#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "gui/front/gui_window.h"
#include "gui/widgets/slots/gui_stars_item_slot.h"

/// A line of text over an icon or some items. It is filled before it is shown, and any click closes it.
class GUIItemMessage : public GUIWindow {
public:
    void SetTextAndIcon(std::string_view text, const engine::Asset<engine::Sprite>& sprite);
    void SetTextAndItem(std::string_view text, const std::shared_ptr<ItemData>& item);
    void SetTextAndItem(std::string_view text, const CountedItemData& item);
    /// As many as there are slots.
    void SetTextAndItems(std::string_view text, std::span<const CountedItemData> items);

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Image> icon;  // over the first slot
    std::vector<engine::Ref<GUIStarsItemSlot>> slots;
};
