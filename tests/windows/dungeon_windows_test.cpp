#include <set>

#include "game/start/game_system.h"
#include "gui/hud/gui_buff.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/levels_statistics.h"
#include "levels/objects/shrine.h"
#include "levels/run/test_level.h"
#include "rules/balance/game_variables.h"
#include "rules/game_state.h"
#include "save/save_blocks.h"
#include "save/save_file.h"
#include "town/quests/quest_manager.h"
#include "windows/dungeon/gui_advice_screen.h"
#include "windows/dungeon_scene.h"

using platform::Outcome;

namespace {

struct Cards : InDungeon {
    void Deal() {
        GameGUIBase::ShowShrineWindow(true);
        game.Run(1.2f);
    }
    static ShrineCardType TypeOf(std::string_view card) {
        return Screen::Find(card)->Find<GUIShrineCard>()->Card()->CardType();
    }
    static int AllLevels() {
        int sum = 0;
        for (int type = 0; type < static_cast<int>(ShrineCardType::Count); ++type)
            sum += ShrineCardsManager::GetCardLevel(ShrineCardType{type});
        return sum;
    }
};

struct Tracker : InTown {
    static int Lines() {
        Screen::Settle();
        const engine::SceneObject* const window = Screen::Find("QuestWindow");
        return window ? static_cast<int>(window->FindAllBelow<GUIQuestTask>().size()) : 0;
    }
};

/// A level that stands when the test says so.
struct SlowLevel : TestLevel {
    bool IsGenerationComplete() const override { return stands; }
    GameEvent::Event<>& EventGenerationComplete() override { return event_stands; }
    bool stands = false;
    GameEvent::EventInvoker<> event_stands;
};

}  // namespace

TEST_F(Cards, TheLastPickRisesOnceAndIsSavedBeforeTheCardsLeave) {
    Deal();
    Screen::Click("ShrineWindow/OkButton");
    Screen::Click("Cards/Left");
    Screen::Click("Cards/Right");
    Screen::Settle();
    EXPECT_LT(Screen::Find("Cards/Left")->LocalScale().x, 1);
    EXPECT_GT(Screen::Find("Cards/Right")->LocalScale().x, 1);
    const ShrineCardType picked = TypeOf("Cards/Right");
    DoubleClick("ShrineWindow/OkButton");
    game.Relaunch();
    game.Continue();
    EXPECT_EQ(ShrineCardsManager::GetCardLevel(picked), 1);
    EXPECT_EQ(AllLevels(), 1);

    GameGUIBase::ShowShrineCardInfoWindow(*ShrineCardsManager::GetCard(picked));
    EXPECT_EQ(Screen::TextOf("ShrineCardInfoWindow/LevelText"), "Level 1");
    Screen::Settle();
    Screen::Tap(Key::Enter);
    Screen::Settle();
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(Cards, KilledBetweenTwoCardsOrDuringTheFilmHeStillGetsOneCard) {
    Hero().AddExperience(1000);
    engine::Scene::FindAll<Shrine>().at(0)->StartInteraction(&PlayerProfile::GamePlayer());
    const auto kill_and_continue = [this] {
        game.Relaunch();
        game.Continue();
        game.Run(3);
    };
    kill_and_continue();  // during the shrine's own film
    Screen::Click("Cards/Left");
    kill_and_continue();
    StartFilm("RerollButton");
    kill_and_continue();
    EXPECT_EQ(AllLevels(), 0);

    Screen::Click("Cards/Right");
    Screen::Click("ShrineWindow/OkButton");
    kill_and_continue();
    EXPECT_EQ(AllLevels(), 1);
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(Cards, TheKeysPickOne) {
    Deal();
    for (const Key key : {Key::Right, Key::Right, Key::Enter, Key::Down, Key::Enter}) Screen::Tap(key);
    EXPECT_TRUE(Shows("PopupMessage", 0.3f)) << "that the run is saved";
    game.Run(1.2f);
    EXPECT_EQ(AllLevels(), 1);
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(Cards, TheLastOnesAreDealtAloneAndWithNoneLeftItClosesByItself) {
    for (int i = 1; i < static_cast<int>(ShrineCardType::Count) * ShrineCardsManager::kMaxCardLevel; ++i)
        ShrineCardsManager::IncreaseCardLevel(ShrineCardType{i / ShrineCardsManager::kMaxCardLevel});
    Deal();
    EXPECT_FALSE(Shows("Cards/Middle") || Shows("Cards/Right"));
    EXPECT_EQ(Screen::TextOf("Cards/Left/LevelText"), "Level 3");
    Screen::Click("Cards/Left");
    Screen::Click("ShrineWindow/OkButton");
    game.Run(1.5f);
    Deal();
    game.Run(1.5f);
    EXPECT_FALSE(GameState::IsPaused());
    EXPECT_EQ(game.TakeErrors().size(), 2u);  // too few cards, at each deal
}

TEST_F(Cards, AFilmDealsAnewOnceAndNeverAfterTheChoice) {
    LevelsStatistics::AddShrineActivation();
    Deal();
    EXPECT_FALSE(Shows("RerollButton"));
    Hero().AddExperience(1000);
    Deal();
    Screen::Click("Cards/Left");
    Screen::Click("ShrineWindow/OkButton");
    Screen::Click("RerollButton");
    game.Run(5);
    EXPECT_FALSE(Shows("ShrineWindow"));

    Deal();
    Screen::Click("Cards/Left");
    StartFilm("RerollButton");
    EndFilm(Outcome::Success);
    game.Run(1);
    EXPECT_FALSE(Shows("RerollButton"));
    Screen::Click("ShrineWindow/OkButton");  // the pick went with the old cards
    EXPECT_EQ(AllLevels(), 1);
}

TEST_F(Cards, SayEachOfTheirEffectsInOneLine) {
    for (int type = 0; type < static_cast<int>(ShrineCardType::Count); ++type) {
        GameGUIBase::ShowShrineCardInfoWindow(*ShrineCardsManager::GetCard(ShrineCardType{type}));
        Screen::Settle();
        const auto lines = Screen::Find("ShrineCardInfoWindow/Effects")->FindAllBelow<engine::Text>();
        EXPECT_EQ(std::ssize(lines), ShrineCardsManager::kMaxCardLevel);
        for (const engine::Text* line : lines)
            EXPECT_LT(line->Node().Size().y, 1.5f * line->Size()) << line->Content();
    }
}

TEST_F(InDungeon, TheAdviceHoldsTheGameUntilThePlayerGoesIn) {
    GameSystem::LoadCurrentLevel();
    ASSERT_TRUE(Shows("AdviceScreen/Advice", 1));
    game.Run(3);
    Screen::Tap(Key::Escape);
    EXPECT_TRUE(GameState::IsPaused());
    EXPECT_FALSE(Shows("MenuWindow"));

    const std::string first = Screen::TextOf("AdviceScreen/Advice");
    EXPECT_TRUE(first.starts_with("<color=#F0C674FF>Advice: </color>")) << first;
    std::set<std::string> seen;
    do {
        Screen::Click("AdviceScreen/LeftButton");
    } while (seen.insert(Screen::TextOf("AdviceScreen/Advice")).second);
    EXPECT_EQ(seen.size(), 10u);
    Screen::Click("AdviceScreen/RightButton");
    EXPECT_EQ(Screen::TextOf("AdviceScreen/Advice"), first);

    Screen::Tap(Key::Enter);
    game.Run(1.2f);
    EXPECT_FALSE(GameState::IsPaused() || Shows("AdviceScreen/Advice"));
}

TEST(Advice, ItsButtonSleepsUntilTheDungeonStands) {
    RunningGame game;
    auto& level = engine::Scene::Create("Level").Add<SlowLevel>();
    engine::Scene::FindAll<GUIAdviceScreen>().at(0)->Show();
    const auto lets_him_in = [&] {
        game.Run(3);
        Screen::ClickAt(Screen::MiddleOf("ToDungeonButton"));
        Screen::Tap(engine::Key::Enter);
        return game.RunUntil([] { return !Screen::Find("AdviceScreen/Advice"); }, 2);
    };
    EXPECT_FALSE(lets_him_in());
    EXPECT_TRUE(GameState::IsPaused());
    level.stands = true;
    level.event_stands.Run();
    EXPECT_TRUE(lets_him_in());
}

TEST_F(InDungeon, ABubbleUnderTheAdviceKeepsThePause) {
    GameSystem::LoadCurrentLevel();
    game.Run(3);
    GameGUIBase::ShowHelpMessage("help_to_win");
    Screen::Click("ToDungeonButton");
    game.Run(1.2f);
    EXPECT_FALSE(Shows("AdviceScreen/Advice"));
    EXPECT_TRUE(GameState::IsPaused());
}

TEST_F(InDungeon, TheAdviceGoesWithItsDungeon) {
    GameSystem::LoadCurrentLevel();
    ASSERT_TRUE(Shows("AdviceScreen/Advice", 1));
    GameSystem::LoadTown();
    game.Run(3);
    EXPECT_FALSE(Shows("AdviceScreen/Advice") || Shows("AdviceScreen/BlackImage") || GameState::IsPaused());
}

TEST_F(InDungeon, ThePotionForAFilmSaysWhatItDoesAndHowToDrinkItAndIsSavedAtTheNextShrine) {
    PlayerProfile::SaveGame();
    Player::Current()->SetHP(1);
    game.Run(GameVariables::Other.DungeonRewardButtonSecondsDelay + 1);
    StartFilm("Hud/RewardButton");
    const std::string file = SaveFile::Read();
    EndFilm(Outcome::Success);
    EXPECT_TRUE(SaveFile::Read() == file);
    Screen::Settle();
    EXPECT_EQ(Screen::TextOf("RewardMessage/Body/Text"),
              "Fresh healing potion\nHeals 126\nPress 1 to drink a healing potion.");
}

TEST_F(InDungeon, ABuffTellsItsEffects) {
    GUIBuff& buff = *engine::Scene::FindAll<GUIBuff>(engine::Inactive::Included).at(0);
    GameGUIBase::ShowBuffInfoWindow(buff);
    EXPECT_FALSE(Shows("BuffInfoWindow/EffectsTitle"));
    buff.AddEffect(ShrineCardsManager::GetCard(ShrineCardType::Rock)->GetLevelEffect(1));
    GameGUIBase::ShowBuffInfoWindow(buff);
    Screen::Settle();
    EXPECT_EQ(Screen::TextOf("BuffInfoWindow/Effects"), "30% of hits hurt a third less");
    Screen::Click("BuffInfoWindow/CloseButton");
    Screen::Settle();
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(Tracker, FollowsTheLastQuestWhileItRuns) {
    QuestManager::StartQuest("look_around_town", false);
    EXPECT_EQ(Lines(), 4);
    EXPECT_FALSE(GameState::IsPaused());
    QuestManager::StartQuest("join_guild", false);
    QuestManager::ClearQuestState("look_around_town");
    EXPECT_EQ(Lines(), 1);

    GameGUIBase::StashQuestWindow();
    EXPECT_EQ(Lines(), 0);
    GameGUIBase::PopQuestWindow();
    EXPECT_EQ(Screen::TextOf("QuestWindow/Title"), "The guild");

    QuestManager::ClearQuestState("join_guild");
    GameGUIBase::PopQuestWindow();
    EXPECT_EQ(Lines(), 0);
}
