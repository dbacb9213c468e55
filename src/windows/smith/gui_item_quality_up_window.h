#pragma once

#include "engine/interface/canvas.h"
#include "windows/smith/gui_smith_window.h"

/// The smith improves an item for diamonds, materials and perhaps a gem of the player's choice: it gets one
/// more effect and the next quality. An epic item turns into its next form, which is rolled at each `Show`.
class GUIItemQualityUpWindow : public GUISmithWindow {
public:
    void Init() override;
    void Describe(engine::Fields& fields) override;

private:
    const CraftRecipe* find_recipe() override;
    void show_work() override;
    bool do_work() override;

    void show_next_quality();
    void show_next_form();
    void offer_gems();
    void step_gem(int step);
    std::uint64_t gem_level() const { return recipe ? recipe->GemLevel() : 0; }
    /// As it lies in the bag now. Null when there is none.
    std::shared_ptr<ItemData> chosen_gem() const;
    void add_effect();
    void replace_by_next_form();

    engine::Ref<engine::SceneObject> normalLayout, epicLayout;
    engine::Ref<engine::Text> qualityBeforeText, qualityAfterText, randomEffectText;
    engine::Ref<GUIStarsItemSlot> itemBeforeSlot, itemAfterSlot;
    engine::Ref<engine::Text> formBeforeText, formAfterText;  // level and damage
    engine::Ref<engine::Text> diamondCount;
    engine::Ref<engine::CanvasGroup> gemChoice;  // pale when the recipe needs no gem
    engine::Ref<GUITripleStateButton> leftArrow, rightArrow;
    engine::Ref<engine::Image> gemSlotBackgroundImage;
    engine::Ref<GUIStarsItemSlot> gemSlot;

    Color default_count_color{1, 1, 1, 1};
    Price recipe_price;
    std::shared_ptr<ItemData> epic_improve_item;  // null for any other item
    std::vector<std::shared_ptr<ItemData>> gems;  // one of each kind
    std::size_t current_gem = 0;
};
