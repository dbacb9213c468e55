#include <gtest/gtest.h>

#include <array>
#include <set>
#include <string>
#include <vector>

#include "core/documents.h"
#include "engine/physics/physics.h"
#include "engine/scene/scene.h"
#include "game/start/game_system.h"
#include "levels/generation/cell_links.h"
#include "rules/game_layer.h"
#include "support/started_game.h"

using namespace engine;

namespace {

/// The floor of a room in small squares. Those on which the hero can stand form regions.
class FloorPlan {
public:
    static constexpr int kSide = 111;
    static constexpr float kSquare = 0.1f, kRadius = 0.3f;
    static constexpr LayerMask kSolid = [] {
        LayerMask solid = GameLayer::Obstacles;
        solid.bits |= LayerMask{GameLayer::VisibleObstacle}.bits;
        return solid;
    }();

    FloorPlan() {
        std::array<Collider*, 1> found{};
        for (int square = 0; square < kSide * kSide; ++square) {
            const Vec3 at = PlaceOf(square);
            is_free[square] =
                Physics::OverlapCapsule(at + kUp * 0.35f, at + kUp * 1.5f, kRadius, found, kSolid).empty();
        }
        for (int square = 0; square < kSide * kSide; ++square)
            if (is_free[square]) regions.push_back(flood(square));
        std::ranges::sort(regions, std::greater(), &std::vector<Vec3>::size);
    }

    static Vec3 PlaceOf(int square) {
        return Vec3(square % kSide - kSide / 2, 0, square / kSide - kSide / 2) * kSquare;
    }

    std::vector<std::vector<Vec3>> regions;  // the room itself, then its pockets

private:
    std::vector<Vec3> flood(int first) {
        std::vector<Vec3> region;
        is_free[first] = false;
        for (std::vector<int> open{first}; !open.empty();) {
            const int square = open.back(), x = square % kSide;
            open.pop_back();
            region.push_back(PlaceOf(square));
            for (const int next :
                 {x > 0 ? square - 1 : -1, x < kSide - 1 ? square + 1 : -1, square - kSide, square + kSide})
                if (next >= 0 && next < kSide * kSide && std::exchange(is_free[next], false))
                    open.push_back(next);
        }
        return region;
    }

    std::array<bool, kSide * kSide> is_free{};
};

Vec3 nearest(const std::vector<Vec3>& region, Vec3 to) {
    return std::ranges::min(region, {}, [&](Vec3 place) { return glm::distance(place, to); });
}

float distance_to(const std::vector<Vec3>& region, Vec3 place) {
    place.y = 0;
    return glm::distance(nearest(region, place), place);
}

void drive(Body& hero, Vec3 goal, float speed) {
    for (int step = 0; step < 75; ++step) {
        const Vec3 way = (goal - hero.Object().Position()) * Vec3(1, 0, 1);
        if (glm::length(way) < speed * Physics::kStep / 2) return;
        hero.SetVelocity(glm::normalize(way) * speed);
        Physics::BeginStep();
        Physics::Step();
    }
}

/// Most sets of chests have one there in some room.
constexpr Vec3 kCorner{4.2f, 0, 4.2f};

void place_chest_in_corner() {
    StartedGame::Place("Pieces/Chests/Regular", kCorner).SetRotation(LookRotation({-1, 0, -1}));
}

/// Where he could take a run-up at it, on each side.
std::vector<Vec3> run_ups(const std::vector<Vec3>& floor, Vec3 goal) {
    constexpr float kDistance = 0.85f, kNear = 0.15f;
    std::vector<Vec3> places = {nearest(floor, goal)};
    for (int angle = 0; angle < 360; angle += 45) {
        const Vec3 place = goal + kDistance * (FromEuler({0, angle, 0}) * kForward);
        if (distance_to(floor, place) < kNear) places.push_back(nearest(floor, place));
    }
    return places;
}

/// Gives the number of pockets that he was run and pushed at.
int try_pockets(const std::string& room, bool has_chest) {
    constexpr float kWalk = 2.25f, kRun = 3.75f, kPush = 7, kInside = 0.11f;
    const FloorPlan plan;
    SceneObject& hero = StartedGame::Place("Characters/FighterBody");
    hero.SetLayer(GameLayer::Player);
    int tried = 0;
    for (std::size_t i = 1; i < plan.regions.size(); ++i) {
        const auto &floor = plan.regions.front(), &pocket = plan.regions[i];
        const Vec3 inside =
            std::ranges::min(pocket, {}, [&](Vec3 place) { return distance_to(floor, place); });
        const Vec3 way_out = nearest(floor, inside);
        if (glm::distance(inside, way_out) > 1.5f) continue;
        ++tried;
        const bool is_at_chest = has_chest && glm::distance(inside, kCorner) < 2;
        for (const Vec3 outside : is_at_chest ? run_ups(floor, inside) : std::vector{way_out})
            for (const float speed : {kRun, kPush}) {
                hero.SetPosition(outside);
                drive(*hero.Find<Body>(), inside, speed);
                if (distance_to(pocket, hero.Position()) > kInside) continue;
                drive(*hero.Find<Body>(), way_out, kWalk);
                EXPECT_LT(distance_to(floor, hero.Position()), kInside)
                    << room << " keeps him at " << inside.x << " " << inside.z;
            }
    }
    return tried;
}

}  // namespace

/// Each takes every eighth room, so that several can run at a time.
class RoomPockets : public testing::TestWithParam<std::size_t> {};
INSTANTIATE_TEST_SUITE_P(Shipped, RoomPockets, testing::Range<std::size_t>(0, 8));

TEST_P(RoomPockets, WhereTheHeroGetsInHeGetsOut) {
    const PlayerFolder player;
    GameSystem::StartSound();
    const std::set<std::string> all = ShippedAddresses("Pieces");
    const std::vector<std::string> rooms(all.begin(), all.end());
    int tried = 0;
    for (std::size_t i = GetParam(); i < rooms.size(); i += 8)
        for (const auto& [sides, has_chest] : {std::pair("0000", true), {"1111", false}}) {
            Scene::Reset();
            auto* const links = StartedGame::Place(rooms[i]).Find<LinkCellLinks>();
            if (!links) break;
            links->SetConnectionTypes(sides);
            if (has_chest) place_chest_in_corner();
            tried += try_pockets(rooms[i], has_chest);
        }
    Scene::Reset();
    EXPECT_GT(tried, 0);
}

TEST(Pockets, NobodyIsPushedBehindTheChestInACorner) {
    const PlayerFolder player;
    GameSystem::StartSound();
    Scene::Reset();
    StartedGame::Place("Pieces/Canyon/RoomEnd").Find<LinkCellLinks>()->SetConnectionTypes("0000");
    place_chest_in_corner();
    SceneObject& hero = StartedGame::Place("Characters/FighterBody");
    hero.SetLayer(GameLayer::Player);
    const Vec3 corner{5.3f, 0, 5.3f};
    for (const Vec3 beside : {Vec3(2.5f, 0, 5.2f), Vec3(5.2f, 0, 2.5f)}) {
        hero.SetPosition(beside);
        drive(*hero.Find<Body>(), corner, 7);
        EXPECT_GT(glm::distance(hero.Position(), corner), 1);
    }
    Scene::Reset();
}
