#pragma once

#include <memory>
#include <string_view>

#include "core/animations/animation_base.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "gui/widgets/slots/gui_slot_button.h"
#include "items/item_data.h"

/// One find of a run. A click tells what it is.
class GUILootSlot : public GUISlotButton {
public:
    /// Without an item not even the background shows.
    void SetItem(const CountedItemData& found);
    void ClearSlot();
    void PlayItemSound() const;
    /// Its window plays it.
    AnimationBase* ShowAnimation() const { return showAnimation.get(); }

    void Describe(engine::Fields& fields) override;

private:
    void on_click() override;

    engine::Ref<engine::Image> backgroundImage, itemImage, quality;
    engine::Ref<engine::Text> countText;
    std::unique_ptr<AnimationBase> showAnimation;
    CountedItemData item;
};

/// One thing of a pack that is on offer.
class GUIItemsPackSlot : public GUISlotButton {
public:
    void SetItem(const CountedItemData& offered);
    void Describe(engine::Fields& fields) override;

private:
    void on_click() override;

    engine::Ref<engine::Image> itemImage, quality;
    engine::Ref<engine::Text> count;
    CountedItemData item;
};

/// One thing that the lucky draw can give, and how likely it is.
class GUICatInBagSlot : public engine::Component {
public:
    void Set(std::string_view title, float chance);
    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Text> titleText, chanceText;
};
