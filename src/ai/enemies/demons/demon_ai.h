#pragma once

#include "ai/enemies/beast_ai.h"

namespace engine {
class Shape;
}

/// A tall demon, who comes down from above and strikes few blows.
class DemonAI : public GroundBeastAI {
public:
    int NumComboHits() const override { return 2; }
    float AnimationMoveSpeedMultiplier() const override { return Speed() * moveAnimationMultiplier; }
    ItemSoundMaterial GetWeaponSoundMaterial() const override { return ItemSoundMaterial::DemonFist; }

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    engine::Ref<engine::Shape> demonRenderer;
    float moveAnimationMultiplier = 1;
};
