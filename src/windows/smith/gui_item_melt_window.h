#pragma once

#include "gui/widgets/slots/gui_price.h"
#include "windows/smith/gui_smith_window.h"

/// The smith melts an item down into materials.
class GUIItemMeltWindow : public GUISmithWindow {
public:
    void Describe(engine::Fields& fields) override;

private:
    const CraftRecipe* find_recipe() override;
    void show_work() override;
    bool do_work() override;
    void show_yield();
    bool pay();
    std::vector<CountedItemData> give_yield() const;

    engine::Ref<GUIStarsItemSlot> itemIconSlot;   // above the crucible
    engine::Asset<engine::Sprite> randomGemIcon;  // the kind of a gem is drawn only at the melting
    Color randomGemColor;
    GUICraftPrice guiPrice;

    CraftPrice price;
};
