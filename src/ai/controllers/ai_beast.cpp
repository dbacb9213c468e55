/*
 * Keeps typed references to the fighter beside the base class's own, filled by dynamic_cast, so
 * that orders only a beast or a flyer understands do nothing for other fighters.
 */
#include "ai/controllers/ai_beast.h"

#include "ai/enemies/demons/fly_beast_ai.h"

CharacterBase* AIBeast::CurrentCharacter() const {
    return beast.Get();
}

// A fighter of another kind leaves `beast` null, and `CurrentCharacter` then answers null although
// the base still holds him.
void AIBeast::SetCurrentCharacter(CharacterBase* fighter) {
    AICharacter::SetCurrentCharacter(fighter);
    beast = dynamic_cast<BeastAI*>(fighter);
}

void AIBeast::SetGodModeEnabled(bool enabled) {
    if (beast) beast->SetGodModeState(enabled);
}

void AIFlyBeast::SetFlyBeastMode(FlyBeastMode mode) {
    if (fly_beast && fly_beast->FlyMode() != mode) fly_beast->SetFlyBeastMode(mode, false);
}

bool AIFlyBeast::HiddenCorrectHeight() {
    return fly_beast && fly_beast->HiddenCorrectHeight();
}

void AIFlyBeast::SetCurrentCharacter(CharacterBase* fighter) {
    AIBeast::SetCurrentCharacter(fighter);
    fly_beast = dynamic_cast<FlyBeastAI*>(fighter);
}
