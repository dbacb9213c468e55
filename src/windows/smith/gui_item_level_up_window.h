#pragma once

#include "gui/widgets/slots/gui_price.h"
#include "windows/smith/gui_smith_window.h"

/// The smith raises an item by one level, for gold and materials.
class GUIItemLevelUpWindow : public GUISmithWindow {
public:
    void Describe(engine::Fields& fields) override;

private:
    const CraftRecipe* find_recipe() override;
    void show_work() override;
    bool do_work() override;
    void show_before_and_after();
    void show_growing_effects();

    engine::Ref<engine::Text> levelBeforeText, infoBeforeText, effectsBeforeText;
    engine::Ref<engine::Text> levelAfterText, infoAfterText, effectsAfterText;
    engine::Ref<engine::Image> damageBeforeIcon, damageAfterIcon;
    engine::Asset<engine::Sprite> damageSprite, defenceSprite;
    GUIPrice price;

    Price recipe_price;
    std::uint64_t new_level = 0;
};
