#include <gtest/gtest.h>

#include <vector>

#include "characters/movement/world.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "engine/drawing/sprite_shape.h"
#include "engine/physics/body.h"
#include "support/started_game.h"

using namespace engine;

namespace {

struct Movement : testing::Test, StartedGame {
    Movement() { AddFloor(); }
    ~Movement() override { EXPECT_EQ(Errors(), ""); }

    OnAutoMovementEnd Note() {
        return [this](AutoMovementResult result) { results.push_back(result); };
    }
    std::vector<AutoMovementResult> results;
};

}  // namespace

TEST_F(Movement, TenMetresTakeTheSameTimeAtAnyFrameRate) {
    Player& hero = AddHero();
    for (const float rate : {20.f, 60.f, 144.f}) {
        SCOPED_TRACE(rate);
        hero.Teleport(Vec3(0), kForward);
        Press(Key::W);
        float seconds = 0;
        for (; hero.Position().z < 10 && seconds < 8; seconds += 1 / rate) Step(1 / rate);
        Release(Key::W);
        EXPECT_NEAR(seconds, 5.6f, 0.15f);
    }
}
