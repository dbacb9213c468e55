/*
 * Lists the items just received and lets them appear in turn, with the take button last. Show
 * opens the window, fills the slots, resets the scrolling and starts the sequence, which onUpdate
 * then carries forward. Only the slots that fit on the screen are animated; the rest of a long
 * list is reached by scrolling.
 */
#include "windows/offers/gui_items_dropped_window.h"

#include <algorithm>

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_lists.h"

void GUIItemsDroppedWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("scrollRect", scrollRect);
    fields("takeButton", takeButton);
    fields("slotsContainer", slotsContainer);
    fields("slotPrefab", slotPrefab);
    fields("slots", slots);
    fields("slotShowDelay", slotShowDelay);
    fields("takeButtonAnimation", takeButtonAnimation);
}

void GUIItemsDroppedWindow::Init() {
    GUIWindow::Init();
    on_click(takeButton, [this] { Hide(); });
    // Only slots already bound at this point get a sound, ten at most. The handler keeps an index,
    // not a reference to the element, because the vector may grow later and move its elements.
    for (std::size_t i = 0; i < std::min(slots.size(), kSlotsAtScreen); ++i) {
        if (!slots[i]->ShowAnimation()) continue;
        slots[i]->ShowAnimation()->EventAction().Connect(
            connections, [this, i](AnimationBase::AnimationAction action) {
                if (action == AnimationBase::AnimationAction::Started) slots[i]->PlayItemSound();
            });
    }
}

void GUIItemsDroppedWindow::Show(const std::vector<CountedItemData>& items) {
    Show();
    GUIParts::SetShown(takeButton, true);
    GUIParts::FillContainer(slotsContainer, slotPrefab, slots, items.size(),
                            [&items](GUILootSlot& slot, std::size_t i) { slot.SetItem(items[i]); });
    scroll_to_start(items.size());
    play_sequence(items.size());
}

void GUIItemsDroppedWindow::Hide() {
    GUIWindow::Hide();
    // Item details don't stay open after the list is gone.
    GameGUIBase::HideItemInfoWindow();
}

void GUIItemsDroppedWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, takeButton);
}

void GUIItemsDroppedWindow::scroll_to_start(std::size_t dropped_count) {
    if (!scrollRect || !scrollRect->Content()) return;
    // Ten items still fit, so scrolling is switched off and the content goes back to its origin.
    // From eleven on, scrolling is enabled and starts at the beginning of the list.
    const bool is_long = dropped_count > kSlotsAtScreen;
    scrollRect->SetEnabled(is_long);
    if (is_long)
        scrollRect->SetNormalizedPosition({0, 1});
    else
        scrollRect->Content()->SetAnchoredPosition({0, 0});
}

void GUIItemsDroppedWindow::play_sequence(std::size_t dropped_count) {
    constexpr auto kForward = AnimationContainer::PlayMode::Forward;
    // Without this, the animations of the previous list would still be in the container.
    show_window_animation.Clear();
    // The third bound leaves out slots that a longer list has left behind. The animations run in
    // parallel with growing delays: for 3 items and a slotShowDelay of 0.2, they start at 0, 0.2
    // and 0.4 seconds.
    for (std::size_t i = 0; i < std::min({slots.size(), kSlotsAtScreen, dropped_count}); ++i)
        if (AnimationBase* const animation = slots[i]->ShowAnimation())
            show_window_animation.AddAnimation(*animation, kForward,
                                               AnimationContainer::PlaySequence::Parallel,
                                               slotShowDelay * static_cast<float>(i));
    show_window_animation.AddAnimation(takeButtonAnimation, kForward,
                                       AnimationContainer::PlaySequence::InSeries);
    // Slots that are still waiting out their delay must not be seen in their final state, so the
    // start values are set before playing.
    show_window_animation.ToStartValues();
    show_window_animation.Play();
}
