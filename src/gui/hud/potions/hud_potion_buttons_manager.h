#pragma once

#include <cstddef>
#include <span>
#include <vector>

#include "gui/hud/potions/hud_potion_button.h"

/// The potions of the HUD. A tap on the main button drinks a healing potion; holding it unfolds a button for
/// each other quick slot that has some. After a drink all rest for a moment.
class HUDPotionButtonsManager : public engine::Component {
public:
    using Mode = HUDPotionMode;

    static void SetMode(Mode mode);
    /// The others have unfolded. Null without a HUD.
    static GameEvent::Event<>* EventAdditionalShow();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;

private:
    void assign_slots();
    void unfold();
    void fold();
    void on_tap(HUDPotionButton& button);
    void update_cooldown();
    void update_folding();
    HUDPotionButton& main_button() const { return *buttons.front(); }
    std::span<const engine::Ref<HUDPotionButton>> additional_buttons() const {
        return std::span(buttons).subspan(1);
    }

    static inline engine::Ref<HUDPotionButtonsManager> instance;

    std::vector<engine::Ref<HUDPotionButton>> buttons;  // the main one first

    Mode mode = Mode::Normal;
    bool is_additional_buttons_shown = false;
    // Seconds that are left.
    float additional_hide_timer = 0, click_disable_timer = 0;
    GameEvent::EventInvoker<> event_additional_show;
};
