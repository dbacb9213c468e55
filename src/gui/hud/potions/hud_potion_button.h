#pragma once

#include <cstdint>

#include "core/animations/image_animations.h"
#include "engine/interface/canvas.h"
#include "engine/interface/pointer.h"
#include "engine/interface/text.h"

/// Lessons allow only one kind of press at a time.
enum class HUDPotionMode : std::int32_t { Normal, ShortClickTutorial, LongClickTutorial };

/// Shows the potion of one quick slot, and tells a tap from a long press.
class HUDPotionButton : public engine::Component,
                        public engine::IPressHandler,
                        public engine::IClickHandler,
                        public engine::IHoverHandler {
public:
    static constexpr std::int32_t kNoSlot = -1;

    /// The one under the pointer; null when there is none.
    static HUDPotionButton* CurrentSelected() { return current_selected; }

    void SetSlotIndex(std::int32_t index);
    std::int32_t SlotIndex() const { return slot_index; }
    std::int32_t Count() const { return last_count; }

    /// Without a slot it stays hidden.
    void Show();
    void Hide() { Object().SetActive(false); }
    /// Whether it answers.
    void SetActive(bool active);
    bool IsActive() const { return is_active; }
    void SetMode(HUDPotionMode value) { mode = value; }

    /// Gives way under the finger.
    void OnClick();
    /// Rests until it is made active again.
    void Cooldown();
    void SetCooldownTime(float seconds) { cooldownAnimation.SetDuration(seconds); }

    GameEvent::Event<>& EventPointerDown() { return event_pointer_down; }
    GameEvent::Event<>& EventPointerClick() { return event_pointer_click; }
    GameEvent::Event<>& EventLongClick() { return event_long_click; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;
    void Disabled() override;
    void PointerEntered(const engine::PointerEvent&) override;
    void PointerExited(const engine::PointerEvent&) override;
    void PointerPressed(const engine::PointerEvent&) override;
    void PointerReleased(const engine::PointerEvent&) override;
    void PointerClicked(const engine::PointerEvent&) override;

private:
    bool answers() const;
    void refresh();
    void update_long_click();
    float frame_time() const;
    void deselect();
    static void select(HUDPotionButton* button);

    static inline engine::Ref<HUDPotionButton> current_selected;

    engine::Ref<engine::Image> icon, overlayImage, background;
    engine::Ref<engine::Text> countText;
    Color normalColor, selectedColor;
    engine::Ref<engine::CanvasGroup> buttonGroup;
    ScaleAnimation buttonPressAnimation, iconPressAnimation;
    ImageFillAnimation cooldownAnimation;

    HUDPotionMode mode = HUDPotionMode::Normal;
    std::int32_t slot_index = kNoSlot;
    std::int32_t last_count = 0;
    bool is_active = true;
    bool is_hovered = false, is_down = false, is_long_click = false;
    float click_timer = 0;
    GameEvent::EventInvoker<> event_pointer_down, event_pointer_click, event_long_click;
};
