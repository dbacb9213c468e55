#pragma once

#include "gui/widgets/gui_interactable_button.h"
#include "town/arena/arena_manager.h"

/// The card of one kind of fight: what it costs, and how often it can still be had.
class GUIStartFightButton : public GUIInteractableButton {
public:
    void Show() override;
    using GUIInteractableButton::Show;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    ArenaManager::FightDifficulty difficulty = ArenaManager::FightDifficulty::Warmup;
    engine::Ref<engine::SceneObject> currencyObject;
    engine::Ref<engine::Text> betText, levelText, attemptsText;
    engine::Ref<engine::Button> infoButton;
    engine::Ref<engine::SceneObject> spentShade;  // lies over the card while no attempt is left
};
