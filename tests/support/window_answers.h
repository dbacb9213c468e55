#pragma once

#include <string_view>

class RunningGame;
namespace engine {
class SceneObject;
}

/// What the scripted player does at windows: he says yes, takes what he is offered, and goes on.
namespace WindowAnswers {

/// One click in the window that lies on top. Nothing while none can be clicked.
void Answer(RunningGame& game);

/// Presses its button, if that can be done yet. False when no advice stands before the dungeon.
bool LeaveAdvice(RunningGame& game);
/// With the mouse, in its middle. False when something else lies above it, or when it is switched off.
bool Click(RunningGame& game, const engine::SceneObject& control);

/// Puts on whatever in his bags is better than what he wears.
void WearTheBest();

}  // namespace WindowAnswers
