#pragma once

#include <functional>

class ItemData;
class RunningGame;
namespace engine {
class SceneObject;
}

/// What the scripted player does at windows, with the mouse and the keys: he says yes, takes what he is
/// offered, and goes on.
namespace WindowAnswers {

/// One click in the window that lies on top. Nothing while none can be clicked. Dead, he accepts the loss.
void Answer(RunningGame& game);
void Escape(RunningGame& game);

/// Presses its button, if that can be done yet. False when no advice stands before the dungeon.
bool LeaveAdvice(RunningGame& game);
/// For diamonds when he has enough, else for an ad. False when neither is offered.
bool GetUp(RunningGame& game);

using Taste = std::function<bool(const ItemData&)>;
/// Whether he can wear it, and it is worth more than what he wears in its place.
bool IsBetter(const ItemData& item);
/// In the inventory he puts on what is better, and throws away cheap things while his load hinders him. False
/// when a click could not be made; what is open then stays open.
bool WearTheBest(RunningGame& game, const Taste& is_better = IsBetter);

/// Turns the wheel until the list that holds it shows it.
void ScrollTo(RunningGame& game, const engine::SceneObject& control);
/// With the mouse, in its middle. False when something else lies above it, or when it is switched off.
bool Click(RunningGame& game, const engine::SceneObject& control);

}  // namespace WindowAnswers
