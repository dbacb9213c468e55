#include <gtest/gtest.h>

#include <set>

#include "ai/ai_manager.h"
#include "ai/character_info.h"
#include "ai/trees/ai_behavior_tree.h"
#include "core/documents.h"
#include "core/player_folder.h"
#include "engine/base/xml_audit.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "engine/templates/template.h"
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

/// The behaviours to which the nodes of a tree change over. Some trees leave the name to who uses them.
std::set<std::string> TargetsOf(const XmlNode& node, const BehaviorParameterContainer& given,
                                const BehaviorParameterContainer& usual) {
    constexpr std::string_view kParameter = "#p:";
    std::set<std::string> names;
    if (const std::string* const name = node.Attribute("new_behaviour")) {
        const bool is_named_elsewhere = name->starts_with(kParameter);
        const std::string parameter = is_named_elsewhere ? name->substr(kParameter.size()) : "";
        const auto& source = given.HasParameter(parameter) ? given : usual;
        names.insert(is_named_elsewhere ? *source.GetParameter(parameter)->Value<std::string>() : *name);
    }
    for (const XmlNode& child : node.children) names.merge(TargetsOf(child, given, usual));
    return names;
}

}  // namespace

TEST_F(ShippedContent, DocumentsSayNothingThatIsNotRead) {
    GameSystemData::AuditDocuments();
    Visit("Scenes/MainMenu");
    EXPECT_EQ(GameSystemData::Failure(), "");
    EXPECT_TRUE(GameState::IsSaveLoaded());
    EXPECT_EQ(DailyChallengeManager::GetReward().Items.size(), 2u);
}

TEST_F(ShippedContent, BehaviourTreesSayNothingThatIsNotRead) {
    for (const std::string& address : ShippedAddresses("AI")) {
        const XmlNode tree = ShippedDocument(address);
        const XmlAudit audit;
        AIBehaviorTree().Load(tree);
        EXPECT_EQ(audit.Findings(tree), std::vector<std::string>{}) << address;
    }
}

TEST_F(ShippedContent, EnemiesChangeOnlyToBehavioursThatTheyHave) {
    Visit("Scenes/MainMenu");
    for (const XmlNode& document : ShippedDocuments("CharacterInfo")) {
        if (document.name != "Characters") continue;
        for (const XmlNode& character : document.children) {
            if (!character.IsElement()) continue;
            SCOPED_TRACE("enemy " + *character.Attribute("id"));
            const CharacterInfo& kind = *AIManager::GetCharacterInfo(
                static_cast<std::uint16_t>(std::stoi(*character.Attribute("id"))));
            std::set<std::string> own, wanted;
            for (const auto& behaviour : kind.Behaviors()) {
                own.insert(behaviour->Name());
                const XmlNode tree = ShippedDocument(behaviour->Address());
                BehaviorParameterContainer usual;
                usual.Load(tree);
                wanted.merge(TargetsOf(tree, behaviour->OverrideParameters(), usual));
            }
            for (const auto& mod : kind.BehaviorMods()) wanted.insert(mod->Behavior());
            for (const std::string& name : wanted) EXPECT_TRUE(own.contains(name)) << "it has no " << name;
        }
    }
}

TEST_F(ShippedContent, TreesAskForTheParametersThatTheyAreGiven) {
    const auto check = [](const auto& self, const XmlNode& node) -> void {
        for (const XmlNode& child : node.children) self(self, child);
        if (node.name != "Behavior") return;
        const std::string& address = *node.Attribute("address");
        const std::string tree = WriteXml(ShippedDocument(address));
        for (const XmlNode& child : node.children) {
            if (!child.IsElement()) continue;
            const std::string& name = *child.Attribute("name");
            EXPECT_NE(tree.find("\"#p:" + name + "\""), std::string::npos)
                << address << " has no use for " << name;
        }
    };
    for (const char* folder : {"BehaviourLists", "CharacterInfo"})
        for (const XmlNode& document : ShippedDocuments(folder)) check(check, document);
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
