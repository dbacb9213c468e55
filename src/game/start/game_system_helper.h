#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "events/event.h"
#include "gui/input/game_controls.h"

/// Every scene of the game has exactly one, as its first object: it starts the game, steps it while the scene
/// lives, and says which touches count there.
class GameSystemHelper : public engine::Component {
public:
    static constexpr int kRank = -3000;  // before everything else in the scene

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;
    void DrawOverlay() override;
    void Destroyed() override;

private:
    struct EnableGameTouch {
        TouchAction touch = TouchAction::Move;
        bool enabled = false;

        void Describe(engine::Fields& fields);
    };

    std::vector<EnableGameTouch> enableGameTouches;  // others stay as the last scene left them
};
