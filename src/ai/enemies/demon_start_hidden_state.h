#pragma once

#include "characters/states/start_hidden_state.h"

namespace engine {
class Shape;
}

/// How demons come: half a second after they are called they sink down from above, growing and glowing red.
class DemonStartHiddenState : public StartHiddenState {
public:
    /// Without its skin a demon only grows.
    DemonStartHiddenState(CharacterBase& owner, engine::Shape* skin);

    void Start() override;
    void Update() override;

protected:
    bool canEnd() const override;
    void endState() override;

private:
    void show_arrival() const;

    engine::Ref<engine::Shape> renderer;
    float timer = 0;
};
