#pragma once

#include <string>
#include <vector>

#include "core/animations/fade_canvas_group_animation.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/text.h"
#include "gui/widgets/gui_interactable_button.h"

/// The story before the game: some pictures, a line under each. A click offers to skip it. Both its end and
/// skipping lead into the intro level.
class IntroMovie : public engine::Component {
public:
    void ToLevel();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    struct Picture {
        engine::Ref<engine::SceneObject> stage;  // with its own camera
        std::string textKey;

        void Describe(engine::Fields& fields);
    };

    void on_tap();
    void play();

    engine::Ref<engine::Button> background;
    engine::Ref<GUIInteractableButton> skipButton;
    FadeCanvasGroupAnimation skipShowAnimation;

    std::vector<Picture> pictures;
    engine::Ref<engine::Text> caption;
    engine::Ref<engine::CanvasGroup> cover;          // black between two pictures
    float pictureDuration = 5, fadeDuration = 0.7f;  // seconds
    float cameraSpeed = 0.08f;                       // metres a second, forwards
    std::string ambientSound;                        // music

    float time = 0;
    bool has_ended = false;
};
