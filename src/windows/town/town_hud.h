#pragma once

#include <memory>

#include "core/animations/animation_base.h"
#include "engine/interface/control.h"
#include "engine/interface/text.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_slider.h"

/// What only the town lays over its street: the purse, four buttons and the hint how to walk. It also fills
/// the health bar in the inventory.
class TownHud {
public:
    /// It fades in and out, and dips when it is pressed.
    struct Button {
        engine::Ref<engine::Button> button;
        std::unique_ptr<AnimationBase> showAnimation, pressAnimation;
        GameEvent::EventInvoker<> event_click;  // after its window has opened

        void Show() const;
        void Hide() const;
        void Describe(engine::Fields& fields);
    };

    void Init();
    void OnSaveLoaded();
    void Update();

    /// Those that are not locked.
    void ShowButtons() const;
    void HideButtons() const;
    void SetSwipeShown(bool shown) const;
    void UpdatePlayerHP();

    void Describe(engine::Fields& fields);

    Button skills, chest, magicChest, iapStore;

private:
    void on_click(Button& pressed, void (*open_window)());
    void show_purse() const;

    engine::Ref<engine::Text> goldText, diamondsText;
    GUISlider inventoryHpSlider;
    engine::Ref<engine::Text> inventoryHpText;
    std::unique_ptr<AnimationBase> tutorialSwipeShowAnimation;
    GameEvent::EventConnections connections;
};
