#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/animations/fade_canvas_group_animation.h"
#include "core/animations/image_animations.h"
#include "engine/interface/image.h"
#include "gui/widgets/gui_interactable_button.h"

class Level;

/// Stands before every dungeon with its picture and a piece of advice. The game is paused until the dungeon
/// is built and the player goes in. It belongs to the scene loader and outlives the scenes.
class GUIAdviceScreen : public engine::Component {
public:
    /// Nothing outside of levels. A second call starts it again.
    void Show();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    enum class State : std::int32_t { StartUnfade, EndFade, EndUnfade };

    void change_advice(int direction);
    void on_level_ready();
    void on_dungeon_button_click();
    void on_black_image_animation(AnimationBase::AnimationAction action);
    void put_away();

    engine::Ref<engine::SceneObject> elementsContainer;
    engine::Ref<engine::Image> backgroundImage, blackImage;
    engine::Ref<engine::Text> text, levelTitle;
    Color adviceTitleColor{1, 0.92156863f, 0.015686275f, 1};
    engine::Ref<GUIButtonBase> leftButton, rightButton;
    engine::Ref<GUIInteractableButton> toDungeonButton;
    ImageAlphaAnimation blackAnimation;
    FadeCanvasGroupAnimation backgroundImageAnimation;
    ScaleAnimation toDungeonButtonShowAnimation;

    State state = State::EndUnfade;
    float show_delay_timer = 0;  // seconds
    std::vector<std::string> advice_keys;
    int current_advice = -1;
    engine::Ref<Level> level;
    GameEvent::EventConnections level_generation_complete_connection;
};
