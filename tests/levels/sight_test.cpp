#include <gtest/gtest.h>

#include <array>
#include <glm/gtx/intersect.hpp>
#include <vector>

#include "core/documents.h"
#include "core/player_folder.h"
#include "engine/drawing/shape.h"
#include "engine/physics/physics.h"
#include "engine/scene/scene.h"
#include "game/start/game_system.h"
#include "levels/objects/level_trigger.h"
#include "rules/game_layer.h"
#include "support/started_game.h"

using namespace engine;

namespace {

/// What is drawn and tall enough to hide somebody.
class Screens {
public:
    Screens() {
        for (const Shape* shape : Scene::FindAll<Shape>()) {
            const Bounds box = shape->WorldBounds();
            if (box.Max().y < 0.5f) continue;
            Screen& screen = screens.emplace_back(Screen{box, {}});
            for (const ModelPart& part : shape->GetModel()->parts)
                for (const std::uint32_t index : part.indices)
                    screen.corners.push_back(shape->Object().ToWorld(part.vertices[index].position));
        }
    }

    /// How much of a fighter the player can't see while his hero stands a blow's length before him.
    float HiddenShare(Vec3 fighter) const {
        constexpr Vec3 kEye{0, 6.7f, -5.4f};
        int hidden = 0;
        for (const float height : {0.5f, 1.0f, 1.5f})
            for (const float side : {-0.2f, 0.0f, 0.2f}) {
                const Vec3 part = fighter + Vec3(side, height, 0);
                hidden += std::ranges::any_of(screens, [&](const Screen& screen) {
                    return screen.Covers(part, fighter + kEye - part);
                });
            }
        return static_cast<float>(hidden) / 9;
    }

private:
    struct Screen {
        Bounds box;
        std::vector<Vec3> corners;  // three for each triangle

        bool Covers(Vec3 from, Vec3 way) const {
            const Vec3 a = (box.Min() - from) / way, b = (box.Max() - from) / way;
            const Vec3 in = glm::min(a, b), out = glm::max(a, b);
            if (std::max({in.x, in.y, in.z}) > std::min({out.x, out.y, out.z})) return false;
            for (std::size_t i = 0; i < corners.size(); i += 3) {
                Vec2 place;
                float distance = 0;
                if (glm::intersectRayTriangle(from, way, corners[i], corners[i + 1], corners[i + 2], place,
                                              distance) &&
                    distance > 0)
                    return true;
            }
            return false;
        }
    };
    std::vector<Screen> screens;
};

/// The squares of the floor on which one can come to the middle.
std::vector<Vec3> floor_around_middle(float square) {
    constexpr int kSide = 57, kMiddle = kSide / 2;
    const auto place = [square](int x, int z) { return Vec3(x - kMiddle, 0, z - kMiddle) * square; };
    std::array<std::array<bool, kSide>, kSide> seen{};
    std::array<Collider*, 1> found{};
    std::vector<Vec3> floor;
    for (std::vector<std::array<int, 2>> open{{kMiddle, kMiddle - 4}}; !open.empty();) {
        const auto [x, z] = open.back();
        open.pop_back();
        if (x < 0 || z < 0 || x >= kSide || z >= kSide || std::exchange(seen[x][z], true)) continue;
        const Vec3 at = place(x, z);
        if (!Physics::OverlapCapsule(at + kUp * 0.35f, at + kUp * 1.5f, 0.3f, found, GameLayer::Obstacles)
                 .empty())
            continue;
        floor.push_back(at);
        open.insert(open.end(), {{x - 1, z}, {x + 1, z}, {x, z - 1}, {x, z + 1}});
    }
    return floor;
}

/// Bosses fight in halls of their own and before the ways out.
bool is_for_a_boss(const SceneObject& piece) {
    return piece.FindNamed("Boss") || piece.FindBelow<EndLevelTrigger>(Inactive::Included);
}

}  // namespace

TEST(Sight, NothingHidesABossFight) {
    const PlayerFolder player;
    GameSystem::StartSound();
    constexpr float kMost = 0.008f;  // of the floor: a tree in a corner is too much
    int halls = 0;
    for (const std::string& address : ShippedAddresses("Pieces")) {
        Scene::Reset();
        if (!is_for_a_boss(StartedGame::Place(address))) continue;
        const Screens screens;
        const std::vector<Vec3> floor = floor_around_middle(0.4f);
        float hidden = 0;
        for (const Vec3 place : floor) hidden += screens.HiddenShare(place);
        EXPECT_LT(hidden, kMost * static_cast<float>(floor.size())) << address;
        halls += floor.size() > 300;
    }
    Scene::Reset();
    EXPECT_GT(halls, 10);
}
