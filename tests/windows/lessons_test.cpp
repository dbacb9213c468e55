#include <gtest/gtest.h>

#include "characters/player.h"
#include "core/saved_units.h"
#include "core/texts/localization.h"
#include "engine/interface/canvas.h"
#include "engine/interface/interface.h"
#include "engine/templates/scenes.h"
#include "game/start/game_system.h"
#include "items/inventory/potion_slot_manager.h"
#include "levels/level.h"
#include "save/game_lock.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "support/newcomer.h"
#include "town/quests/quest_manager.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/lessons/lessons.h"
#include "windows/windows_scene.h"

namespace {

using Feature = GameLock::Feature;

bool has_learned(TutorialType lesson) {
    return TutorialManager::GetTutorialState(lesson) == TutorialState::Done;
}

void expect_the_same_when_read(BinaryUnitType type, void (*save)(BinaryUnit&), bool (*load)(BinaryUnit&)) {
    BinaryUnit first(type), second(type);
    save(first);
    EXPECT_TRUE(load(first));
    save(second);
    EXPECT_EQ(BytesOf(first), BytesOf(second));
}

struct Lessons : testing::Test {
    ~Lessons() override { EXPECT_EQ(he.game.TakeErrors(), std::vector<std::string>{}); }

    void SkipIntro() {
        GameLock::SetAllBuildingLocked(true);
        for (const Feature taught : {Feature::Collect, Feature::Attack, Feature::Block})
            GameLock::SetLocked(taught, false);
        PlayerProfile::SetGameIsNotNew();
        using enum TutorialType;
        for (const TutorialType lesson : {Intro, TownFirst, TownSecond, TownThird, MagicChest})
            TutorialManager::DoneTutorial(lesson);
        he.Restart();
    }
    void Learn(TutorialType lesson) {
        he.PlayUntil([lesson] { return has_learned(lesson); });
    }
    /// Once, instead of his answer.
    void AtBubble(std::string_view key, std::function<void()> deed) {
        he.on_bubble = [text = Localization::Translate(key, key), deed](const std::string& shown) mutable {
            if (shown != text || !deed) return false;
            std::exchange(deed, nullptr)();
            return true;
        };
    }
    /// From the first on, every bubble that is new to him is the last that he sees of this run of the
    /// program.
    void RestartAtEachBubble(std::string_view first = "") {
        he.on_bubble = [this, first](const std::string& text) {
            if (!first.empty() && he.TimesRead(first) == 0) return false;
            if (!interrupted.insert(text).second) return false;
            expect_the_same_when_read(BinaryUnitType::ActiveQuests, QuestManager::Save, QuestManager::Load);
            expect_the_same_when_read(BinaryUnitType::TutorialManager, TutorialManager::Save,
                                      TutorialManager::Load);
            PlayerProfile::SaveGame();
            he.Restart();
            return true;
        };
    }
    void LearnAndRestartAtVictory(TutorialType lesson) {
        bool has_restarted = false;
        he.on_window = [&](const std::string& name) {
            if (name != "EndLevelTextWindow" || !has_learned(lesson)) return false;
            he.Restart();
            return has_restarted = true;
        };
        he.PlayUntil([&] { return has_restarted; });
    }
    /// Each control that a bubble asks for is gone until he has pressed the OK that comes in its stead.
    void TakeAwayEachControl() {
        he.on_bubble = [this](const std::string& text) {
            if (Screen::Find("HelpMessageWindow/OkButton") || text.find("Press I") != text.npos) return false;
            const engine::Ref<engine::SceneObject> top = engine::Interface::FindAt(Newcomer::MiddleOfHole());
            engine::SceneObject& layer = top->FindAbove<engine::Canvas>()->Object();
            he.game.TakeErrors();  // of the controls on a tab that he has never opened
            layer.SetActive(false);
            he.game.Run(1.5f);
            layer.SetActive(true);
            EXPECT_EQ(he.game.TakeErrors().size(), 1) << text;
            Screen::Click("HelpMessageWindow/OkButton");
            interrupted.insert(text);
            return true;
        };
    }

    Newcomer he{Newcomer::Manner::Obedient};
    std::set<std::string> interrupted;
};

TEST_F(Lessons, TheIntroReachesItsEndAfterARestartInEveryStage) {
    RestartAtEachBubble();
    LearnAndRestartAtVictory(TutorialType::Intro);
    EXPECT_EQ(interrupted.size(), 11);
    EXPECT_TRUE(has_learned(TutorialType::Intro));
    for (const Feature taught : {Feature::Collect, Feature::Attack, Feature::Block})
        EXPECT_FALSE(GameLock::IsLocked(taught));
}

TEST_F(Lessons, TheFirstDungeonReachesItsGateAfterARestartInEveryStage) {
    SkipIntro();
    RestartAtEachBubble();
    he.PlayUntil([this] { return he.TimesRead("help_drink_potion") > 0; });
    EXPECT_GE(interrupted.size(), 8);
    EXPECT_EQ(he.TimesRead("help_cards"), 2) << "the cards that he was owed, and no more";
}

TEST_F(Lessons, TheFirstDungeonReachesItsEndAfterARestartInEveryStageAtTheGate) {
    SkipIntro();
    RestartAtEachBubble("help_drink_potion");
    LearnAndRestartAtVictory(TutorialType::Level);
    EXPECT_GE(interrupted.size(), 12);
    EXPECT_TRUE(has_learned(TutorialType::Level) && has_learned(TutorialType::Potion));
    EXPECT_FALSE(GameLock::IsLocked(Feature::PotionButton) || GameLock::IsLocked(Feature::PotionSlots));
    EXPECT_TRUE(PlayerProfile::HasSavedLevel()) << "his finds are not lost";
}

TEST_F(Lessons, ThePotionsAloneReachTheirEndAfterARestartInEveryStageAndPayOnce) {
    SkipIntro();
    BinaryUnit block(BinaryUnitType::TutorialManager);
    DataStream& record = block.CreateChildUnit(BinaryUnitType::Tutorial).Stream();
    record.WriteInt16(static_cast<std::int16_t>(TutorialType::Level));
    record.WriteInt16(static_cast<std::int16_t>(TutorialState::Done));
    TutorialManager::Load(block);
    PlayerProfile::SaveGame();
    GameLock::SetLocked(Feature::Inventory, false);
    he.game.Enter(2);

    RestartAtEachBubble();
    engine::Ref<Level> level;
    he.PlayUntil([&] {
        if (!level && IsHeroPlaying()) {
            level = Level::Instance();
            he.game.Run(1);
            Screen::Tap(engine::Key::I);  // nothing points there
        }
        return has_learned(TutorialType::Potion);
    });
    EXPECT_EQ(interrupted.size(), 12);
    EXPECT_EQ(Bags().NewDiamonds(), 5);
}

TEST_F(Lessons, HeCanDrinkBeforeTheyTeachHimToAndAlsoWhenHisRunGoesOn) {
    SkipIntro();
    for (const bool goes_on : {false, true}) {
        GameLock::SetLocked(Feature::PotionButton, true);
        if (goes_on) {
            PlayerProfile::SaveGame();
            he.Restart();
        }
        he.PlayUntil([this] { return he.TimesRead("help_if_too_difficult") > 0 && IsHeroPlaying(); });
        he.game.Run(1);
        Bags().AddInventoryItem(NewItem(108));
        Player::Current()->SetHP(1);
        Screen::Tap(engine::Key::Digit1);
        EXPECT_GT(Player::Current()->HP(), 10u) << goes_on;
    }
}

TEST_F(Lessons, WhoClosesTheGameAtTheShrineAsHeIsToldStillGetsHisCards) {
    SkipIntro();
    AtBubble("help_close_game", [this] { he.Restart(); });
    he.PlayUntil([this] { return he.TimesRead("help_cards") + he.TimesRead("help_drink_potion") > 0; });
    EXPECT_EQ(he.TimesRead("help_to_win"), 1);
    EXPECT_EQ(he.TimesRead("help_cards"), 1);
}

TEST_F(Lessons, AnotherTryAtTheFirstDungeonGoesOnWithThem) {
    SkipIntro();
    he.PlayUntil([this] { return he.TimesRead("help_cards") > 0 && !GameState::IsPaused(); });
    GameGUIBase::ShowMenuWindow();
    for (const auto button : {"RetryButton", "YesButton"}) {
        Screen::Settle();
        Screen::Click(button);
    }
    Learn(TutorialType::Level);
    EXPECT_EQ(he.TimesRead("help_to_win"), 1);
    EXPECT_EQ(he.TimesRead("help_buff_effects"), 1);
}

TEST_F(Lessons, ABubbleWhoseControlIsGoneLeadsOnByItsOk) {
    TakeAwayEachControl();
    he.PlayUntil([this] { return he.TimesRead("help_buff_effects") > 0; });
    EXPECT_GE(interrupted.size(), 10);
}

TEST_F(Lessons, WhoFallsUnderTheBubbleOfAFightBeginsTheIntroAgain) {
    AtBubble("help_block", [] { Player::Current()->ReduceHP(Player::Current()->HP(), 0); });
    Learn(TutorialType::Intro);
    EXPECT_EQ(he.TimesRead("help_walk"), 2);
}

TEST_F(Lessons, NoBlowKillsHimInTheIntro) {
    AtBubble("help_block", [] {
        Player::Current()->Hit(nullptr, Damage(DamageType::Physical, 1000, CharacterGroup::Enemy), {});
        EXPECT_EQ(Player::Current()->HP(), 1u);
    });
    Learn(TutorialType::Intro);
}

TEST_F(Lessons, TheIntroEndsForOneWhoseEnemiesAreDeadBeforeHeBlocks) {
    AtBubble("help_block", [] {
        for (CharacterBase* enemy : ScriptedPlayer::LivingEnemies()) enemy->ReduceHP(enemy->HP(), 0);
    });
    Learn(TutorialType::Intro);
    EXPECT_EQ(he.TimesRead("help_battle"), 0);
}

TEST_F(Lessons, WhoWinsWithoutPassingTheGateGetsHisPotionsAllTheSame) {
    SkipIntro();
    he.PlayUntil([this] { return he.TimesRead("help_if_too_difficult") > 0 && IsHeroPlaying(); });
    Level::Instance()->OnLevelEnd();
    he.Restart();
    EXPECT_FALSE(GameLock::IsLocked(Feature::PotionButton) || GameLock::IsLocked(Feature::PotionSlots));
}

TEST_F(Lessons, TheQuestOfTheLastPotionDoesNotHoldTheBagsOpenInTheTown) {
    SkipIntro();
    AtBubble("tutorial.level.drink_vasilisk", [this] { he.Restart(); });
    he.PlayUntil([this] {
        return he.TimesRead("tutorial.level.drink_vasilisk") > 0 && Screen::Find("SystemMessage");
    });
    he.game.Run(2);
    for (const auto button : {"NoButton", "TownHud/InventoryButton", "InventoryWindow/CloseButton"}) {
        Screen::Click(button);
        Screen::Settle();
    }
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(Lessons, NobodyIsAskedToDrinkAPotionThatHeNoLongerHas) {
    SkipIntro();
    AtBubble("tutorial.level.inventory.close_help", [] {
        for (const int slot : {0, 1})
            while (PotionSlotManager::GetDrinkPotion(slot).Count > 0)
                Bags().TakeItem(PotionSlotManager::GetDrinkPotion(slot).Item->Id(), 0);
    });
    he.PlayUntil([this] { return he.TimesRead("help_buff_effects") > 0; });
}

TEST_F(Lessons, NoMenuOpensBeneathTheBubbleOfAFightWhenTheWindowIsMinimised) {
    AtBubble("help_fast_attack", [] { GameSystem::OnBackground(true); });
    Learn(TutorialType::Intro);
}

TEST_F(Lessons, ADamagedRecordCostsOnlyItself) {
    TutorialManager::DoneTutorial(TutorialType::Intro);
    TutorialManager::StartTutorial(TutorialType::Level);
    BinaryUnit block(BinaryUnitType::TutorialManager);
    TutorialManager::Save(block);
    using Bytes = std::vector<std::uint8_t>;
    EXPECT_EQ(block.GetChild(0).Stream().GetBytes(), (Bytes{0, 0, 2, 0}));
    EXPECT_EQ(block.GetChild(2).Stream().GetBytes(), (Bytes{2, 0, 1, 0, 0, 0}));

    TutorialManager::ClearState();
    block.GetChild(0).Clear();
    block.GetChild(1).Clear();
    block.GetChild(1).Stream().WriteInt32(99);
    EXPECT_FALSE(TutorialManager::Load(block));
    EXPECT_FALSE(has_learned(TutorialType::Intro));
    EXPECT_TRUE(TutorialManager::IsTutorialInProgress(TutorialType::Level));
}

}  // namespace
