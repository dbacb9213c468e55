#include <deque>

#include "characters/effects/kinds/timed_parameter_effects.h"
#include "engine/content.h"
#include "engine/drawing/window.h"
#include "engine/interface/canvas.h"
#include "engine/interface/image.h"
#include "gui/hud/attention_mark_base.h"
#include "gui/hud/game_gui.h"
#include "gui/hud/gui_buff.h"
#include "gui/hud/gui_buffs_manager.h"
#include "gui/hud/gui_head_message.h"
#include "gui/hud/gui_popup_message_controller.h"
#include "gui/hud/gui_reward_button.h"
#include "gui/hud/potions/gui_save_potion_slot.h"
#include "gui/hud/potions/hud_potion_buttons_manager.h"
#include "gui/hud_scene.h"
#include "items/inventory/potion_slot_manager.h"
#include "levels/aids/shrine_cards_manager.h"
#include "platform/services.h"
#include "rules/balance/game_variables.h"
#include "rules/game_state.h"
#include "support/screen.h"

using namespace engine;
using Hero::Bags;

namespace {

using Hud = HudScene;

TEST_F(Hud, ShowsHealthStaminaAndWeapon) {
    hero->SetHP(37);
    GameGUI::UpdatePlayerHP();
    EXPECT_EQ(TextOf(Part("Health"), "Text"), "37/" + std::to_string(hero->MaxHP()));
    EXPECT_FLOAT_EQ(Part("Health").FindNamed("Fill")->Find<Image>()->FillAmount(), hero->HPPercent());
    EXPECT_FALSE(Part("StaminaBar").IsActive());
    GameGUI::SetPlayerStaminaValue(0.99f);
    EXPECT_TRUE(Part("StaminaBar").IsActive());

    Dress(*hero, {ItemsManager::GetInfoList(ItemType::Weapon, ItemSubType::Axe).at(0)->Id()});
    EXPECT_EQ(Part("Attack").FindNamed("Icon")->Find<Image>()->GetSprite(),
              Assets::LoadNow<Sprite>("UI/Common[axe]"));
    EXPECT_EQ(Errors(), "");
}

TEST_F(Hud, ItsEdgesFlashAndPulseWhileHealthIsLow) {
    const auto reddest_in = [&](float seconds) {
        float most = 0;
        for (float time = 0; time < seconds; time += 1 / 60.f) {
            Step();
            most = std::max(most, Part("Edges").FindBelow<Image>()->GetColor().r);
        }
        return most;
    };
    EXPECT_EQ(reddest_in(1), 0);
    GameGUI::PlayHitAnimation();
    EXPECT_GT(reddest_in(0.6f), 0.5);
    EXPECT_EQ(reddest_in(1), 0);

    hero->SetHPPercent(0.1);
    EXPECT_GT(reddest_in(1), 0.5);
    GameGUI::PlayDrinkPotionAnimation();
    Run(1);
    EXPECT_GT(reddest_in(1.5f), 0.5);
    hero->SetHPPercent(0.3);
    Run(0.2f);
    EXPECT_EQ(reddest_in(1), 0);
}

TEST_F(Hud, TheFrameOfTheHerosPictureFollowsHimDownAndUp) {
    TestContent content;
    Rectangle& frame =
        *Rectangle::Of(content.Place("<Object name='Frame'><Rectangle position='7 0'/><GUIPlayerCamera "
                                     "normalY='10' deadY='-40'/></Object>"));
    Step();
    hero->ForceDie();
    EXPECT_EQ(frame.AnchoredPosition(), Vec2(7, -40));
    PlayerProfile::GamePlayer().Resurrect();
    EXPECT_EQ(frame.AnchoredPosition(), Vec2(7, 10));
}

TEST_F(Hud, MarksAreSwitchedByTheirKeys) {
    EXPECT_EQ(folder.Log().find("should have key"), std::string::npos) << "those of the windows have none";
    EXPECT_FALSE(Part("PotionMark").IsActive());
    AttentionMarkBase::SetMarkActive("potion_button", true);
    EXPECT_TRUE(Part("PotionMark").IsActive());
    AttentionMarkBase::SetMarkActive("off_anyway", false);
    AttentionMarkBase::SetMarkActive("wanted", true);
    EXPECT_EQ(folder.Log().find("off_anyway"), std::string::npos);
    EXPECT_NE(folder.Log().find("mark with key: wanted"), std::string::npos);
}

TEST_F(Hud, EachCardHasOnePoint) {
    for (const auto card : {ShrineCardType::Fire, ShrineCardType::Gold, ShrineCardType::Fire})
        ShrineCardsManager::IncreaseCardLevel(card);
    EXPECT_EQ(Part("Cards").Children().size(), 2u);
}

TEST_F(Hud, ANewPopUpPushesTheLastOneOutAlsoInAPause) {
    GameState::SetPaused(true);
    for (int round = 0; round < 2; ++round) {
        GuiPopupMessageController::Show("first", 9);
        GuiPopupMessageController::Show("second", 1);
        Run(0.8f);
        const auto shown = hud->FindAllBelow<GUIPopupMessageItem>();
        ASSERT_EQ(shown.size(), 1u);
        EXPECT_EQ(TextOf(shown[0]->Object(), "Text"), "second");
        Run(1);
        EXPECT_FALSE(hud->FindBelow<GUIPopupMessageItem>());
    }
    EXPECT_EQ(hud->FindAllBelow<GUIPopupMessageItem>(Inactive::Included).size(), 2u);
}

TEST_F(Hud, HeadMessagesStandBehindHisBackAndWaitForThePausesEnd) {
    using Handle = GUIHeadMessage::GUIHeadMessageHandle;
    hero->Teleport(Vec3(0), kRight);
    const Handle first{GUIHeadMessage::Show(*hero, "Too heavy", {}, 2)};
    const SceneObject& message = Scene::FindAll<GUIHeadMessage>().at(0)->Object();
    EXPECT_LT(Rectangle::For(*message.FindNamed("Text")).ScreenRect().x, 400);
    GameState::SetPaused(true);
    Run(3);
    GameState::SetPaused(false);
    Run(1.9f);
    EXPECT_EQ(message.FindBelow<Text>()->GetColor().a, 1);
    Run(0.7f);
    EXPECT_FALSE(first.IsShown());

    Handle last;
    for (int i = 0; i < 11; ++i) last.id = GUIHeadMessage::Show(*hero, "Again", {}, 99);
    EXPECT_EQ(last.id, first.id + 11);
    GUIHeadMessage::Hide(first.id);
    GUIHeadMessage::Hide(last.id);
    Run(1);
    EXPECT_FALSE(last.IsShown());
    EXPECT_EQ(Scene::FindAll<GUIHeadMessage>().size(), 10u);
}

/// The camera stops short of side walls, so beside one he is far from the middle of the screen.
TEST_F(Hud, HeadMessagesCoverNeitherTasksNorMap) {
    AddWall({-3.5f, 0, 0}, {0.4f, 3, 20});
    AddWall({3.5f, 0, 0}, {0.4f, 3, 20});
    SceneObject& tasks = *Scene::FindNamed("QuestWindow");
    tasks.SetActive(true);
    for (const int width : {1280, 960, 1680}) {
        Window::Open({.width = width, .height = 720, .kind = Window::Kind::None});
        for (const float side : {-1.f, 1.f}) {
            SCOPED_TRACE(testing::Message() << width << " pixels, side " << side);
            hero->Teleport(kRight * 2.9f * side, -kRight * side);
            Run(3);
            GUIHeadMessage::Show(*hero, "Hmmmmmmmmmmmmmmm", {}, 0.5f);
            Step();
            const SceneObject& message = Scene::FindAll<GUIHeadMessage>().at(0)->Object();
            const Rect text = Rectangle::For(*message.FindNamed("Text")).ScreenRect();
            const Rect list = Rectangle::For(*tasks.FindNamed("Lines")).ScreenRect();
            EXPECT_GE(text.x, list.x + list.width);
            EXPECT_LE(text.x + text.width, Rectangle::For(Part("MapFrame")).ScreenRect().x);
        }
    }
}

struct Buffs : HudScene {
    using Effect = std::shared_ptr<CharacterEffectData>;

    Effect Add(GUIBuffType type) {
        const auto& info = infos.emplace_back(CharacterEffectInfo::EffectSource::Potion, EffectType{},
                                              CharacterParameterType::Armor, type,
                                              CharacterEffectInfo::CalculationType{}, 1);
        const Effect effect = info.CreateData(1, {}, CharacterGroup::Player);
        GUIBuffsManager::AddEffect(effect);
        Run(0.6f);
        return effect;
    }
    Vec2 PlaceOf(std::string_view icon) const { return Part("Buffs").FindChild(icon)->LocalPosition(); }

    std::deque<ParameterTimedEffectInfo> infos;
};

TEST_F(Buffs, ShareAnIconByGroupAndCloseRanks) {
    const Effect first = Add(GUIBuffType::Dodge), second = Add(GUIBuffType::Dodge);
    Add(GUIBuffType::Strength);
    EXPECT_EQ(PlaceOf("Strength"), Vec2(70, -24));
    GUIBuffsManager::RemoveEffect(first);
    Run(0.6f);
    EXPECT_EQ(PlaceOf("Strength"), Vec2(70, -24));
    GUIBuffsManager::RemoveEffect(second);
    Run(0.6f);
    EXPECT_EQ(PlaceOf("Strength"), Vec2(24, -24));
    EXPECT_NEAR(Part("Dodge").LocalScale().x, 0, 1e-5);

    while (PlayerProfile::GamePlayer().OverweightStatus() < OverweightStatus::NoRun) Give(kSword, 1);
    Run(0.6f);
    EXPECT_EQ(PlaceOf("Overweight"), Vec2(24, -24)) << "what lasts goes first";
    for (const auto type :
         {GUIBuffType::Antidot, GUIBuffType::Bleeding, GUIBuffType::Stamina, GUIBuffType::Mastery})
        Add(type);
    EXPECT_EQ(PlaceOf("Mastery"), Vec2(47, -62));
}

struct Potions : HudScene {
    static constexpr std::uint16_t kHealing = 108, kOther = 608;

    Potions() {
        Bags().Clear();
        Give(kHealing, 2);
        Give(kOther, 3);
        while (PotionSlotManager::GetCurrentPotion(3).Count != 3) PotionSlotManager::GoToNextPotion(3);
    }
    static std::pair<int, int> Left() {
        return {PotionSlotManager::GetDrinkPotion(0).Count, PotionSlotManager::GetDrinkPotion(3).Count};
    }
    static void Unfold() {
        Hold(Key::Digit1, 0.3f);
        Step();
    }
    bool IsUnfolded() const { return Part("Potion2").IsActive(); }
};

TEST_F(Potions, ATapDrinksOneAndThenAllRest) {
    Tap(Key::Digit1);
    Click(MiddleOf("Potion1"));
    EXPECT_EQ(Left(), std::pair(1, 3));
    EXPECT_EQ(TextOf(Part("Potion1"), "Count"), "1");
    Run(0.7f);
    Click(MiddleOf("Potion1"));
    Run(0.8f);
    Tap(Key::Digit1);
    EXPECT_EQ(Left(), std::pair(0, 3));
    EXPECT_FLOAT_EQ(Part("Potion1").Find<CanvasGroup>()->Alpha(), 0.7f);
    Give(kHealing, 100);
    EXPECT_EQ(TextOf(Part("Potion1"), "Count"), "");
}

TEST_F(Potions, ASlowFrameMakesNoHoldOfATap) {
    for (const bool is_down : {true, false}) {
        engine::Input::Feed::KeyChanged(Key::Digit1, is_down);
        Step(0.25f);
    }
    EXPECT_EQ(Left(), std::pair(1, 3));
    EXPECT_FALSE(IsUnfolded());
}

TEST_F(Potions, HoldingUnfoldsTheFilledSlotsForAWhile) {
    Tap(Key::Digit2);
    Unfold();
    EXPECT_TRUE(IsUnfolded());
    EXPECT_FALSE(Part("Potion3").IsActive());
    Tap(Key::Digit2);
    Tap(Key::Digit1);
    EXPECT_EQ(Left(), std::pair(2, 2));
    Run(0.8f);
    EXPECT_FALSE(IsUnfolded());

    const std::function<void()> ways_to_fold[] = {[] { Run(5); },
                                                  [] {
                                                      Click({900, 500});
                                                  },
                                                  GameGUI::ShowInventory};
    for (const auto& fold : ways_to_fold) {
        Unfold();
        Click({100, 500});
        EXPECT_TRUE(IsUnfolded());
        fold();
        EXPECT_FALSE(IsUnfolded());
    }
}

TEST_F(Potions, LessonsAllowOneKindOfPressInTheirPause) {
    GameState::SetPaused(true);
    HUDPotionButtonsManager::SetMode(HUDPotionMode::ShortClickTutorial);
    Unfold();
    EXPECT_FALSE(IsUnfolded());
    HUDPotionButtonsManager::SetMode(HUDPotionMode::LongClickTutorial);
    Tap(Key::Digit1);
    Unfold();
    EXPECT_TRUE(IsUnfolded());
    EXPECT_EQ(Left(), std::pair(2, 3));
}

TEST_F(Potions, AQuickSlotRemembersAChoiceThatHasRunOutAndIsSavedWhenTheBagsClose) {
    SceneObject& slot = Instantiate(*Assets::LoadNow<Template>("GUI/Slots/QuickPotion"), &Part("Controls"));
    slot.Find<GUISavePotionSlot>()->Init(3);
    EXPECT_EQ(TextOf(slot, "Count"), "3");
    for (int i = 0; i < 3; ++i) Bags().TakeItem(kOther, 0);
    EXPECT_EQ(TextOf(slot, "Count"), "0");
    EXPECT_EQ(slot.FindNamed("Quality")->Find<Image>()->GetSprite(), ItemsManager::GetInfo(kOther)->Icon());
    Step();
    Click(MiddleOf("Next"));
    EXPECT_EQ(TextOf(slot, "Count"), "");
    EXPECT_FALSE(PotionSlotManager::GetSavedPotion(3));

    for (const Key key : {Key::I, Key::Escape}) {
        EXPECT_TRUE(PotionSlotManager::IsDirty());
        Tap(key);
        Run(0.5f);
    }
    EXPECT_FALSE(PotionSlotManager::IsDirty());
    EXPECT_EQ(Errors(), "");
}

/// Always has a film, and leaves its end to the test.
struct Cinema : platform::Advertising {
    void Start(std::function<void()> started) override { started(); }
    void Load(platform::AdKind, const std::string&) override {}
    bool IsReady(const std::string&) const override { return true; }
    void Show(platform::AdKind, const std::string&, const std::string&) override {}
    GameEvent::Event<platform::AdReport>& Reported() override { return reported; }

    GameEvent::EventInvoker<platform::AdReport> reported;
};

struct WithCinema {
    WithCinema() { platform::Outside().advertising.reset(cinema); }
    ~WithCinema() { platform::Outside() = {}; }

    Cinema* const cinema = new Cinema;
};

/// The level has lasted long enough for the offer.
struct Offer : WithCinema, HudScene {
    using What = platform::AdReport::What;

    Offer() {
        for (float time = 0; time <= GameVariables::Other.DungeonRewardButtonSecondsDelay; time += 0.1f)
            Step(0.1f);
    }
    bool IsOffered() const { return hud->FindBelow<GUIRewardButton>()->IsShown(); }
};

TEST_F(Offer, ComesInNeedKeepsItsTimeBehindAWindowAndComesOnlyOnce) {
    EXPECT_FALSE(IsOffered());
    hero->SetHP(1);
    Run(10.5f);
    GameGUI::HideHUD();
    hero->SetHPPercent(1);
    Run(5);
    EXPECT_FALSE(IsOffered());
    GameGUI::ShowHUD();
    Run(0.1f);
    EXPECT_EQ(TextOf(Part("RewardButton"), "Time"), "20");
    hero->SetHP(1);
    Run(21);
    EXPECT_FALSE(IsOffered());
}

TEST_F(Offer, PaysAndFreesTheControlsAlsoWhenItsSceneIsGone) {
    hero->SetHP(1);
    Run(0.5f);
    Click(MiddleOf("RewardButton"));
    cinema->reported.Run({What::Hidden});
    Run(0.5f);
    EXPECT_FALSE(Bags().GetItem(208, 0));
    Click(MiddleOf("RewardButton"));
    Run(0.5f);
    Mouse(TouchPhase::Began, MiddleOf("RewardButton"));
    EXPECT_FALSE(GameControls::IsEnabled());
    hud->Destroy();
    Step();
    EXPECT_TRUE(GameControls::IsEnabled());
    cinema->reported.Run({What::Rewarded});
    cinema->reported.Run({What::Hidden});
    EXPECT_TRUE(Bags().GetItem(208, 0));
}

struct TownOffer : WithCinema, testing::Test, StartedGame {
    TownOffer() : StartedGame("Scenes/Town") {}
};

TEST_F(TownOffer, ComesToAGrownHeroAfterAWhileAndThenRests) {
    const auto is_offered_within = [](float seconds) {
        return RunUntil([] { return Scene::FindAll<GUIRewardButton>().at(0)->IsShown(); }, seconds);
    };
    PlayerProfile::GamePlayer().PlayerStats().SetLevel(
        GameVariables::Other.MinPlayerLevelToShowTownRewardButton);
    EXPECT_FALSE(is_offered_within(4));
    ASSERT_TRUE(is_offered_within(2));
    Screen::Settle();
    Screen::Click("RewardButton");
    cinema->reported.Run({platform::AdReport::What::Hidden});
    EXPECT_FALSE(is_offered_within(6)) << "also when he didn't watch it to its end";
}

}  // namespace
