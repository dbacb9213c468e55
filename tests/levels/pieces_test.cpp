#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <set>
#include <string>

#include "core/documents.h"
#include "core/player_folder.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "game/start/game_system.h"
#include "levels/generation/cell_links.h"
#include "rules/game_layer.h"

using namespace engine;

namespace {

struct ShippedPieces : testing::Test {
    ShippedPieces() { GameSystem::StartSound(); }
    ~ShippedPieces() override { Scene::Reset(); }

    /// It stands alone, and is open on all sides.
    static void Place(const std::string& address) {
        Scene::Reset();
        const auto piece = Assets::LoadNow<Template>(address);
        ASSERT_TRUE(piece) << address;
        if (auto* links = Instantiate(*piece).Find<LinkCellLinks>()) links->SetConnectionTypes("1111");
    }

    static std::string Names(std::span<Collider*> found) {
        std::string names;
        for (const Collider* collider : found) names += collider->Object().Path() + " ";
        return names;
    }

    std::string InBox(Vec3 center, Vec3 half_size) {
        return Names(Physics::OverlapBox(center, half_size, kNoRotation, buffer, GameLayer::Obstacles));
    }
    std::string InBall(Vec3 center, float radius) {
        return Names(Physics::OverlapSphere(center, radius, buffer, GameLayer::Obstacles));
    }

    PlayerFolder player;
    std::array<Collider*, 8> buffer{};
};

/// Whatever is drawn for a kind of room that may get a decor.
std::set<std::string> ordinary_rooms_and_decors() {
    std::set<std::string> addresses;
    for (const XmlNode& document : ShippedDocuments("LevelCells"))
        for (const XmlNode& cell : document.children)
            for (const XmlNode& variation : cell.children) {
                if (std::ranges::count(variation.children, "Decors", &XmlNode::name) == 0) continue;
                for (const XmlNode& collection : variation.children)
                    for (const XmlNode& piece : collection.children)
                        if (collection.name != "Chests") addresses.insert(*piece.Attribute("prefab"));
            }
    return addresses;
}

}  // namespace

TEST_F(ShippedPieces, AllStandWithoutAnError) {
    for (const std::string& address : ShippedAddresses("Pieces")) Place(address);
    EXPECT_EQ(player.Log().find("<div class=\"e\">"), std::string::npos) << "the errors are printed above";
}

TEST_F(ShippedPieces, HallsAndDecorsLeaveRoomForWaysEnemiesAndAChest) {
    const std::set<std::string> pieces = ordinary_rooms_and_decors();
    EXPECT_FALSE(pieces.empty());
    for (const std::string& address : pieces) {
        SCOPED_TRACE(address);
        Place(address);
        EXPECT_EQ(InBox({0, 0.5f, 0}, {6, 0.4f, 1.4f}), "");
        EXPECT_EQ(InBox({0, 0.5f, 0}, {1.4f, 0.4f, 6}), "");
        EXPECT_EQ(InBall({0, 0.5f, 0}, 3), "");
        EXPECT_EQ(InBall({4.2f, 0.5f, 4.2f}, 0.8f), "");
    }
}
