#include <utility>

#include "ai/controllers/ai_character.h"
#include "characters/character_base.h"

CharacterBase* AICharacter::InteractedCharacter() const {
    return interactedCharacter;
}

void AICharacter::SetInteraction(IInteractable& target) {
    if (!character) return;
    SetInteractionSetup(&target, target.GetInteractionSetup(*character));
    SetAction(&target);
    interactable = &target;
}

void AICharacter::onAction(ActionResult result) {
    if (result == ActionResult::Started) actionData.State = ActionState::Doing;
}

void AICharacter::ResetAction() {
    actionData = {};
    Idle();
}

void AICharacter::SetInteractionSetup(IInteractable* target, const InteractionSetup& setup) {
    move_data.InteractableTarget = target;
    move_data.Setup = setup;
    move_data.State = MoveState::Ready;
}

void AICharacter::MoveTo(IInteractable* target, InteractionSetup setup, MovementMode mode,
                         OnAutoMovementEnd callback) {
    if (!character) return;
    if (moveState() == MoveState::Moving && move_data.Callback)
        std::exchange(move_data.Callback, {})(AutoMovementResult::Stop);
    move_data = {MoveState::Moving, setup, target, std::move(callback)};

    // The fighter outlives a cleared registry until the end of the frame.
    const auto on_end = [self = engine::Ref(this)](AutoMovementResult result) {
        if (self) self->on_move_end(result);
    };
    if (target)
        character->MoveTo(*target, setup.Distance, on_end, mode);
    else
        character->MoveTo(setup, on_end, mode);
}

void AICharacter::MoveTo(Vec3 point, OnAutoMovementEnd callback, MovementMode mode) {
    if (!character) return;
    const auto on_end = [self = engine::Ref(this),
                         callback = std::move(callback)](AutoMovementResult result) {
        if (self && callback) callback(result);
    };
    character->MoveTo(point, on_end, mode);
}

void AICharacter::on_move_end(AutoMovementResult result) {
    move_data.State = MoveState::Done;
    if (const auto callback = std::exchange(move_data.Callback, {})) callback(result);
    Idle();
}

void AICharacter::SetMove(Vec3 move_direction, Vec3 look_direction, MovementMode mode) {
    if (character) character->SetMove(move_direction, look_direction, mode);
}

void AICharacter::WaitMove() {
    if (moveState() == MoveState::Moving) move_data.State = MoveState::Wait;
}

void AICharacter::ResumeMove() {
    if (moveState() == MoveState::Wait) move_data.State = MoveState::Moving;
}

void AICharacter::ResetMove() {
    move_data.InteractableTarget = nullptr;
    move_data.Callback = {};
    move_data.State = MoveState::Unknown;
    if (!character) return;
    if (character->IsAutoMoving()) character->StopAutoMovement();
    if (character->IsMoving()) character->Idle();
}

void AICharacter::CalculatePathLength(Vec3 from, Vec3 to, const OnPathLengthCalculated& callback) const {
    if (!character) return callback(false, 0);
    character->CalculatePathLength(from, to, callback);
}
