#include "ai/controllers/ai_human.h"

#include "ai/enemies/human_ai.h"

HumanAI* AIHuman::Human() const {
    return human;
}

CharacterBase* AIHuman::CurrentCharacter() const {
    return Human();
}

void AIHuman::SetCurrentCharacter(CharacterBase* fighter) {
    AICharacter::SetCurrentCharacter(fighter);
    human = dynamic_cast<HumanAI*>(fighter);
}

void AIHuman::SetGodModeEnabled(bool enabled) {
    if (human) human->SetGodModeState(enabled);
}

void AIHuman::StartBlock() {
    if (human) human->StartBlock();
}

void AIHuman::EndBlock() {
    if (human) human->EndBlock();
}

void AIHuman::onSignal(AISignalType signal) {
    if (signal != AISignalType::FightSound) return AICharacter::onSignal(signal);
    CharacterBase* const sender = InteractedCharacter();
    SetBattleTarget(sender);
    if (sender && sender->CurrentBattle()) sender->CurrentBattle()->AddFun(1);
}
