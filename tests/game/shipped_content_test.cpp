#include <gtest/gtest.h>

#include "core/player_folder.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "engine/templates/template.h"
#include "game/documents.h"
#include "game/start/game_system.h"
#include "game/start/game_system_data.h"
#include "rules/game_state.h"
#include "town/quests/daily_challenge_manager.h"

using namespace engine;

namespace {

struct ShippedContent : testing::Test {
    ShippedContent() { GameSystem::StartSound(); }
    ~ShippedContent() override {
        Scene::Reset();
        EXPECT_EQ(player.Log().find("<div class=\"e\">"), std::string::npos)
            << "the errors are printed above";
    }

    static void Visit(const std::string& address) {
        SCOPED_TRACE(address);
        const SceneLoad load = Scenes::Load(address);
        for (int frame = 0; frame < 30; ++frame) {
            Assets::FinishAll();
            Frame::Step(0.05f);
        }
        EXPECT_EQ(load.Status(), LoadStatus::Done);
    }

    PlayerFolder player;
};

/// Only addresses have a slash. Icons have come with the data.
void LoadAddresses(const XmlNode& node) {
    const auto load = [](const std::string& text) {
        if (text.find('/') == std::string::npos || text.starts_with("UI/")) return;
        EXPECT_TRUE(Assets::LoadNow<Template>(text)) << text;
    };
    if (node.name == "#text") load(node.value);
    for (const XmlAttribute& attribute : node.attributes) load(attribute.value);
    for (const XmlNode& child : node.children) LoadAddresses(child);
}

}  // namespace

TEST_F(ShippedContent, DocumentsSayNothingThatIsNotRead) {
    GameSystemData::AuditDocuments();
    Visit("Scenes/MainMenu");
    EXPECT_EQ(GameSystemData::Failure(), "");
    EXPECT_TRUE(GameState::IsSaveLoaded());
    EXPECT_EQ(DailyChallengeManager::GetReward().Items.size(), 2u);
}

TEST_F(ShippedContent, EverySceneLoads) {
    Visit("Scenes/MainMenu");
    const XmlNode list = ShippedDocument("SceneList");
    for (const XmlNode& scene : list.children) {
        const std::string* const address = scene.Attribute("address");
        if (address && *address != "Scenes/GUIScene") Visit(*address);  // that one is added by the levels
    }
}

TEST_F(ShippedContent, EveryAddressThatAnItemNamesLoads) {
    for (const XmlNode& document : ShippedDocuments("GameInfo")) LoadAddresses(document);
}
