#pragma once

#include <cstddef>
#include <vector>

#include "core/animations/animation_container.h"
#include "core/animations/value_animations.h"
#include "engine/interface/scroll_view.h"
#include "engine/templates/template.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/slots/gui_loot_slots.h"

/// What the player has just got from a pack or a chest, one thing after another. It is his already.
class GUIItemsDroppedWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show(const std::vector<CountedItemData>& items);
    using GUIWindow::Hide;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    static constexpr std::size_t kSlotsAtScreen = 10;

    void onUpdate() override { show_window_animation.Update(); }
    void scroll_to_start(std::size_t dropped_count);
    void play_sequence(std::size_t dropped_count);

    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<GUIInteractableButton> takeButton;
    engine::Ref<engine::SceneObject> slotsContainer;
    engine::Asset<engine::Template> slotPrefab;
    std::vector<engine::Ref<GUILootSlot>> slots;  // those of the layout appear with a sound; more are made
    float slotShowDelay = 0;                      // seconds
    ScaleAnimation takeButtonAnimation;

    AnimationContainer show_window_animation;
};
