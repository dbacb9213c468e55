#include "characters/player.h"
#include "engine/animation/animator.h"
#include "engine/drawing/particles.h"
#include "engine/input/input.h"
#include "engine/interface/rectangle.h"
#include "save/game_lock.h"
#include "support/running_game.h"
#include "windows/hero/ui_player.h"
#include "windows/hero/ui_player_picture.h"
#include "windows/windows_scene.h"

using namespace Screen;
using engine::SceneObject;

namespace {

constexpr std::uint16_t kAmulet = 601, kPotion = 108;

SceneObject& BagSlot(std::size_t index) {
    return *Find("SlotsContainer")->Children()[index];
}

void ClickOn(SceneObject& control) {
    ClickAt(engine::Rectangle::For(control).ScreenRect().Middle());
    Settle();
}

std::shared_ptr<ItemData> Marked(std::uint16_t id) {
    auto item = NewItem(id);
    item->SetMarked(true);
    return item;
}

struct OpenBags : InTown {
    OpenBags() {
        Bags().Clear();
        Open();
    }
    static void Open() {
        GameGUIBase::ShowInventory();
        Settle();
    }
    static GUIInventoryWindow& Window() { return *Windows().inventoryWindow; }
    static PlayerStats& Stats() { return PlayerProfile::GamePlayer().PlayerStats(); }
    static engine::Animator& Figure() { return *UIPlayer::Instance()->Object().Find<engine::Animator>(); }
};

TEST_F(OpenBags, TheLoadTurnsFromGreenToRed) {
    using enum OverweightStatus;
    const WeightLook look;
    EXPECT_EQ(look.Text(1234.56f, 50, GoodWeight), "<color=#00FF00FF>1,234.6</color> / 50.0 kg");
    const std::pair<OverweightStatus, std::string> colors[] = {{NormalWeight, "FFEB04FF"},
                                                               {LowerStamina, "FF7B02FF"},
                                                               {LowerSpeed, "FF5201FF"},
                                                               {NoRun, "FF2900FF"},
                                                               {NoMove, "FF0000FF"}};
    for (const auto& [status, color] : colors)
        EXPECT_EQ(look.Text(999.9f, 1e6f, status), "<color=#" + color + ">999.9</color> / 1,000,000.0 kg");
}

TEST_F(OpenBags, TheMouseDressesTheHeroAndHisFigure) {
    Bags().AddInventoryItem(NewItem(kBuckler));
    Bags().AddGold(77);
    EXPECT_EQ(TextOf("PurseGold/Text"), "77");
    const std::string load = TextOf("Load/Text");

    ClickOn(BagSlot(0));
    Use("ItemInfo/TopButton");
    EXPECT_TRUE(Bags().IsShieldInHand());
    EXPECT_NE(TextOf("Load/Text"), load);
    EXPECT_TRUE(Find("ShieldSlot/Icon")->Find<engine::Image>()->GetSprite());
    Run(1);
    EXPECT_EQ(Figure().State(0), "Shield");

    Use("ShieldSlot");
    EXPECT_EQ(TextOf("ItemInfo/BottomButton/Text"), "On the back");
    Use("ItemInfo/BottomButton");
    Run(1);
    EXPECT_EQ(Figure().State(0), "OneHandedWeapon");
}

TEST_F(OpenBags, TheKeysGoIntoThePanelAndComeBack) {
    Bags().AddInventoryItem(NewItem(kSword));
    Bags().AddInventoryItem(NewItem(kBuckler));
    const auto is_at_first_slot = [] {
        return engine::Rectangle::For(BagSlot(0)).ScreenRect().Contains(engine::Input::PointerPosition());
    };
    for (int i = 0; i < 30 && !is_at_first_slot(); ++i) Tap(Key::Tab);

    for (int i = 0; i < 4; ++i) {
        Tap(Key::Enter);
        Settle();
    }
    EXPECT_TRUE(Bags().RightHandItem() && Bags().LeftHandItem());
    Tap(Key::I);
    Settle();
    EXPECT_FALSE(Window().IsShown());
}

TEST_F(OpenBags, SlotsComeAndGoWithTheBagAndMarksAreUsedAgain) {
    const auto marks = [] {
        return Window().Object().FindAllBelow<GUIAttentionMark>(engine::Inactive::Included).size();
    };
    const std::size_t marks_of_lessons = marks();
    for (int i = 0; i < 25; ++i) Bags().AddInventoryItem(NewItem(kSword));
    Bags().AddInventoryItem(Marked(kBuckler));
    EXPECT_EQ(std::ssize(Find("SlotsContainer")->Children()), Bags().GetNumSlots(SlotType::Weapons));
    EXPECT_TRUE(BagSlot(25).Find<GUIInventorySlot>()->IsMarked());
    Settle();
    Find("Bag/List")->Find<engine::ScrollView>()->WheelTurned(-4);
    Settle();
    ClickOn(BagSlot(25));
    EXPECT_TRUE(Find("ItemInfo/TopButtonMark"));

    Bags().AddInventoryItem(Marked(kPotion));
    Use("PotionsButton");
    EXPECT_EQ(Find("SlotsContainer")->Children().size(), 20u);
    EXPECT_TRUE(BagSlot(0).Find<GUIInventorySlot>()->IsMarked());
    EXPECT_EQ(marks(), marks_of_lessons + 1);
}

TEST_F(OpenBags, WhileALessonForbidsItNothingClosesThem) {
    int close_clicks = 0;
    GameEvent::EventConnections connections;
    Window().EventCloseClicked().Connect(connections, [&] { ++close_clicks; });
    const std::function<void()> ways[] = {[] { Click("RightPart/CloseButton"); },
                                          [] { ClickAt(kBesideTheWindow); }, [] { Tap(Key::Escape); }};

    for (const auto& try_to_close : ways) {
        Open();
        Window().SetCloseForbidden(true, "tutorial.level.inventory_close_forbidden");
        try_to_close();
        Settle();
        Use("HelpMessageWindow/OkButton");
        EXPECT_TRUE(Window().IsOpen());

        Window().SetCloseForbidden(false, "");
        try_to_close();
        Settle();
        EXPECT_FALSE(GameState::IsPaused());
    }
    EXPECT_EQ(close_clicks, 3);
}

TEST_F(OpenBags, PointsAreSpentOnTheStatsTabAndANewLevelShowsTheHero) {
    while (Stats().StatPoints() > 0) Stats().PointToStat(PlayerStatType::Agility);
    Stats().IncStatPoints(1);
    const std::uint64_t strength = Stats().GetStat(PlayerStatType::Strength);
    Use("StatsButton");
    EXPECT_EQ(TextOf("StatPointsText"), "Stat points: 1");

    Use("Strength/PlusTrigger");
    EXPECT_EQ(TextOf("Strength/ValueText"), std::to_string(strength + 1));
    EXPECT_EQ(TextOf("StatPointsText"), "Stat points: 0");
    EXPECT_FALSE(Find("Strength/PlusTrigger"));

    Stats().AddExperience(Stats().NextLevelExperience());
    EXPECT_TRUE(Find("CharacterTab") && !Find("StatsTab"));
    EXPECT_EQ(TextOf("HeroFrame/Title"), "Level 2");
    EXPECT_TRUE(Find("HeroFigure/LevelUp")->Find<engine::Particles>()->IsEmitting());
}

TEST_F(OpenBags, TheQuickSlotsShowOnlyOnceTheyAreUnlocked) {
    GameLock::SetLocked(GameLock::Feature::PotionSlots, true);
    Use("PotionsButton");
    EXPECT_EQ(Window().CurrentTab(), GUIInventoryTabType::Potions);
    EXPECT_FALSE(Find("QuickSlot0"));

    GameLock::SetLocked(GameLock::Feature::PotionSlots, false);
    Use("RightPart/CloseButton");
    Open();
    EXPECT_TRUE(Find("QuickSlot0") && !Find("CharacterTab"));
}

TEST_F(OpenBags, TheFigureTurnsWithADragAndByItself) {
    const SceneObject& figure = UIPlayer::Instance()->Object();
    const Vec3 before = figure.Forward();
    const Vec2 middle = MiddleOf("InventoryWindow/HeroPicture");
    PressAt(middle);
    for (const float way : {20.f, 40.f}) {
        engine::Input::Feed::TouchChanged(engine::kMouseTouch, middle + Vec2(way, 0),
                                          engine::TouchPhase::Moved);
        Step();
    }
    ReleaseAt(middle + Vec2(40, 0));
    const Vec3 dragged = figure.Forward();
    EXPECT_LT(dragged.z, 0);
    EXPECT_GT(dragged.x, before.x);  // his face follows the mouse

    UIPlayerRotator::EnableAutoRotation(180);
    Run(1);
    EXPECT_LT(glm::dot(figure.Forward(), dragged), -0.95f);
}

TEST_F(OpenBags, EnterEmptiesAChestEvenOfAnAmulet) {
    Use("RightPart/CloseButton");
    ChestInventory chest{InventoryGUISettings(2, 4, false)};
    for (const std::uint16_t id : {kAmulet, kSword}) chest.AddInventoryItem(NewItem(id));
    GameGUIBase::ShowChestWindow("Chest", chest);
    Settle();
    for (int i = 0; i < 4; ++i) {
        Tap(Key::Enter);
        Settle();
    }
    EXPECT_TRUE(chest.IsEmpty());
    EXPECT_TRUE(Bags().GetItem(kAmulet, 0));
    Windows().chestWindow->HideIfOpen();
}

TEST_F(OpenBags, TheHelpPointsAtTheFirstMarkedItem) {
    Bags().AddInventoryItem(NewItem(kSword));
    GameGUIBase::ShowMarkedItemHelp("help_take_item");
    EXPECT_FALSE(Windows().helpMessageWindow->IsOpen());

    Bags().AddInventoryItem(Marked(kBuckler));
    Bags().AddInventoryItem(Marked(kAmulet));
    GameGUIBase::ShowMarkedItemHelp("help_take_item");
    Settle();
    ClickOn(BagSlot(2));
    EXPECT_FALSE(Find("ItemInfo"));
    ClickOn(BagSlot(1));
    ASSERT_TRUE(Find("ItemInfo"));
    EXPECT_EQ(TextOf("ItemInfo/Title"), NewItem(kBuckler)->Info().Title());
}

struct BagsInADungeon : testing::Test {
    BagsInADungeon() {
        game.SkipLessons();
        game.Enter(2);
        game.Run(1);
    }
    ~BagsInADungeon() override { EXPECT_EQ(game.TakeErrors(), std::vector<std::string>{}); }
    RunningGame game;
};

TEST_F(BagsInADungeon, PotionsWaitForTheirLessonAndAreThenDrunk) {
    Bags().AddInventoryItems(NewItem(kPotion), 2);
    const SlotIdentifier first{SlotType::Potions, 0};
    const std::int32_t count = Bags().GetNumItems(first);
    GameLock::SetLocked(GameLock::Feature::PotionSlots, true);
    OpenBags::Open();
    Use("PotionsButton");
    EXPECT_EQ(OpenBags::Window().CurrentTab(), GUIInventoryTabType::Weapons);
    EXPECT_EQ(TextOf("MessageWindow/Text"), "You will learn this soon.");
    Use("MessageWindow/OkButton");

    GameLock::SetLocked(GameLock::Feature::PotionSlots, false);
    Use("PotionsButton");
    ClickOn(BagSlot(0));
    Use("ConsumablesInfo/BottomButton");
    EXPECT_EQ(Bags().GetNumItems(first), count - 1);
}

TEST_F(BagsInADungeon, TheFigureKneelsWhileTheHeroIsDown) {
    Player& hero = *Player::Current();
    const auto tell = [&](CharacterCallback what) {
        static_cast<GameEvent::EventInvoker<>&>(hero.GetEvent(what)).Run();
    };
    tell(CharacterCallback::Die);
    EXPECT_EQ(OpenBags::Figure().Get("KnockDown"), 1);
    tell(CharacterCallback::Resurrect);
    EXPECT_EQ(OpenBags::Figure().Get("KnockDown"), 0);
    EXPECT_EQ(OpenBags::Figure().Get("OneHandedWeapon"), 1);
}

}  // namespace
