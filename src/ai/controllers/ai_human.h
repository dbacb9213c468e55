#pragma once

#include "ai/controllers/ai_character.h"

class HumanAI;

/// The mind of a human enemy. He can block, and he joins a fight that he hears.
class AIHuman : public AICharacter {
public:
    /// Null when the fighter is none.
    HumanAI* Human() const;

    CharacterBase* CurrentCharacter() const override;
    void SetCurrentCharacter(CharacterBase* fighter) override;
    void SetGodModeEnabled(bool enabled) override;
    void StartBlock() override;
    void EndBlock() override;
    int MaxComboHits() const override { return 3; }

protected:
    void onSignal(AISignalType signal) override;

private:
    engine::Ref<HumanAI> human;
};
