#include <gtest/gtest.h>

#include <fstream>

#include "engine/app/app.h"
#include "engine/app/script.h"
#include "engine/content.h"

namespace engine {
namespace {

TEST(LaunchOptions, ReadTheCommandLineOrSayWhatIsWrong) {
    struct Case {
        std::vector<const char*> words;
        const char* error;  // empty when all is well
    };
    const Case cases[] = {
        {{"--headless", "--frames", "600"}, ""},
        {{"--size", "640x360", "--scene", "town", "--seed", "-5"}, ""},
        {{"--frames"}, "--frames needs a value"},
        {{"--frames", "-1"}, "--frames can't be -1"},
        {{"--size", "640"}, "--size can't be 640"},
        {{"--fast"}, "unknown option --fast"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.words.front());
        std::vector<const char*> words{"game"};
        words.insert(words.end(), c.words.begin(), c.words.end());
        std::string error;
        const auto parsed = LaunchOptions::Parse(static_cast<int>(words.size()), words.data(), error);
        EXPECT_EQ(parsed.has_value(), error.empty());
        EXPECT_EQ(error, c.error);
    }
}

TEST(Script, HoldsKeysAndClicksWhenTheirTimeHasCome) {
    std::string error;
    auto script = Script::Parse("# a walk\n0.5 down W\n\n1 click 10 20\n1 picture walk.png\n2 quit\n", error);
    ASSERT_TRUE(script) << error;
    EXPECT_TRUE(script->WillQuit());
    EXPECT_TRUE(script->Play(0.4).empty());
    script->Play(0.6);
    Input::BeginFrame();
    EXPECT_TRUE(Input::IsHeld(Key::W));
    EXPECT_EQ(script->Play(1), std::vector<std::string>{"walk.png"});
    Input::BeginFrame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].position, Vec2(10, 20));
    EXPECT_FALSE(script->HasQuit());
    script->Play(9);
    EXPECT_TRUE(script->HasQuit());

    EXPECT_FALSE(Script::Parse("0 down W\nlater up W", error));
    EXPECT_EQ(error, "line 2: later up W");
}

TEST(App, ARunWhoseScriptCannotBeFollowedEndsAtOnceAndFails) {
    const TemporaryFolder folder;
    const std::pair<const char*, const char*> files[] = {
        {"SceneList.xml", "<SceneList><Scene index='0' address='Menu'/></SceneList>"},
        {"Menu.xml", "<Scene/>"},
        {"good.txt", "0 quit"},
        {"broken.txt", "0 dwn W"},
        {"unseen.txt", "0 picture walk.png"}};
    for (const auto& [name, text] : files) std::ofstream(folder.path / name) << text;
    for (const auto& [script, exit_code] :
         {std::pair("good.txt", 0), {"broken.txt", 1}, {"missing.txt", 1}, {"unseen.txt", 1}}) {
        SCOPED_TRACE(script);
        LaunchOptions options;
        options.data = folder.path;
        options.script = folder.path / script;
        options.headless = true;
        options.frames = 9;
        App::Open(options, "Test");
        EXPECT_EQ(App::Run(), exit_code);
    }
}

TEST(App, WhenTheDisplayGoesAwayNothingWaitsForItsThreads) {
    const TemporaryFolder folder;
    std::ofstream(folder.path / "SceneList.xml")
        << "<SceneList><Scene index='0' address='Menu'/></SceneList>";
    std::ofstream(folder.path / "Menu.xml") << "<Scene/>";
    LaunchOptions options;
    options.data = folder.path;
    options.headless = true;
    App::Open(options, "Test");
    const auto as_the_displays_library_does = [] { std::exit(0); };
    EXPECT_EXIT(App::Run(as_the_displays_library_does), testing::ExitedWithCode(EXIT_FAILURE), "");
}

TEST(App, WhoFailsWhenThePlayerLeavesTheWindowCostsHimNoGame) {
    TestContent content;
    GameEvent::EventConnections connections;
    Input::FocusChanged().Connect(connections, [] { throw std::runtime_error("no key"); });
    App::SentToBackground().Connect(connections, [] { throw std::runtime_error("no menu"); });
    Input::Feed::Focus(false);
    Input::BeginFrame();
    App::FollowWindow(false);
    EXPECT_EQ(content.TakeLog(),
              (std::vector<std::string>{"Input::FocusChanged: no key", "App::SentToBackground: no menu"}));
}

}  // namespace
}  // namespace engine
