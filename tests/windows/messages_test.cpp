#include "engine/interface/interface.h"
#include "windows/windows_scene.h"

using namespace Screen;
using enum WindowAction;

namespace {

using Messages = InTown;
using Actions = std::vector<WindowAction>;

TEST_F(Messages, HaveAnOkButtonOrACloseButtonOrBoth) {
    GameGUIBase::ShowMessage("function_unavailable", false);
    EXPECT_EQ(TextOf("MessageWindow/Text"), "Every chair is taken tonight.");
    EXPECT_TRUE(Find("MessageWindow/CloseButton") && !Find("MessageWindow/OkButton"));
    GameGUIBase::ShowMessage("no.such.key", "agree_button");
    EXPECT_EQ(TextOf("MessageWindow/Text"), "no.such.key");
    EXPECT_EQ(TextOf("MessageWindow/OkButton"), "Agreed");
    EXPECT_TRUE(Find("MessageWindow/CloseButton"));
    GameGUIBase::ShowMessageText("As it is", true);
    EXPECT_EQ(TextOf("MessageWindow/OkButton"), "OK");
    EXPECT_FALSE(Find("MessageWindow/CloseButton"));
}

TEST_F(Messages, ADoubleClickAnswersAQuestionOnce) {
    Reports reports(GameGUIBase::EventSystemMessageWindowAction());
    GameGUIBase::ShowSystemMessage("delete_item_confirmation");
    Settle();
    Click("YesButton");
    Click("YesButton");
    Settle();
    EXPECT_EQ(reports.Take(), (Actions{Opened, YesClicked, Closed}));
}

TEST_F(Messages, ARewardFillsItsSlotsInOrderAndIsGivenOnlyWhenAsked) {
    const Reward reward{.Gold = 120, .Exp = 7, .Items = {60000, kSword}};
    GameGUIBase::ShowRewardMessage("Text", reward, RewardMessageMode::InfoOnly);
    std::vector<std::string> counts;
    for (auto* text : Find("PrizeSlots")->FindAllBelow<engine::Text>()) counts.push_back(text->Content());
    EXPECT_EQ(counts, (std::vector<std::string>{"x120", "x7", "x1"}));
    EXPECT_EQ(Bags().Gold(), 0u);

    GameGUIBase::ShowRewardMessage("you_got", "ok_button", Reward{.Gold = 120, .Items = {kSword}},
                                   RewardMessageMode::AddToInventory);
    EXPECT_EQ(TextOf("TakeButton"), "OK");
    EXPECT_EQ(Bags().Gold(), 120u);
    EXPECT_TRUE(Bags().GetItem(kSword, 0));
}

TEST_F(Messages, ItemsShowAsManyAsThereAreSlotsAndAnyClickClosesThem) {
    GameGUIBase::ShowItemMessage("Text", std::vector<CountedItemData>(9, {NewItem(108), 3}));
    EXPECT_EQ(Find("ItemMessage/Slots")->FindAllBelow<GUIStarsItemSlot>().size(), 5u);
    EXPECT_EQ(TextOf("ItemMessage/Count"), "3");
    GameGUIBase::ShowItemMessage("Text", NewItem(kSword));
    EXPECT_EQ(Find("ItemMessage/Slots")->FindAllBelow<GUIStarsItemSlot>().size(), 1u);
    Settle();
    Click("ItemMessage/Slots");
    Settle();
    EXPECT_FALSE(GameState::IsPaused());
}

struct Help : InTown {
    Help() {
        engine::SceneObject& object = engine::Scene::Create("Control", Find("TownHud"));
        control = object.Add<engine::Rectangle>();
        control->SetSize({100, 60});
        object.Add<engine::Button>().Clicked().Connect([this] { ++clicks; });
    }

    engine::Ref<engine::Rectangle> control;
    int clicks = 0;
};

TEST_F(Help, LeavesExactlyItsControlFreeOnEveryScreen) {
    GameGUIBase::ShowHelpMessage("help_collect", nullptr, control);
    Click("Control");
    EXPECT_EQ(clicks, 0) << "it has not opened yet";
    for (const Vec2 screen : {Vec2(1280, 720), Vec2(1920, 1080)}) {
        engine::Interface::SetScreenSize(screen);
        Settle();
        const auto size_of = [](std::string_view blocker) {
            return engine::Rectangle::For(*Find(blocker)).Size();
        };
        EXPECT_NEAR(size_of("LeftBlockingImage").x, 590, 0.01);
        EXPECT_NEAR(size_of("RightBlockingImage").x, 590, 0.01);
        EXPECT_NEAR(size_of("TopBlockingImage").y, 330, 0.01);
        EXPECT_NEAR(size_of("BottomBlockingImage").y, 330, 0.01);
        EXPECT_FALSE(engine::Rectangle::For(*Find("Bubble")).ScreenRect().Contains(MiddleOf("Control")));
        Click("Control");
    }
    EXPECT_EQ(clicks, 2);
    Click("TownHud/MenuButton");
    Tap(Key::Escape);
    Settle();
    EXPECT_TRUE(Find("HelpMessageWindow") && !Find("MenuWindow"));
}

TEST_F(Help, WithItsButtonBlocksEverythingAndStaysUntilItIsHidden) {
    HelpMessageSettings settings;
    settings.CutoutRect = control;
    Windows().ShowHelpMessage("help_collect", settings, true);
    Settle();
    Reports reports(GameGUIBase::EventHelpMessageWindowAction());
    Click("Control");
    Click("HelpMessageWindow/OkButton");
    Settle();
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(reports.Take(), Actions{YesClicked});

    GameGUIBase::HideHelpMessage();
    Step();
    GameGUIBase::ShowHelpMessage("help_run");
    Settle();
    EXPECT_EQ(reports.Take(), Actions{Opened}) << "the next bubble must not fade out with the last";
}

TEST_F(Help, TakesTheKeyThatItTeachesForItsOk) {
    GameGUIBase::ShowHelpMessage("help_run");
    Settle();
    Reports reports(GameGUIBase::EventHelpMessageWindowAction());
    Tap(engine::Key::W);
    EXPECT_EQ(reports.Take(), Actions{}) << "that is the key of another bubble";
    Tap(engine::Key::LeftShift);
    EXPECT_EQ(reports.Take(), Actions{YesClicked});
}

TEST(HelpPosition, WithoutItsControlShowsTheButtonAndSaysSo) {
    const StartedGame game("Scenes/Town");
    GameGUIBase::ShowHelpMessage("help_collect", nullptr, nullptr);
    EXPECT_TRUE(Find("HelpMessageWindow/OkButton"));
    EXPECT_TRUE(game.Errors().find("the control of help_collect is missing") != std::string::npos);
}

TEST(HelpPosition, ThatTheSceneLacksIsLoggedAndShowsNothing) {
    const StartedGame game("Scenes/Town");
    GameGUIBase::ShowHelpMessage("help_collect", -1, true);
    EXPECT_FALSE(GameState::IsPaused());
    EXPECT_TRUE(game.Errors().find("help window settings unavailable: -1") != std::string::npos);
}

}  // namespace
