#include <algorithm>
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "core/documents.h"
#include "engine/app/app.h"
#include "engine/interface/image.h"
#include "engine/interface/interface.h"
#include "gui/cameras/town_camera.h"
#include "rules/balance/game_variables.h"
#include "save/game_lock.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "support/calendar.h"
#include "support/town_visit.h"
#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_manager.h"
#include "town/quests/quest_manager.h"
#include "town/salary_manager.h"
#include "windows/menu/invitations.h"
#include "windows/town/town_gui.h"
#include "windows/windows_scene.h"

using namespace Screen;
using namespace std::chrono_literals;

namespace {

struct TownFront : testing::Test, TownVisit {
    using Key = engine::Key;

    ~TownFront() override { EXPECT_EQ(TakeErrors(), std::vector<std::string>{}); }

    static void Hit(Key key) {
        Tap(key);
        Settle();
    }
    static void GuardSays(std::string_view key, TownerMode mode) {
        GameGUIBase::ShowTownerWindow(key, TownerImageMode::Guard, mode, BuildingType::Unknown);
        Settle();
    }
    static std::string Words() { return TextOf("TownerWindow/Words"); }
    static bool Shows(std::string_view image, std::string_view person) {
        return Find(image)->Find<engine::Image>()->GetSprite() ==
               engine::Assets::Use<engine::Sprite>("UI/Portraits[" + std::string(person) + "]");
    }
    static Inventory& Chest() { return PlayerProfile::GamePlayer().TownChest(); }
    /// Those of the chest's grid.
    static long Cells() {
        return std::ranges::count_if(Find("TownChestWindow/SlotContainer")->Children(),
                                     &engine::SceneObject::IsActive);
    }
    float SecondsUntil(std::string_view window) {
        float seconds = 0;
        for (; !Find(window) && seconds < 20; seconds += kFrame) Step();
        return seconds;
    }
};

TEST_F(TownFront, TheGameGoesOnWhenTheLastWindowOfEitherKindHasClosed) {
    std::array<std::string_view, 3> order{"InnWindow", "MessageWindow", "TownRewardWindow"};
    do {
        TownGUI::ShowBuildingWindow(BuildingType::Inn);
        TownGUI::ShowTownRewardWindow(BuildingType::Inn, "guard_reward", {});
        GameGUIBase::ShowMessage("function_unavailable", true);
        Settle();
        for (const std::string_view window : order) {
            EXPECT_TRUE(GameState::IsPaused()) << window << " is still open";
            Find(window)->Find<GUIWindow>()->Hide();
            Settle();
        }
        EXPECT_FALSE(GameState::IsPaused());
    } while (std::ranges::next_permutation(order).found);
}

TEST_F(TownFront, EscapeClosesTheTopmostAndNeverAReward) {
    Open(BuildingType::Inn);
    GuardSays("guard_info", TownerMode::Text);
    Hit(Key::Escape);
    EXPECT_TRUE(Find("InnWindow") && !Find("TownerWindow"));

    TownGUI::ShowTownRewardWindow(BuildingType::Unknown, "guard_reward",
                                  std::vector<CountedItemData>(12, {NewItem(908), 2}));
    Settle();
    EXPECT_TRUE(Shows("TownRewardWindow/Portrait", "guard"));
    Hit(Key::Escape);
    ClickAt(kBesideTheWindow);
    Settle();
    EXPECT_TRUE(Find("InnWindow") && Find("TownRewardWindow"));
    Hit(Key::Enter);
    ClickAt(kBesideTheWindow);
    Settle();
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(TownFront, EnterLeadsOnWhileTheLastWindowStillFades) {
    const std::function<void()> windows[] = {
        [] {
            TownGUI::ShowTownRewardWindow(BuildingType::Watchtower, "guard_reward", {{NewItem(908), 2}});
        },
        [] { GameGUIBase::ShowMessage("function_unavailable", true); },
    };
    for (const auto& open_window : windows) {
        open_window();
        Settle();
        Tap(Key::Enter);
        ASSERT_TRUE(GameState::IsPaused());
        Hit(Key::Enter);
        EXPECT_TRUE(Find("GateWindow"));
        Hit(Key::Escape);
    }
}

TEST_F(TownFront, TheGuardAnswersAtTheLockedGate) {
    GameLock::SetBuildingMainTabLocked(BuildingType::Gate, true);
    Open(BuildingType::Gate);
    EXPECT_EQ(Words(), "Not yet. First do what you were told here in town.");
    Hit(Key::Enter);
    EXPECT_FALSE(Find("GateWindow") || GameState::IsPaused());
}

TEST_F(TownFront, ASaleSpeaksOnceInPlaceOfTheStoreAndLeavesNoPauseBehind) {
    Calendar::Set(2026, 6, 3);
    Relaunch();
    GoToTown();
    Open(BuildingType::Store);
    EXPECT_TRUE(Find("TownerWindow") && !Find("StoreWindow"));
    Hit(Key::Escape);
    EXPECT_FALSE(GameState::IsPaused());
    Open(BuildingType::Store);
    EXPECT_TRUE(Find("StoreWindow"));
}

TEST_F(TownFront, ASpeechThatIsCutShortLeavesNoPagesBehind) {
    constexpr std::string_view kPages[] = {"inn.story.1", "inn.story.2", "inn.story.3"};
    const auto innkeeper_tells = [&] {
        GameGUIBase::ShowTownerWindow(kPages, TownerImageMode::BuildingPerson, TownerMode::Text,
                                      BuildingType::Inn);
        Settle();
        Hit(Key::Enter);
    };
    innkeeper_tells();
    EXPECT_TRUE(Shows("TownerWindow/Portrait", "innkeeper"));
    Hit(Key::Enter);
    EXPECT_EQ(Words(), "I keep their tables free.");
    Hit(Key::Enter);
    EXPECT_FALSE(Find("TownerWindow"));

    innkeeper_tells();
    EXPECT_EQ(Words(), "Some even come back.");
    Press("TownerWindow/CloseButton");
    GuardSays("guard_info", TownerMode::Text);
    EXPECT_TRUE(Shows("TownerWindow/Portrait", "guard"));
    Hit(Key::Enter);
    EXPECT_FALSE(Find("TownerWindow"));
}

TEST_F(TownFront, TheModeOfASpeechSaysWhereItsButtonsLead) {
    GuardSays("guard_info", TownerMode::Normal);
    Press("InfoButton");
    EXPECT_TRUE(Find("InfoTab") && !Find("TownerWindow/Words"));
    Hit(Key::Enter);
    EXPECT_TRUE(!Find("InfoTab") && Find("TownerWindow/Words"));

    GuardSays("guard_task", TownerMode::Task);
    EXPECT_FALSE(Find("InfoButton"));
    Hit(Key::Enter);
    EXPECT_EQ(Words(), "Here, take this and spend it well.");
    EXPECT_EQ(TextOf("TownerWindow/OkButton"), "OK");

    GuardSays("store.hello", TownerMode::IAP);
    Hit(Key::Enter);
    EXPECT_TRUE(Find("StoreWindow") && !Find("MainTab") && !Find("TownerWindow"));
    EXPECT_TRUE(GameState::IsPaused());
}

TEST_F(TownFront, TheChestShowsItsThingsInWholeLines) {
    Press("Corners/ChestButton");
    EXPECT_TRUE(Find("EmptyChestInfoText") && !Find("TownChestWindow/Grid"));
    const std::pair<int, long> cells_by_things[] = {{1, 8}, {8, 8}, {9, 12}, {12, 12}};
    for (int things = 0; const auto& [wanted, cells] : cells_by_things) {
        for (; things < wanted; ++things) Chest().AddInventoryItem(NewItem(403));
        EXPECT_EQ(Cells(), cells) << wanted;
        EXPECT_EQ(TextOf("CapacityText"), "In use: " + std::to_string(wanted) + " / 12");
    }
}

TEST_F(TownFront, WithTheKeysAloneHeTakesSomethingOutOfTheChestForGood) {
    for (const std::uint16_t id : {411, 403}) Chest().AddInventoryItem(NewItem(id));
    Chest().TakeItem({SlotType::Inventory, 0});  // leaves a gap
    Hit(Key::C);
    Hit(Key::Enter);
    EXPECT_EQ(TextOf("ItemInfo/Title"), "Leather boots");
    Hit(Key::Enter);
    EXPECT_EQ(TextOf("CapacityText"), "In use: 0 / 12");
    Hit(Key::Enter);
    EXPECT_TRUE(Find("InventoryWindow") && !Find("TownChestWindow"));

    Relaunch();
    EXPECT_TRUE(Bags().GetItem({SlotType::Weapons, 0}));
}

TEST_F(TownFront, AHatThatAQuestSavesAsItLeavesTheChestIsNotDoubled) {
    const std::uint16_t hat = 440;
    Chest().AddInventoryItem(NewItem(hat));
    int saves = 0;
    GameEvent::EventConnections quest;  // one that saves whenever it hears something
    Bags().EventInventoryChanged().Connect(quest, [&saves] { saves += PlayerProfile::SavePlayer(true); });
    for (const Key key : {Key::C, Key::Enter, Key::Enter}) Hit(key);
    ASSERT_GT(saves, 0);
    quest.DisconnectAll();
    Relaunch();
    EXPECT_TRUE(Bags().GetItem(hat, 0));
    EXPECT_FALSE(Chest().GetItem(hat, 0));
}

TEST_F(TownFront, BootsThatEndAQuestDoNotCostHimThoseThatTheyReplace) {
    const std::uint16_t boots = 403;
    Bags().Clear();
    const SlotIdentifier slot = *Bags().AddInventoryItem(NewItem(boots));
    QuestManager::StartQuest("dress_boots", false);
    Bags().AddClothes(NewItem(boots));
    Bags().ToClothSlot(slot);
    ASSERT_EQ(QuestManager::GetQuestState("dress_boots"), TaskQuestState::Done);
    Relaunch();
    EXPECT_EQ(Bags().GetItems(SlotType::Weapons, {}, 0).size(), 1u);
}

TEST_F(TownFront, WithTheKeysAloneHePutsSomethingIntoTheChestForGood) {
    Bags().AddInventoryItem(NewItem(403));
    Hit(Key::I);
    PressWithKeys(Find("InventoryWindow/SlotsContainer")->Children().front());
    PressWithKeys(Find("ItemInfo/BottomButton"));
    Hit(Key::Escape);
    Relaunch();
    EXPECT_TRUE(Chest().GetItem({SlotType::Inventory, 0}));
    EXPECT_FALSE(Bags().GetItem({SlotType::Weapons, 0}));
}

TEST_F(TownFront, ClosingTheProgramKeepsWhatWasChangedInAnOpenWindow) {
    const auto points = [] { return PlayerProfile::GamePlayer().PlayerStats().StatPoints(); };
    const auto points_before = points();
    Hit(Key::K);
    Press("SkillsWindow/Strength/PlusTrigger");
    Chest().AddInventoryItem(NewItem(403));
    engine::App::FollowWindow(true);
    Relaunch();
    EXPECT_EQ(points(), points_before - 1);
    EXPECT_TRUE(Chest().GetItem({SlotType::Inventory, 0}));
}

TEST_F(TownFront, LockedButtonsStayAwayUntilTheyAreShown) {
    GameLock::SetLocked(GameLock::Feature::Chest, true);
    GameGUIBase::HideHUD();
    GameGUIBase::ShowHUD();
    Hit(Key::C);
    EXPECT_FALSE(GameState::IsPaused());
    TownGUI::ShowChestButton();
    Hit(Key::C);
    EXPECT_TRUE(Find("TownChestWindow"));
}

TEST_F(TownFront, EveryHelpPositionHasItsHoleAndItsMark) {
    for (int position = 0; position <= static_cast<int>(TownGUI::HelpMessageMode::PotionsTab); ++position) {
        SCOPED_TRACE(position);
        const bool is_in_inventory = (position >= 1 && position <= 7) || position == 18;
        const Key opener = is_in_inventory                   ? Key::I
                           : position >= 9 && position <= 14 ? Key::K
                           : position == 17                  ? Key::M
                                                             : Key::None;
        if (opener != Key::None) Hit(opener);
        TownGUI::ShowHelpMessage("this_is_weight", position, false);
        Settle();
        EXPECT_TRUE(Find("Help" + std::to_string(position)));
        EXPECT_FALSE(Find("HelpMessageWindow/OkButton")) << "it stands in for a missing hole";
        TownGUI::HideHelpMessage();
        Settle();
        if (opener != Key::None) Hit(Key::Escape);
    }
}

TEST_F(TownFront, TheInnMarksAChallengeUntilHeHasSeenIt) {
    Open(BuildingType::Inn);
    EXPECT_TRUE(Find("ChallengeMark"));
    Press("ChallengeButton");
    Press("Houses/BackButton");
    EXPECT_FALSE(Find("ChallengeMark"));
}

TEST_F(TownFront, TheSkillsButtonIsMarkedForFreePointsAndForNewSkills) {
    const auto health = [] { return PlayerProfile::GamePlayer().HP(); };
    const auto health_before = health();
    Hit(Key::K);
    for (int clicks = 0; Find("PointsMark") && clicks < 10; ++clicks)
        Press("SkillsWindow/Constitution/PlusTrigger");
    EXPECT_EQ(PlayerProfile::GamePlayer().PlayerStats().StatPoints(), 0u);
    MasteryManager::GetMasteryData(MasteryType::Axes)->SetLevel(3);
    Step();
    EXPECT_TRUE(Find("PointsMark") && Find("AxesButton/Mark") && !Find("ParametersMark"));

    Hit(Key::Escape);
    Hit(Key::I);
    EXPECT_GT(health(), health_before);
    EXPECT_EQ(TextOf("InventoryHealth/Text"), std::to_string(health()) + "/" + std::to_string(health()));
}

TEST_F(TownFront, PopUpsComeOneByOneAndOnlyWhileNothingIsOpen) {
    SalaryManager::SetSalaryEnabled();
    PlayerProfile::SaveGame();
    Calendar::Pass(48h);
    Relaunch();
    MasteryManager::SetEndedTrainingMastery(*MasteryManager::GetMasteryData(MasteryType::Axes));
    PlayerProfile::SaveGame();
    GoToTown();
    Open(BuildingType::Board);
    TownVisit::Run(3);
    EXPECT_FALSE(Find("TownRewardWindow"));
    Leave();

    const auto gold = Bags().Gold();
    EXPECT_LT(SecondsUntil("TownRewardWindow"), 1);
    EXPECT_GT(Bags().Gold(), gold);
    EXPECT_TRUE(Shows("TownRewardWindow/Portrait", "captain"));
    TownVisit::Run(6);
    Hit(Key::Enter);
    EXPECT_NEAR(SecondsUntil("TrainingEndedMessage"), 5, 0.3);
    Hit(Key::Enter);

    QuestManager::StartQuest("find_christmas_hat", false);
    QuestManager::DoneQuest("find_christmas_hat");
    EXPECT_NEAR(SecondsUntil("TownRewardWindow"), 1, 0.3) << "it has come up during the visit";
    EXPECT_TRUE(Shows("TownRewardWindow/Portrait", "smith"));
    EXPECT_FALSE(QuestManager::HasQuestRewards());
}

TEST_F(TownFront, ThePagesRewardAndTheInvitationsComeOnceEach) {
    PlayerProfile::social_page = PlayerProfile::store_page = "https://example.org";
    GameVariables::Load(
        ParseDocument("<GameVariables><Other><RateUsPopUpFirstLevel>1</RateUsPopUpFirstLevel>"
                      "<FacebookPopUpFirstLevel>1</FacebookPopUpFirstLevel></Other></GameVariables>"));
    GoToTown();
    EXPECT_LT(SecondsUntil("FacebookWindow"), 1.1f);
    Settle();
    Hit(Key::Escape);
    EXPECT_NEAR(SecondsUntil("RateUsWindow"), 5, 0.3);
    Settle();
    Press("RateUsWindow/CloseButton");

    const auto diamonds = Bags().Diamonds();
    PlayerProfile::FacebookInvitation().is_link_activated =
        true;  // as from the main menu, before his first dungeon
    GoToTown();
    EXPECT_LT(SecondsUntil("RewardMessage"), 1.1f);
    GoToTown();
    TownVisit::Run(7);
    EXPECT_FALSE(GameState::IsPaused());
    Relaunch();
    EXPECT_EQ(Bags().Diamonds(), diamonds + 10);
    EXPECT_FALSE(PlayerProfile::NeedFacebookReward());
}

TEST_F(TownFront, PayIsNotHandedToOneWhoIsLeaving) {
    SalaryManager::SetSalaryEnabled();
    Calendar::Pass(24h);
    Relaunch();
    GoToTown();
    ASSERT_TRUE(SalaryManager::NeedGetSalary());
    GameState::SetLeavingScene(true);
    TownVisit::Run(2);
    EXPECT_TRUE(SalaryManager::NeedGetSalary());
}

TEST_F(TownFront, ANewShapeOfTheScreenLeavesTheCameraWhereItIs) {
    TownCamera& camera = *engine::Scene::FindAll<TownCamera>().at(0);
    for (const BuildingType building : {BuildingType::Gate, BuildingType::Store, BuildingType::Board}) {
        camera.SetCameraToBuilding(building);
        Settle();
        const float place = camera.Object().Position().x;
        for (const Vec2 size : {Vec2(2520, 1080), Vec2(1024, 768), Vec2(1280, 720)}) {
            engine::Interface::SetScreenSize(size);
            Settle();
            EXPECT_NEAR(camera.Object().Position().x, place, 0.01f) << size.x;
        }
    }
}

}  // namespace
