/*
 * Fades its cover away as soon as the scene is ready and then lets the pointer through. Readiness
 * is asked for first and waited for only if it is still to come.
 */
#include "game/scenes/fader.h"

#include "levels/level.h"
#include "rules/game_state.h"

void Fader::Describe(engine::Fields& fields) {
    fields("faderCanvas", faderCanvas);
    fields("fadeOutAnimation", fadeOutAnimation);
}

void Fader::Started() {
    Level* const level = Level::Instance();
    if (level ? level->IsGenerationComplete() : GameState::IsSaveLoaded()) return fade_out();
    auto& ready = level ? level->EventGenerationComplete() : GameState::EventSaveLoaded();
    ready.Connect(connections, [this] { fade_out(); });
}

void Fader::Update() {
    fadeOutAnimation->Update();
}

void Fader::fade_out() {
    connections.DisconnectAll();  // the save game is loaded more than once
    // Connected after DisconnectAll, which would drop this handler too, and before Play, so that
    // it hears the whole animation.
    fadeOutAnimation->EventAction().Connect(connections, [this](AnimationBase::AnimationAction action) {
        if (action == AnimationBase::AnimationAction::Ended && faderCanvas)
            faderCanvas->SetBlocksPointer(false);
    });
    fadeOutAnimation->Play();
}
