#pragma once

#include "engine/scene/component.h"

/// The place where the player fights: a dungeon or the arena.
/// Placeholder: it only says how the fight stands, and no scene has one.
class Level : public engine::Component {
public:
    enum class LevelState { Loading, InProgress, Win, Lose };

    /// Null in the town and in the menus.
    static Level* Instance() { return instance; }

    LevelState levelState = LevelState::Loading;

    void Created() override { instance = this; }
    void Destroyed() override {
        if (instance == this) instance = nullptr;
    }

private:
    static inline Level* instance = nullptr;
};
