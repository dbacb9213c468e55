#pragma once

#include "core/animations/fade_canvas_group_animation.h"
#include "core/texts/localized_text.h"
#include "engine/interface/control.h"
#include "engine/scene/component.h"
#include "events/event.h"

/// The main menu. It waits for the save game and then offers to go on or to begin.
/// Placeholder: the settings and the question before a new game have no windows yet, and the logo stands
/// still.
class MainScene : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;

private:
    void on_save_loaded();
    void retitle();

    engine::Ref<engine::Text> versionText;
    engine::Ref<engine::Button> newGameButton, continueButton;
    engine::Ref<engine::Text> newGameButtonText, continueButtonText;
    std::unique_ptr<AnimationBase> menuShowAnimation = std::make_unique<FadeCanvasGroupAnimation>();
    std::string logoAmbient;  // music
    GameEvent::EventConnections save_loaded_connection;
};
