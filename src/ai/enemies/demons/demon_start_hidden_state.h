#pragma once

#include "characters/states/start_hidden_state.h"

namespace engine {
class Shape;
}

/// How demons come: a flash, and half a second later they sink down from above, growing and glowing red. They
/// save that up until their place is on the screen, unless they are roused before.
class DemonStartHiddenState : public StartHiddenState {
public:
    /// Without its skin a demon only grows.
    DemonStartHiddenState(CharacterBase& owner, engine::Shape* skin);

    void Start() override;
    void Update() override;

protected:
    void show_teleport_effect() override {}  // not yet
    bool canEnd() const override;
    void endState() override;

private:
    void show_arrival() const;

    engine::Ref<engine::Shape> renderer;
    bool is_arriving = false;
    float timer = 0;  // seconds since the flash
};
