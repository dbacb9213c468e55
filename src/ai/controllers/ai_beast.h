#pragma once

#include "ai/controllers/ai_character.h"
#include "ai/enemies/demons/fly_beast_mode.h"

class BeastAI;
class FlyBeastAI;

/// The mind of anything that is no human.
class AIBeast : public AICharacter {
public:
    CharacterBase* CurrentCharacter() const override;
    void SetCurrentCharacter(CharacterBase* fighter) override;
    void SetGodModeEnabled(bool enabled) override;

private:
    engine::Ref<BeastAI> beast;
};

/// The mind of a beast that can take off and land.
class AIFlyBeast : public AIBeast {
public:
    void SetFlyBeastMode(FlyBeastMode mode);
    /// Lowers it by one frame's step from where it hid. False once it is at the height of its flight.
    bool HiddenCorrectHeight();

    CharacterBase* CurrentCharacter() const override { return AICharacter::CurrentCharacter(); }
    void SetCurrentCharacter(CharacterBase* fighter) override;

private:
    engine::Ref<FlyBeastAI> fly_beast;
};
