#include <gtest/gtest.h>

#include <bit>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/save/binary_unit.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite_shape.h"
#include "engine/interface/interface.h"
#include "engine/scene/scene.h"
#include "gui/map/fog_mask.h"
#include "gui/map/game_map.h"
#include "levels/level.h"
#include "levels/objects/door.h"
#include "rules/game_flow.h"
#include "rules/game_layer.h"
#include "save/save_blocks.h"
#include "support/running_game.h"
#include "support/started_game.h"

using namespace engine;

namespace {

struct Map : testing::Test {
    Map() { game.SkipLessons(); }

    static int OpenPixels() {
        BinaryUnit unit(BinaryUnitType::GameMap);
        GameMap::Save(unit);
        int count = 0;
        for (const std::uint8_t bits : unit.Stream().GetBytes()) count += std::popcount(bits);
        return count;
    }
    void Walk(Vec3 way, Vec3 look) {
        GamePlayer::Player()->Teleport(GamePlayer::Player()->Position() + way, look);
        game.Run(0.2f);
    }

    RunningGame game;
};

TEST_F(Map, KeepsTheHerosPlaceBelowHisArrow) {
    game.Enter(2);
    Walk({2, 0, 1}, kRight);
    const Vec2 in_picture =
        Scene::FindNamed("MapCamera")->Find<Camera>()->WorldToViewport(GamePlayer::Player()->Position());
    const SceneObject& map = Scene::FindAll<GameMap>().at(0)->Object();
    const Rect picture = Rectangle::For(*map.FindNamed("Picture")).ScreenRect();
    const SceneObject& arrow = map.FindBelow<PlayerMapDirection>()->Object();
    const Vec2 on_screen = Vec2(picture.x, picture.y) + in_picture * picture.width;
    EXPECT_LT(glm::distance(on_screen, Vec2(arrow.Position())), 1);
    EXPECT_NEAR(arrow.Up().x, 1, 0.01);
}

TEST_F(Map, ItsFogIsKeptWithTheRunAndClosesForANewOne) {
    game.Enter(2);
    game.Run(0.2f);
    const int at_start = OpenPixels();
    Walk({3, 0, 0}, kRight);
    Walk({-3, 0, 0}, kRight);
    const int explored = OpenPixels();
    EXPECT_GT(explored, at_start);
    PlayerProfile::SaveGame();

    game.Relaunch();
    game.Continue();
    game.Run(0.2f);
    EXPECT_EQ(OpenPixels(), explored);
    GameFlow::ClearLevelProgress(true);
    game.Enter(2);
    game.Run(0.2f);
    EXPECT_EQ(OpenPixels(), at_start);
}

TEST_F(Map, LosesADoorAsSoonAsItBeginsToOpen) {
    game.Enter(2);
    const auto parts_on_map = [](const SceneObject& door) {
        const auto is_on_map = [](const Component* part) {
            return part->Object().Layer() == GameLayer::Door || part->Object().Layer() == GameLayer::Minimap;
        };
        return std::ranges::count_if(door.FindAllBelow<Shape>(), is_on_map) +
               std::ranges::count_if(door.FindAllBelow<SpriteShape>(), is_on_map);
    };
    for (const char* address : {"Pieces/Parts/Gate", "Pieces/Parts/Grate"}) {
        const SceneObject& door = StartedGame::Place(address);
        EXPECT_GT(parts_on_map(door), 0) << address;
        door.Find<Door>()->StartInteraction(nullptr);
        EXPECT_EQ(parts_on_map(door), 0) << address;
    }
}

TEST_F(Map, IsDrawnAnewWhenTheBarsOfABossesHallRiseAndWhenTheyGo) {
    const SceneObject& gate = *game.Enter(20).Object().FindNamed("HallGate");
    auto& walls = *Scene::FindNamed("MapCamera")->FindChild("Walls")->Find<Camera>();
    walls.SetTarget(nullptr);  // each drawing gives it back
    GamePlayer::Player()->Teleport(gate.FindChild("Inside")->Position(), kRight);
    game.Run(0.2f);
    EXPECT_TRUE(walls.Target());

    walls.SetTarget(nullptr);
    GamePlayer::Player()->ForceDie();
    EXPECT_TRUE(walls.Target());
}

TEST(FirstScene, ADungeonThatWaitsForTheSaveGameHasItsMap) {
    const StartedGame game("cave");
    StartedGame::Run(0.5f);
    EXPECT_EQ(Scene::FindAll<GameMap>().size(), 1u);
}

TEST_F(Map, TheArenaHasNoneNorPotionsOrBags) {
    game.EnterArena();
    game.Run(1);
    EXPECT_TRUE(Scene::FindAll<GameMap>().empty());
    const SceneObject& hud = *Scene::FindNamed("Hud");
    for (const char* name : {"MapButton", "InventoryButton", "Potion1"})
        EXPECT_FALSE(Interface::IsInteractable(*hud.FindNamed(name)) &&
                     hud.FindNamed(name)->Find<CanvasGroup>()->Alpha() > 0)
            << name;
}

TEST(Fog, OpensADiscAndIsSavedWithoutItsLastEightPixels) {
    FogMask fog;
    fog.Open({250, 250}, 20);
    fog.Open({-900, 3}, 20);
    EXPECT_TRUE(fog.IsOpen({231, 250}));
    EXPECT_FALSE(fog.IsOpen({230, 250}));
    DataStream saved;
    fog.Save(saved);
    ASSERT_EQ(saved.Length(), 8191);
    EXPECT_EQ(saved.GetBytes()[250 * 32 + 28], 0x80);

    for (const std::size_t length : {8190u, 8191u, 8200u}) {
        auto bytes = saved.GetBytes();
        bytes.resize(length);
        DataStream stream(bytes);
        FogMask loaded;
        loaded.Open({9, 9}, 5);
        EXPECT_EQ(loaded.Load(stream), length >= 8191);
        EXPECT_TRUE(loaded.IsOpen({231, 250}));
        EXPECT_EQ(loaded.IsOpen({247, 255}), length >= 8191);
        EXPECT_FALSE(loaded.IsOpen({248, 255}));
        EXPECT_FALSE(loaded.IsOpen({9, 9}));
    }
}

}  // namespace
