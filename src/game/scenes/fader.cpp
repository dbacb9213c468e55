#include "game/scenes/fader.h"

#include "game/save/player_profile.h"
#include "levels/level.h"

void Fader::Describe(engine::Fields& fields) {
    fields("faderCanvas", faderCanvas);
    fields("fadeOutAnimation", fadeOutAnimation);
}

void Fader::Started() {
    Level* const level = Level::Instance();
    if (level ? level->IsGenerationComplete() : PlayerProfile::IsLoaded()) return fade_out();
    auto& ready = level ? level->EventGenerationComplete() : PlayerProfile::EventSaveLoaded();
    ready.Connect(connections, [this] { fade_out(); });
}

void Fader::Update() {
    fadeOutAnimation->Update();
}

void Fader::fade_out() {
    connections.DisconnectAll();  // the save game is loaded more than once
    fadeOutAnimation->EventAction().Connect(connections, [this](AnimationBase::AnimationAction action) {
        if (action == AnimationBase::AnimationAction::Ended && faderCanvas)
            faderCanvas->SetBlocksPointer(false);
    });
    fadeOutAnimation->Play();
}
