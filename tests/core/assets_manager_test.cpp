/*
 * Checks how assets are loaded, reported to callbacks and turned into pooled scene objects. Tests
 * end loads with Finish, Fail or FinishAll, and the callbacks run in the next Update, except for
 * an asset that is there already, which is reported within the call. Objects come from
 * Instantiate, go back with Release and are handed out again, the last one first. Scene and
 * manager are shared, so the fixture resets both after each test.
 */
#include "core/assets/assets_manager.h"

#include <optional>
#include <stdexcept>

#include "core/assets/asset_load_exception.h"
#include "core/assets/sprite_loader.h"
#include "core/player_folder.h"
#include "engine/content.h"
#include "engine/scene/frame.h"
#include "engine/templates/scenes.h"

using namespace engine;

namespace {

struct Shot : AssetsBase {};

/// Can't be made.
struct Cursed : Component {
    Cursed() { throw std::runtime_error("cursed"); }
};

struct AssetsManagerTest : testing::Test {
    AssetsManagerTest() {
        Components::Register([](ComponentList& list) { list.Add<Shot, Cursed>(); });
        content.Write("Shot.xml", "<Object name='Shot' position='1 2 3' rotation='0 90 0'><Shot/></Object>");
        content.Write("Cursed.xml", "<Object name='Cursed'><Cursed/></Object>");
    }
    ~AssetsManagerTest() override {
        Scene::Reset();
        AssetsManager::Reset();
    }

    /// Loads one text and notes each report in `story`.
    void Load(const std::string& key) {
        // Notes "=text" for success, "!" for failure and "?" for a failure that still brings a
        // text. key is copied, since the callback may run after the caller's is gone.
        AssetsManager::LoadAsync<std::string>(key, [this, key](LoadResult result, const auto& text) {
            story += key + (result == LoadResult::Ok ? "=" + *text : text ? "?" : "!") + " ";
        });
    }
    void Finish(std::string_view address) {
        Assets::Finish(address);
        AssetsManager::Update();
    }
    /// What comes of it until nothing is running any more.
    SceneObject* Instantiate(std::string_view key, std::optional<Vec3> position = {}) {
        int calls = 0;
        SceneObject* made = nullptr;
        const auto note = [&](LoadResult result, SceneObject* object) {
            ++calls;
            made = object;
            EXPECT_EQ(result, object ? LoadResult::Ok : LoadResult::Fail);
        };
        if (position)
            AssetsManager::InstantiateAsync(key, *position, note);
        else
            AssetsManager::InstantiateAsync(key, note);
        // The template has to load before the object is made. note refers to locals, so its call
        // must come within these rounds.
        for (int i = 0; i < 3; ++i) {
            Assets::FinishAll();
            AssetsManager::Update();
        }
        EXPECT_EQ(calls, 1) << key;
        return made;
    }

    PlayerFolder folder;
    TestContent content;
    std::string story;
};

}  // namespace

TEST_F(AssetsManagerTest, ReportsEachLoadOnceInWhateverOrderTheyFinish) {
    for (const char* name : {"a", "b", "c", "d"}) content.Write(std::string(name) + ".txt", name);
    Assets::HoldBack(true);
    for (const char* name : {"a", "b", "c", "d", "missing", "b"}) Load(name);
    AssetsManager::Update();
    EXPECT_EQ(story, "");
    Finish("d");
    // One finished load answers both requests for b, and the order is that of finishing, not of
    // asking.
    Finish("b");
    EXPECT_EQ(story, "d=d b=b b=b ");
    // Fail runs no Update, so this failure is told in the one that Finish("missing") runs, ahead
    // of the missing text.
    Assets::Fail("a");
    Finish("missing");
    Finish("c");
    AssetsManager::Update();
    EXPECT_EQ(story, "d=d b=b b=b a! missing! c=c ");

    story.clear();
    Load("d");
    EXPECT_EQ(story, "d=d ") << "it is there already";
    Load("a");
    EXPECT_EQ(story, "d=d ") << "a failure is not kept";
    Finish("a");
    EXPECT_EQ(story, "d=d a=a ");
    EXPECT_EQ(AssetsManager::Load<std::string>("a"), AssetsManager::Load<std::string>("a"));
    EXPECT_EQ(AssetsManager::Load<std::string>("missing"), nullptr);
}

TEST_F(AssetsManagerTest, KeepsServingWhenACallbackThrowsOrAsksForMore) {
    content.Write("a.txt", "a");
    content.Write("b.txt", "b");
    for (int i = 0; i < 40; ++i)  // more than the list has room for
        AssetsManager::LoadAsync<std::string>("a", [&](LoadResult, const Asset<std::string>&) {
            // Adds to the list while it is being worked through, then throws; neither may lose a
            // report.
            Load("b");
            throw AssetLoadException("no such sword");
        });
    for (int i = 0; i < 50; ++i) {
        Assets::FinishAll();
        AssetsManager::Update();
    }
    EXPECT_EQ(story.size(), 40 * std::string_view("b=b ").size());
    const std::string log = folder.Log();
    int errors = 0;
    // Counts the matches in the log, one for each throw; each search begins just behind the start
    // of the last match.
    for (std::size_t at = log.find("no such sword"); at != std::string::npos; ++errors)
        at = log.find("no such sword", at + 1);
    EXPECT_EQ(errors, 40);
}

TEST_F(AssetsManagerTest, LoadsALabelWholeOrNotAtAll) {
    content.Write("Quests/b.xml", "<B/>");
    content.Write("Quests/a.xml", "<A/>");
    const auto load = [&] {
        std::string names;
        AssetsManager::LoadAllAsync<XmlNode>(
            "Quests", [&](LoadResult result, const std::vector<NamedAsset<XmlNode>>& documents) {
                names = result == LoadResult::Ok ? "ok" : "fail";
                for (const auto& [address, root] : documents) names += " " + address + "=" + root->name;
            });
        Assets::FinishAll();
        AssetsManager::Update();
        return names;
    };
    // Sorted by address, though b was written first. The unclosed C then spoils the whole label:
    // the failure comes with no documents.
    EXPECT_EQ(load(), "ok Quests/a=A Quests/b=B");
    content.Write("Quests/c.xml", "<C>");
    EXPECT_EQ(load(), "fail");
}

TEST_F(AssetsManagerTest, HandsOutTheLastObjectGivenBackFirst) {
    SceneObject* first = Instantiate("Shot");
    SceneObject* second = Instantiate("Shot", Vec3(5, 0, 0));
    ASSERT_TRUE(first && second && first != second);
    // Without a position the template's is kept; a given one replaces the position alone. 90
    // degrees about y turn forward to the right.
    EXPECT_EQ(first->Position(), Vec3(1, 2, 3));
    EXPECT_EQ(second->Position(), Vec3(5, 0, 0));
    EXPECT_NEAR(glm::distance(second->Forward(), kRight), 0, 1e-6) << "keeps its template's rotation";

    SceneObject& hand = Scene::Create("Hand");
    second->SetParent(&hand);
    // Given back from under a parent twice as large, it must be freed of both parent and scale
    // before it is used again.
    hand.SetLocalScale(Vec3(2));
    AssetsManager::Release(*first);
    AssetsManager::Release(*second);
    EXPECT_FALSE(second->IsActive());
    EXPECT_EQ(second->Parent(), nullptr);
    EXPECT_EQ(Instantiate("Shot", Vec3(0, 0, 7)), second);
    EXPECT_TRUE(second->IsActive());
    EXPECT_EQ(second->Position(), Vec3(0, 0, 7));
    EXPECT_EQ(second->Scale(), Vec3(1));
    EXPECT_EQ(Instantiate("Shot"), first);

    AssetsManager::Release(*first);
    // A second Release must not put it in the pool twice, or the next two calls would both get it.
    AssetsManager::Release(*first);
    EXPECT_EQ(Instantiate("Shot"), first);
    EXPECT_NE(Instantiate("Shot"), first) << "two owners of one object";

    const Ref<SceneObject> foreign = Scene::Create("Foreign");
    // Not made by the manager, so it is destroyed rather than pooled; foreign is null after the
    // next frame.
    AssetsManager::Release(*foreign);
    Frame::Step(0.01f);
    EXPECT_EQ(foreign, nullptr);
}

TEST_F(AssetsManagerTest, KeepsPooledObjectsButNotUsedOnesOverAChangeOfScene) {
    content.Write("SceneList.xml", "<SceneList><Scene index='0' address='Next'/></SceneList>");
    content.Write("Next.xml", "<Scene><Object name='Floor'/></Scene>");
    const auto change_scene = [] {
        // The change moves on as loads finish and frames pass, so each turn does both.
        const auto load = Scenes::Load(0);
        while (load.Status() == LoadStatus::Running) {
            Assets::FinishAll();
            Frame::Step(0.01f);
        }
    };
    // A Ref turns null when its object is gone, which shows what a change of scene has kept.
    const Ref<SceneObject> pooled = Instantiate("Shot"), used = Instantiate("Shot");
    AssetsManager::Release(*pooled);
    change_scene();
    EXPECT_EQ(used, nullptr);
    ASSERT_EQ(Instantiate("Shot"), pooled.Get());
    change_scene();
    EXPECT_EQ(pooled, nullptr) << "taken again, it belongs to the scene";
    EXPECT_NE(Instantiate("Shot"), nullptr);
}

TEST_F(AssetsManagerTest, ReportsTemplatesThatAreMissingOrCannotBeMade) {
    EXPECT_EQ(Instantiate("Nothing"), nullptr);
    // The constructor throws; that has to arrive as a failed result and a line in the log, not as
    // an exception here.
    EXPECT_EQ(Instantiate("Cursed"), nullptr);
    EXPECT_EQ(Instantiate("Cursed"), nullptr) << "also when the template is there already";
    EXPECT_NE(folder.Log().find("can't instantiate object from Cursed: cursed"), std::string::npos);

    // The callback that is told of the failure throws as well; Update must survive it and log the
    // address.
    AssetsManager::InstantiateAsync("Nothing",
                                    [](LoadResult, SceneObject*) { throw AssetLoadException("A"); });
    Assets::FinishAll();
    AssetsManager::Update();
    EXPECT_NE(folder.Log().find("InstantiateAsync: can't instantiate object from Nothing"),
              std::string::npos);
}

TEST_F(AssetsManagerTest, FindsPicturesByAtlasAndName) {
    content.Write("Materials/Palette.xml", "<Palette/>");
    content.Write("UI/Faces.xml",
                  "<Atlas><Sprite name='rat' size='4 4'><Circle at='2 2' radius='1'/></Sprite></Atlas>");
    const auto rat = SpriteLoader::GetSprite("UI/Faces", "rat");
    EXPECT_NE(rat, nullptr);
    EXPECT_EQ(SpriteLoader::GetSprite("UI/Faces", "rat"), rat);
    EXPECT_EQ(SpriteLoader::GetSprite("UI/Faces", "cat"), nullptr);
    // Drops what was logged so far, so the check at the end concerns the last two calls alone.
    content.TakeLog();
    EXPECT_EQ(SpriteLoader::GetSprite("", "rat"), nullptr);
    EXPECT_EQ(SpriteLoader::GetSprite("UI/Faces", ""), nullptr);
    EXPECT_TRUE(content.TakeLog().empty()) << "nothing was looked for";
}
