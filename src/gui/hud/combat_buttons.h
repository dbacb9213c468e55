#pragma once

#include <vector>

#include "core/animations/value_animations.h"
#include "engine/interface/image.h"
#include "gui/widgets/gui_callback_button.h"
#include "rules/item_type.h"

/// A button of the fight: it and its sign give way under the finger.
class GUIFightButton : public GUICallbackButton {
public:
    void OnButtonDown() override;
    void DoTransition(State state) override;

    void Describe(engine::Fields& fields) override;
    void Update() override;

private:
    void play_press();

    ScaleAnimation buttonPressAnimation, iconPressAnimation;
};

/// Shows the kind of weapon in the hero's hand.
class GUIAttackButton : public GUIFightButton {
public:
    /// Null without a HUD, as for the other two.
    static GUIAttackButton* Instance() { return instance; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;

private:
    struct WeaponIcons {
        ::WeaponType WeaponType = ::WeaponType::Unknown;
        engine::Asset<engine::Sprite> Icon;

        void Describe(engine::Fields& fields);
    };

    void show_weapon();

    static inline engine::Ref<GUIAttackButton> instance;

    engine::Ref<engine::Image> weaponImage;
    std::vector<WeaponIcons> icons;  // the first also stands for kinds without one
};

class GUIBlockButton : public GUIFightButton {
public:
    static GUIBlockButton* Instance() { return instance; }

    void Created() override;

private:
    static inline engine::Ref<GUIBlockButton> instance;
};

/// Uses what the selector has picked, and sleeps while there is nothing.
class GUICollectButton : public GUICallbackButton {
public:
    static GUICollectButton* Instance() { return instance; }

    /// Once for each press or click that it answers, just before the thing is used: a window that opens then
    /// would swallow the click.
    GameEvent::Event<>& EventUsed() { return event_used; }

    void OnButtonDown() override;
    void DoTransition(State state) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void use();

    static inline engine::Ref<GUICollectButton> instance;

    engine::Ref<engine::Button> collectButton;
    ScaleAnimation buttonPressAnimation, buttonActivateAnimation;
    bool interactable = false;
    bool is_press_used = false;  // its click must not open the same door with a second key
    GameEvent::EventInvoker<> event_used;
};
