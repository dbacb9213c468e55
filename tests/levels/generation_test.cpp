#include <map>
#include <set>

#include "ai/enemy_lists_manager.h"
#include "ai/spawners/level_ai_spawner.h"
#include "core/assets/assets_manager.h"
#include "core/documents.h"
#include "core/player_folder.h"
#include "engine/content.h"
#include "engine/ground/ground.h"
#include "engine/scene/frame.h"
#include "game/start/game_system_data.h"
#include "levels/dungeon.h"
#include "levels/generation/cell_links.h"
#include "levels/generation/cells_size_asset.h"
#include "levels/generation/level_generator.h"
#include "levels/generation/node_selectors.h"
#include "levels/map/current_level.h"
#include "levels/map/levels_manager.h"
#include "levels/objects/chest.h"
#include "levels/objects/door.h"
#include "levels/objects/level_trigger.h"
#include "levels/objects/player_start_point.h"
#include "levels/objects/shrine.h"

using namespace engine;

namespace {

/// A generator with tiny pieces, without the game around it.
struct Generator : testing::Test {
    Generator() {
        GameState::OnDataLoaded();
        CellsSizeAsset{{{"secretlibrary", 4}}}.Init();
        for (const char* name : {"P1", "P2", "P3", "D1", "D2", "E1", "E2", "C"}) Piece(name, "");
        Load(R"(<LevelCells><Cell id='1' name='Hall'><Variation>
          <Prefabs><P prefab_id='1' prefab='P1'/><P prefab_id='2' prefab='P2'/><P prefab_id='3' prefab='P3'/></Prefabs>
          <Decors empty_chance='0.2'><D prefab_id='1' prefab='D1'/><D prefab_id='2' prefab='D2'/></Decors>
          </Variation></Cell>
          <Cell id='2' name='Fixed'><Variation><Prefabs><P prefab_id='1' prefab='P1'/></Prefabs>
            <Chests><P prefab_id='2' prefab='P2'/></Chests></Variation></Cell>
          <Cell id='3' name='Bare'/></LevelCells>)");
    }

    void Piece(const std::string& name, const std::string& inside) const {
        content.Write(name + ".xml", "<Object name='" + name + "'><AssetsBase/>" + inside + "</Object>");
    }
    static void Load(const std::string& document) { GameSystemData::LoadAsset(ParseDocument(document)); }
    static void Layout(const std::string& sections) {
        Load("<LevelSchemes><LevelScheme name='LevelScheme_library_01'>" + sections +
             "</LevelScheme></LevelSchemes>");
    }

    void Ask(std::int32_t seed) {
        level = Scene::Create("Level");
        generator.emplace(*level);
        generator->Generate(seed);
    }
    static void LetPiecesArrive() {
        Assets::FinishAll();
        Frame::Step(0);
        for (int i = 0; i < 8; ++i) AssetsManager::Update();
    }
    void Build(std::int32_t seed) {
        Ask(seed);
        LetPiecesArrive();
        generator->Update();
        ASSERT_TRUE(generator->IsGenerationComplete());
    }

    /// The names of all that is switched on, in the order of the hierarchy.
    static std::string Names(const SceneObject& object) {
        std::string names;
        for (const SceneObject* child : object.Children())
            if (child->IsActive()) names += child->Name() + " " + Names(*child);
        return names;
    }
    std::vector<std::int32_t> Ids() const {
        std::vector<std::int32_t> ids;
        for (const ISaveId* object : level->FindAllBelow<ISaveId>()) ids.push_back(object->GameId());
        return ids;
    }

    TestContent content;
    Ref<SceneObject> level;
    std::optional<LevelGenerator> generator;
};

constexpr const char* kTrigger = "<Object name='T'><LevelTrigger/></Object>";
constexpr const char* kSelector = R"(<Object name='S'>
    <SimpleNodeSelector><nodes><N Node='A'/><N Node='B'/></nodes></SimpleNodeSelector>
    <Object name='A'><LevelTrigger/><LevelTrigger/><LevelTrigger/><LevelAISpawner/></Object>
    <Object name='B'><LevelTrigger/><LevelTrigger/><LevelTrigger/><LevelAISpawner/></Object></Object>)";

}  // namespace

TEST_F(Generator, OldSeedsKeepTheirRooms) {
    const auto scheme = [](const std::string& x) {
        return "<Scheme chance='1'><Cells><Cell id='1' position='" + x + " 0 0'/><Cell id='1'/></Cells>" +
               "<EnemySchemes><EnemyScheme prefab='E1'/><EnemyScheme prefab='E2'/></EnemySchemes>"
               "<Chests><Chest prefab='C'/></Chests></Scheme>";
    };
    Layout("<Section>" + scheme("1") + scheme("2") + "</Section>");
    const struct {
        std::int32_t seed;
        float scheme;
        const char* names;
        int draws;
    } cases[] = {
        {3, 1, "Hall P3 Hall P1 D2 E1 C ", 9},
        {7, 1, "Hall P2 Hall P3 E2 C ", 8},
        {42, 2, "Hall P1 D1 Hall P3 D1 E2 C ", 10},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.seed);
        Build(c.seed);
        EXPECT_EQ(Names(*level), c.names);
        EXPECT_EQ(level->Children()[0]->Position().x, c.scheme);

        const float next = GameRandom::GetValue(GameRandom::Level);
        GameRandom::SetSeed(c.seed, GameRandom::Level);
        for (int i = 0; i < c.draws; ++i) GameRandom::GetValue(GameRandom::Level);
        EXPECT_EQ(GameRandom::GetValue(GameRandom::Level), next);
    }
}

TEST_F(Generator, SavedObjectsAreNumberedByTheirPlace) {
    Piece("P1", kTrigger);
    Piece("P2", std::string(kTrigger) + kTrigger + kTrigger + kTrigger);
    Piece("E1", kTrigger);
    Piece("C", std::string(kSelector) + kSelector);
    Layout(
        R"(<Section><Scheme><Cells><Cell scheme_id='5' id='2'/><Cell scheme_id='200' id='2'/></Cells></Scheme></Section>
      <Section><Scheme><EnemySchemes><EnemyScheme prefab='E1'/></EnemySchemes><Chests><Chest prefab='C'/></Chests></Scheme></Section>)");
    Build(1);
    const std::vector<std::int32_t> ids = Ids();
    ASSERT_EQ(ids.size(), 17u);
    EXPECT_EQ(ids[4], 84017411);
    EXPECT_EQ(ids[5], -939458560);
    EXPECT_EQ(ids[10], 131328);
    EXPECT_EQ(ids[16], 1537);
    for (const auto* spawner : level->FindAllBelow<LevelAISpawner>(Inactive::Included))
        EXPECT_EQ(spawner->IsUsed(), spawner->Object().IsActive());
}

TEST_F(Generator, TheOrderInWhichPiecesArriveChangesNothing) {
    for (const char* name : {"P1", "P2", "E1", "C"}) Piece(name, kSelector);
    Layout(R"(<Section><Scheme><Cells><Cell scheme_id='1' id='2'/></Cells>
      <EnemySchemes><EnemyScheme prefab='E1'/></EnemySchemes><Chests><Chest prefab='C'/></Chests></Scheme></Section>)");
    for (std::int32_t seed = 1; seed <= 4; ++seed) {
        std::set<std::pair<std::string, std::vector<std::int32_t>>> outcomes;
        for (const char* early : {"P1", "P2", "E1", "C"}) {
            AssetsManager::Reset();
            AssetsManager::Load<Template>(early);
            Build(seed);
            outcomes.emplace(Names(*level), Ids());
        }
        EXPECT_EQ(outcomes.size(), 1u) << seed;
    }
}

TEST_F(Generator, WhatIsMissingIsLeftOut) {
    Layout(
        R"(<Section/><Section><Scheme><Cells><Cell id='9' position='99 0 0'/><Cell id='3' position='-99 0 0'/>
      <Cell id='2' position='10 0 20'/></Cells><Chests><Chest prefab='Gone'/></Chests></Scheme></Section>)");
    Build(1);
    EXPECT_EQ(Names(*level), "Fixed P1 P2 ");
    EXPECT_EQ(generator->MinLevelPosition(), Vec2(0, 0));
    EXPECT_EQ(generator->MaxLevelPosition(), Vec2(12, 22));

    LevelSchemesManager::Reset();
    Build(1);
    EXPECT_EQ(Names(*level), "");
}

TEST_F(Generator, ALayoutTellsItsMistakesWhateverIsDrawn) {
    Layout(R"(<Section>
        <Scheme chance='1'><Cells><Cell scheme_id='7' id='2'/></Cells></Scheme>
        <Scheme><Cells><Cell scheme_id='7' id='9'/></Cells></Scheme>
      </Section><Section>
        <Scheme chance='1'><Cells><Cell scheme_id='8' id='2'/></Cells></Scheme>
        <Scheme><Cells><Cell scheme_id='7' id='2'/></Cells></Scheme>
      </Section>)");
    const PlayerFolder player;
    Build(1);
    const std::vector<std::string> mistakes = {
        "LevelScheme_library_01: the room with the scheme_id 7 is of an unknown kind: 9",
        "LevelScheme_library_01: a run can have the scheme_id 7 twice"};
    EXPECT_EQ(LevelSchemesManager::GetLevelScheme("LevelScheme_library_01")->Mistakes(), mistakes);
    for (const std::string& mistake : mistakes) EXPECT_NE(player.Log().find(mistake), std::string::npos);
}

TEST_F(Generator, APieceThatComesAfterItsSceneIsDestroyed) {
    Layout("<Section><Scheme><Cells><Cell id='2'/></Cells></Scheme></Section>");
    Ask(1);
    level->Destroy();
    Frame::Step(0);
    generator.reset();
    LetPiecesArrive();
    Frame::Step(0);
    EXPECT_TRUE(Scene::Roots().empty());
}

TEST_F(Generator, ARoomShowsTheSidesAndEndsOfItsPlace) {
    Piece("P1", R"(<StartEndCellLinks startObjects='In' endObjects='Out'/><LinkCellLinks>
        <leftConnection noneConnectionObjects='L0' tubeConnectionObjects='L2'/>
        <rightConnection noneConnectionObjects='R0' normalConnectionObjects='R1'/>
        <topConnection noneConnectionObjects='T0' normalConnectionObjects='T1'/></LinkCellLinks>
      <Object name='In' active='false'/><Object name='Out' active='false'/><Object name='L0'/><Object name='L2'/>
      <Object name='R0'/><Object name='R1' active='false'/><Object name='T0'/><Object name='T1'/>)");
    Layout(R"(<Section><Scheme><Cells><Cell id='2' type=' End ' connections='2100'/>
      <Cell id='2' type='end' connections='091'/></Cells></Scheme></Section>)");
    Build(1);
    EXPECT_EQ(Names(*level), "Fixed P1 Out L2 R1 T0 P2 Fixed P1 L0 R0 T1 P2 ");
}

TEST_F(Generator, AnAuthorCanLookAtOneChoiceOrAtAll) {
    const SceneObject& section = content.Place(R"(<Object name='Section'>
      <RandomNodeSelector nodeType='Scheme'><nodes><N Node='Never' Chance='0'/><N Node='Scheme'/></nodes></RandomNodeSelector>
      <Object name='Never'/>
      <Object name='Scheme'><SectionScheme cells='Cells'/><Object name='Cells'><Object name='Cell'>
        <RandomNodeSelector nodeType='Decor' emptyChance='1'><nodes><N Node='A'/><N Node='B'/></nodes></RandomNodeSelector>
        <Object name='A'/><Object name='B'/></Object></Object></Object></Object>)");
    section.Find<RandomNodeSelector>()->Select(RandomNodeSelector::GenerationMode::Normal);
    EXPECT_EQ(Names(section), "Scheme Cells Cell ");
    section.Find<RandomNodeSelector>()->Select(RandomNodeSelector::GenerationMode::CellShowAll);
    EXPECT_EQ(Names(section), "Scheme Cells Cell A B ");
}

namespace {

struct Layouts : Dungeon, testing::WithParamInterface<std::uint16_t> {};

std::vector<std::uint16_t> OneLevelOfEachLayout() {
    std::vector<std::uint16_t> ids;
    std::set<std::string> layouts;
    for (const XmlNode& level : ShippedDocument("Levels/Levels").children)
        for (const XmlNode& element : level.children)
            if (element.name == "Scheme" && layouts.insert(element.children.at(0).value).second)
                ids.push_back(*ParseNumber<std::uint16_t>(*level.Attribute("id")));
    return ids;
}

template <class T>
void ExpectApart(const std::vector<T*>& things, float distance) {
    for (const T* thing : things) {
        const auto stands_in_it = [&](const T* other) {
            return other != thing &&
                   glm::distance(other->Object().Position(), thing->Object().Position()) < distance;
        };
        EXPECT_TRUE(std::ranges::none_of(things, stands_in_it)) << thing->Object().Path();
    }
}

bool CanWalkUpTo(Vec3 from, Vec3 place, float reach) {
    const GroundPath path = Ground::FindPath(from, Ground::Nearest(place, reach, 1).value_or(Vec3(900)), 1);
    return path.status == PathStatus::Complete;
}

}  // namespace

TEST_P(Layouts, CanBeWalkedAndSavedWithEverySeed) {
    for (std::int32_t seed = 1; seed <= 10; ++seed) {
        SCOPED_TRACE(seed);
        const SceneObject& level = Enter(GetParam(), seed).Object();
        std::set<std::int32_t> ids{0};
        for (const ISaveId* object : All<ISaveId>()) EXPECT_TRUE(ids.insert(object->GameId()).second);
        ExpectApart(All<Chest>(), 1.5f);
        ExpectApart(All<LevelAISpawner>(), 0.7f);

        for (GroundObstacle* door : All<GroundObstacle>()) door->SetEnabled(false);
        const Vec3 start = PlayerStartPoint::StartPoint()->Position();
        for (const InteractableObject* thing : All<InteractableObject>()) {
            const Vec3 front =
                thing->Position() + 0.2f * thing->Object().Forward();  // not the nook behind it
            EXPECT_TRUE(CanWalkUpTo(start, front, 1.2f)) << thing->Object().Path();
        }
        for (const LevelAISpawner* spawner : level.FindAllBelow<LevelAISpawner>(Inactive::Included)) {
            EXPECT_TRUE(CanWalkUpTo(start, spawner->Object().Position(), 0.4f)) << spawner->Object().Path();
        }
        if (CurrentLevel::IsIntro()) return;  // it has no exit of this kind, and nothing to draw
        ASSERT_EQ(All<EndLevelTrigger>().size(), 1u);
        EXPECT_TRUE(CanWalkUpTo(start, First<EndLevelTrigger>().Object().Position(), 0.5f));
    }
}

TEST_P(Layouts, HaveTheirShrinesAndChestsAndNoKeyBehindItsOwnDoor) {
    constexpr std::uint16_t kFirstDungeon = 2;
    if (GetParam() == CurrentLevel::kIntroId) return;
    const std::uint64_t hero_level = LevelsManager::GetLevel(GetParam())->RecommendedLevel();
    for (std::int32_t seed = 1; seed <= 4; ++seed) {
        SCOPED_TRACE(seed);
        const bool has_secret = Enter(GetParam(), seed).TotalSecretsCount() > 0;  // a boss's level has none
        EXPECT_EQ(All<Shrine>().size(), GetParam() == kFirstDungeon ? 1u : hero_level > 20 ? 3u : 2u);
        EXPECT_EQ(All<Chest>().size(), has_secret ? 11u : 8u);

        int locked_doors = 0, keys_in_reach = 0;
        for (GroundObstacle* obstacle : All<GroundObstacle>()) {
            const Door* const door = obstacle->Object().FindAbove<Door>();
            obstacle->SetEnabled(door && door->Key() == KeyInfo::KeyType::Key2);
            locked_doors += obstacle->IsEnabled();
        }
        for (Chest* chest : All<Chest>())
            if (chest->Inventory().GetItem(KeyInfo::GetKeyId(KeyInfo::KeyType::Key2), 0))
                keys_in_reach += CanWalkUpTo(PlayerStartPoint::StartPoint()->Position(),
                                             chest->Position() + 0.2f * chest->Object().Forward(), 1.2f);
        EXPECT_EQ(keys_in_reach, locked_doors);
    }
}

INSTANTIATE_TEST_SUITE_P(Shipped, Layouts, testing::ValuesIn(OneLevelOfEachLayout()),
                         testing::PrintToStringParamName());

TEST_F(Dungeon, EveryLevelHasEnemiesForAllSpawnersOfItsSets) {
    for (const XmlNode& entry : ShippedDocument("Levels/Levels").children) {
        const LevelInfo& info =
            LevelsManager::GetLevel(*ParseNumber<std::uint16_t>(*entry.Attribute("id")))->Info();
        std::set<std::string> sets;
        for (const auto& section : LevelSchemesManager::GetLevelScheme(info.LevelScheme())->Sections)
            for (const auto& scheme : section.Schemes)
                sets.insert(scheme.EnemyPrefabs.begin(), scheme.EnemyPrefabs.end());
        for (const std::string& address : sets) {
            SceneObject& set = Instantiate(*AssetsManager::Load<Template>(address));
            for (const auto* spawner : set.FindAllBelow<LevelAISpawnerBase>(Inactive::Included))
                EXPECT_TRUE(spawner->CanSpawn(*EnemyListsManager::GetEnemyList(info.EnemyList())))
                    << info.Name() << ": " << spawner->Object().Path();
        }
    }
}
