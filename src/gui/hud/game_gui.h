#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "gui/front/game_gui_base.h"

/// The HUD of dungeon and arena: health and stamina, the buttons, the stick, the flashes at the screen's
/// edge, the arrows and marks of the lessons. Without one its static operations do nothing.
class GameGUI : public GameGUIBase {
public:
    /// The places at which a help bubble can point.
    enum class HelpMessageMode : std::int32_t {
        Inventory,
        Buffs,
        Collect,
        Attack,
        Block,
        InventoryPotions,
        InventoryLeftPart,
        InventoryRightPart,
        QuickHPPotionSet,
        QuickSlot1PotionSet,
        InventoryClose,
        PotionButton,
        OtherPotionsSlots,
        HPPotionSlot,
        PotionSlot1,
        OtherQuickPotion1,
    };

    /// From 0 to 1; a full bar hides.
    static void SetPlayerStaminaValue(float value);
    static void PlayHitAnimation();
    static void PlayPoisonedAnimation();
    static void PlayHealAnimation();
    static void PlayDrinkPotionAnimation();

    static void ShowMapButton();
    static void HideMapButton();
    static void ShowCollectButton();
    static void HideCollectButton();
    static void ShowAttackButton();
    static void HideAttackButton();
    static void ShowBlockButton();
    static void HideBlockButton();
    static void ShowPotionButton();
    static void HidePotionButton();
    static void SetHUDInteractable(bool interactable);

    /// At a pixel; at zero it takes its own place.
    static void ShowMoveStick(Vec2 position = Vec2(0));
    static void HideMoveStick();
    /// The knob's place from the middle: in pixels, or in parts of the radius.
    static void SetMoveStickPosition(Vec2 position);
    static void SetMoveStickNormalizedPosition(Vec2 position);
    static bool MoveStickInMaxCircle();
    static float MoveStickMaxCircleRadius();

    // For the lessons.
    static void ShowButtonHelpMessage(std::string_view text_key, HelpMessageMode mode, bool show_button);
    static void HideHelpMessageAttentionMark(HelpMessageMode mode);
    static void ShowRightArrow();
    static void HideRightArrow();
    static void ShowLeftArrow();
    static void HideLeftArrow();
    /// Both then stand that way from the middle of the screen, and point there; up is (0, 1).
    static void AimArrows(Vec2 direction);
    /// Null without a HUD.
    static GameEvent::Event<>* EventCollectButtonClick();
    static GameEvent::Event<>* EventBlockButtonClick();

    GameGUI();
    ~GameGUI() override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;

protected:
    void showHud() override;
    void hideHud() override;
    void addAttentionMark(GUIAttentionMark& mark) override;
    void removeAttentionMark(GUIAttentionMark& mark) override;
    void updatePlayerHP() override;

private:
    struct Parts;
    /// Those of the level's HUD; null without one.
    static Parts* current();

    std::unique_ptr<Parts> parts;
};
