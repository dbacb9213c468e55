/*
 * Checks in which order scenes are loaded, added and replaced, and what stays when a load fails.
 * Ghost components and the Loaded signal write their steps into one string, and Follow drives a
 * load to its end and returns that string, so a test compares a whole sequence at once. The
 * fixture supplies the scene list and the scenes as text.
 */
#include "engine/templates/scenes.h"

#include "engine/content.h"
#include "engine/scene/frame.h"

using namespace engine;

namespace {

// Global because the loader creates the ghosts, which know nothing of the fixture. Follow clears
// it before each load it watches.
std::string story;

struct Picture {
    int width = 0;
    void Describe(Fields& fields) { fields("width", width); }
};

/// Tells of its steps, and leaves something behind when it is destroyed.
struct Ghost : Component {
    Asset<Picture> picture;
    void Describe(Fields& fields) override { fields("picture", picture); }
    void Created() override {
        // The width shows that the picture was already there when Created ran: the gate writes
        // Gate64.
        story += "Created " + Object().Name() + (picture ? std::to_string(picture->width) : "") + ", ";
    }
    void Started() override { story += "Started " + Object().Name() + ", "; }
    void Destroyed() override {
        story += "Destroyed " + Object().Name() + ", ";
        // Smoke leaves nothing behind, otherwise each destroyed smoke would create the next
        // without end.
        if (Object().Name() != "Smoke") Scene::Create("Smoke").Add<Ghost>();
    }
};

class SceneChanges : public testing::Test {
protected:
    SceneChanges() {
        Components::Register([](ComponentList& list) { list.Add<Ghost>(); });
        // Index 1 is left out, GUI has a name but no index, and the file behind index 3 is never
        // written.
        content.Write("SceneList.xml", R"(<SceneList>
            <Scene index="0" address="Scenes/Menu"/><Scene index="2" address="Scenes/Town"/>
            <Scene name="GUI" address="Scenes/GUI"/><Scene index="3" address="Scenes/Missing"/></SceneList>)");
        content.Write("Scenes/Menu.xml", "<Scene><Object name='Menu'><Ghost/></Object></Scene>");
        content.Write("Scenes/GUI.xml", "<Scene><Object name='GUI'><Ghost/></Object></Scene>");
        // The cellar is inactive, so the expected story has neither Created nor Started for it.
        content.Write("Scenes/Town.xml",
                      "<Scene><Object name='Gate'><Ghost picture='Oak'/></Object>"
                      "<Object name='Inn'><Ghost/></Object><Object name='Cellar' "
                      "active='false'><Ghost/></Object></Scene>");
        content.Write("Oak.xml", "<Picture width='64'/>");
        Scenes::Loaded().Connect([](const SceneInfo& scene) { story += "Loaded " + scene.address + ", "; });
    }
    // The members are destroyed after this body, so the scenes go while the content still exists.
    ~SceneChanges() override { Scenes::Reset(); }

    /// What happens until the load has ended, and in the frame after it.
    static std::string Follow(const SceneLoad& load) {
        story.clear();
        while (load.Status() == LoadStatus::Running) {
            // A load needs both: its files read and frames in which the scenes change. The bar
            // then sets the load apart from the frame after it, in which Started is called.
            Assets::FinishAll();
            Frame::Step(0.01f);
        }
        story += "| ";
        Frame::Step(0.01f);
        return story;
    }
    TestContent content;
};

}  // namespace

TEST_F(SceneChanges, ReplaceTheOldSceneCompletelyBeforeAnythingNewIsCreated) {
    EXPECT_EQ(Follow(Scenes::Load(0)), "Created Menu, Loaded Scenes/Menu, | Started Menu, ");
    SceneObject& music = Scene::Create("Music");
    music.Survive();
    // Smoke appears while the old scene is being destroyed and has to go as well before Gate is
    // created.
    EXPECT_EQ(
        Follow(Scenes::Load(2)),
        "Destroyed Menu, Created Smoke, Destroyed Smoke, Created Gate64, Created Inn, Loaded Scenes/Town, "
        "| Started Gate, Started Inn, ");
    EXPECT_EQ(Scene::Roots().front(), &music);
    // Music, Gate, Inn and Cellar; a smoke left behind would be a fifth.
    EXPECT_EQ(Scene::Roots().size(), 4u);
    EXPECT_EQ(Scenes::Current().index, 2);
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{});
}

TEST_F(SceneChanges, AddAScene) {
    Follow(Scenes::Load(0));
    EXPECT_EQ(Follow(Scenes::Add("GUI")), "Created GUI, Loaded Scenes/GUI, | Started GUI, ");
    EXPECT_EQ(Scene::Roots().size(), 2u);
    EXPECT_EQ(Scenes::Current().index, 0);
}

TEST_F(SceneChanges, KeepTheOldSceneWhenTheNewOneCannotBeLoaded) {
    Follow(Scenes::Load(0));
    const SceneLoad missing = Scenes::Load(3);
    // Nothing before the bar means that Menu was not destroyed and Loaded was not sent.
    EXPECT_EQ(Follow(missing), "| ");
    EXPECT_EQ(missing.Status(), LoadStatus::Failed);
    // An index outside the list fails at once, without a frame, while index 3 fails only when its
    // file is looked for.
    EXPECT_EQ(Scenes::Load(7).Status(), LoadStatus::Failed);
    EXPECT_EQ(content.TakeLog(), (std::vector<std::string>{"Scenes/Missing: no such file",
                                                           "there is no scene 7; those with a name: GUI"}));
    EXPECT_EQ(Scenes::Current().index, 0);
}
