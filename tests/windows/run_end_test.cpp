/*
 * Checks what a hero keeps when a run in the dungeon ends by victory, by death or by the game
 * being closed halfway. RunEnd gives him finds and experience, its helpers let him fall or give
 * up, and AfterRelaunch reads from the save what has really been kept. Two tests call RunGains
 * directly, without any windows. Many of the others steer the film that pays for getting up or for
 * the finds, and let it succeed, fail, be cancelled or come too late.
 */
#include "ai/ai_manager.h"
#include "gui/front/game_gui_base.h"
#include "items/equipment/dress_item_data.h"
#include "items/gem_info.h"
#include "items/key_info.h"
#include "levels/map/current_level.h"
#include "levels/objects/level_trigger.h"
#include "levels/run/test_level.h"
#include "rules/balance/game_variables.h"
#include "rules/game_state.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "save/save_file.h"
#include "services/ads/game_ads.h"
#include "windows/dungeon/run_gains.h"
#include "windows/dungeon_scene.h"

using platform::Outcome;
using Stretches = std::vector<RunGains::ExpLevel>;

namespace {

constexpr std::uint16_t kSword = StartedGame::kSword, kPotion = 108;

// The new mark is what makes an item a find of this run; without it RunGains::ListFinds passes it
// over.
std::shared_ptr<ItemData> Found(std::uint16_t id) {
    auto item = NewItem(id);
    item->SetNew(true);
    return item;
}

/// He has found a sword, some gold and enough experience for a level.
struct RunEnd : InDungeon {
    // The experience goes to the level and not to the hero, so he has it only once the run credits
    // it. 120 is just what level 1 needs, which is why the tests expect level 2.
    RunEnd() {
        Bags().AddInventoryItems(Found(kSword), 1);
        Bags().AddGold(100);
        Level::Instance()->AddExperience(120);
    }
    void Fall() {
        Player::Current()->ForceDie();
        ASSERT_TRUE(Shows("ResurrectionWindow", 9));
        Screen::Settle();
    }
    // The nine seconds leave time for the loot window to come up and finish its show.
    void GiveUp() {
        Fall();
        Screen::Click("ResurrectionWindow/CloseButton");
        game.Run(9);
    }
    /// What the file holds of him: gold, swords, level.
    using Kept = std::tuple<std::uint64_t, int, std::uint64_t>;
    // Gold is counted from what he had before the run, so 0 means that the finds are lost and 100
    // that they are kept. The subtraction is unsigned: had he lost older gold too, a huge number
    // would fail the comparison.
    Kept AfterRelaunch() {
        game.Relaunch();
        int swords = 0;
        for (int i = 0; i < Bags().GetNumSlots(SlotType::Weapons); ++i)
            if (const auto item = Bags().GetItem(SlotIdentifier{SlotType::Weapons, i}))
                swords += item->Info().Id() == kSword;
        return {Bags().Gold() - gold_before, swords, Hero().Level()};
    }
    /// No film is ready until the test lets the next one load.
    void FailToShowFilm() {
        // Needs a film request that is still waiting for its answer.
        ASSERT_TRUE(platform::Answers::Give(platform::Request::ShowAd, Outcome::Failure));
        game.Run(0.1f);
    }
    void DismissThatNoFilmIsReady() {
        Screen::Settle();
        EXPECT_EQ(Screen::TextOf("MessageWindow/Text"), "You can't rest now. Try again later.");
        Screen::Tap(Key::Escape);
        Screen::Settle();
    }
    // Where a test expects false, this waits the full two seconds to show that he stays in the
    // dungeon.
    bool ComesHome() { return game.RunUntil(Level::IsTown, 2); }

    // Member initialisers run before the body of the constructor, so this is his gold without the
    // 100 that he finds.
    const std::uint64_t gold_before = Bags().Gold();
    const std::uint64_t price = GameVariables::Resurrection.DiamondsPrice;
};

/// Holds exactly so much experience.
struct Purse : TestLevel {
    std::uint64_t Experience() const override { return left; }
    // Hands over no more than is missing to the next level. With 620 left and a hero at 0 of 120
    // it gives 120 and keeps 500 for the next calls. When stuck it gives nothing, so a caller that
    // loops until the purse is empty would not come to an end.
    void AddExpToPlayerLevelUp() override {
        const std::uint64_t given =
            std::min(left, is_stuck ? 0 : hero.NextLevelExperience() - hero.CurrentExperience());
        left -= given;
        hero.AddExperience(given);
    }
    // Bound when the purse is made, so a running game with a hero has to exist before.
    PlayerStats& hero = InDungeon::Hero();
    std::uint64_t left = 0;
    bool is_stuck = false;
};

}  // namespace

TEST(RunGains, ExperienceBecomesOneStretchOfTheBarForEachLevel) {
    struct Case {
        std::uint64_t had, gained;
        Stretches expected;
        bool is_stuck = false;
    };
    // A stretch is the level, where the bar starts and where it stops. 620 fills level 1 with 120
    // and level 2 with 450, and 50 remain for level 3. A gain that ends exactly on a level adds an
    // empty stretch at the next one, and a gain of nothing still gives one stretch.
    const Case cases[] = {
        {0, 620, {{1, 0, 120}, {2, 0, 450}, {3, 0, 50}}},
        {0, 120, {{1, 0, 120}, {2, 0, 0}}},
        {40, 30, {{1, 40, 70}}},
        {40, 0, {{1, 40, 40}}},
        {40, 30, {{1, 40, 40}}, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.gained);
        // A fresh game for each case, as experience left over from the last one would shift all
        // the numbers.
        const RunningGame game;
        auto& level = engine::Scene::Create("Level").Add<Purse>();
        level.hero.AddExperience(c.had);
        level.left = c.gained;
        level.is_stuck = c.is_stuck;
        EXPECT_EQ(RunGains::CreditExperience(level, level.hero), c.expected);
    }
}

TEST(RunGains, FindsAreWhatIsNewWithGemsFirstInWholeLines) {
    const RunningGame game;
    const auto sword = Found(kSword), potion = Found(kPotion);
    const auto gem =
        std::static_pointer_cast<GemData>(Found(ItemsManager::GetInfoList(ItemType::Gem).front()->Id()));
    // Two old potions under the same number as the new ones: the find must count 3 and not 5.
    Bags().AddInventoryItems(NewItem(kPotion), 2);
    Bags().ApplyNewItems();
    Bags().AddInventoryItems(potion, 3);
    Bags().AddInventoryItems(sword, 1);
    // Takes the first kind with room for a gem. The piece itself is old and only its gem is new,
    // so the gem alone has to be listed.
    for (const ItemInfo* info : ItemsManager::GetInfos({})) {
        if (info->NumGemSlots() == 0) continue;
        const auto amulet = std::static_pointer_cast<DressItemData>(NewItem(info->Id()));
        amulet->SetNew(false);
        amulet->InsertGem(gem);
        Bags().AddClothes(amulet);
        break;
    }

    const auto finds = RunGains::ListFinds(Bags());
    ASSERT_EQ(finds.size(), 3u);
    EXPECT_EQ(finds[0].Item, gem);
    EXPECT_GE(finds[1].Item->SellPrice().value, finds[2].Item->SellPrice().value);
    // Sword and potion are sorted by price, so the potion is looked up on whichever place the
    // sword doesn't have.
    EXPECT_EQ(finds[finds[1].Item == sword ? 2 : 1].Count, 3);

    // There are at least 8 slots, and beyond that the number is rounded up to a full line: 9 finds
    // need 12 slots, while 60 already fit.
    for (const auto& [count, slots] : {std::pair{0u, 8u}, {8u, 8u}, {9u, 12u}, {60u, 60u}})
        EXPECT_EQ(RunGains::SlotsFor(count), slots);
}

TEST_F(RunEnd, AWinnerHasAllOfItOnceAsSoonAsTheLootShows) {
    Level::Instance()->OnLevelEnd();
    // Read after the end of the level, so that anything the victory adds is included in what the
    // windows and the save are compared with.
    const std::uint64_t gold = Bags().NewGold();
    game.Run(1.5f);
    EXPECT_EQ(Screen::TextOf("EndLevelTextWindow/Text"), "Victory");
    EXPECT_EQ(Screen::TextOf("InfoObject/Gold"), "+" + std::to_string(gold));
    Screen::Tap(Key::Escape);
    EXPECT_FALSE(Shows("MenuWindow"));

    ASSERT_TRUE(Shows("LevelLootWindow", 3));
    const std::uint64_t level = Hero().Level();
    EXPECT_GT(level, 1u);
    // Asking for the loot window a second time must not credit the gains again.
    GameGUIBase::ShowLevelLootWindow();
    EXPECT_EQ(AfterRelaunch(), Kept(gold, 1, level));
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
}

// The game is closed after the word Victory but before the loot, the gap in which a reward could
// be lost or paid twice.
TEST_F(RunEnd, KilledAtTheWordVictoryHeIsAskedAgainAtTheExitAndPaidOnce) {
    const Vec3 exit = engine::Scene::FindAll<EndLevelTrigger>().at(0)->Object().Position();
    Player::Current()->Teleport(exit - Vec3(3, 0, 0), {1, 0, 0});
    game.Run(0.5f);
    // Goes on until no enemy is found within 20 of the exit. It ends only because a killed guard
    // is no longer returned.
    while (CharacterBase* guard = AIManager::GetNearestEnemy(exit, 20, AIManager::FindEnemyMode::Any))
        guard->ForceDie();
    Player::Current()->Teleport(exit, {1, 0, 0});
    const auto leave = [this] {
        ASSERT_TRUE(Shows("YesButton", 1));
        Screen::Settle();
        Screen::Click("YesButton");
        ASSERT_TRUE(Shows("EndLevelTextWindow", 1));
        game.Run(2);
    };
    leave();
    const std::uint64_t gold = Bags().NewGold(), experience = Level::Instance()->Experience();

    game.Relaunch();
    // The run has to be still in the file, as nothing has been paid out yet.
    ASSERT_TRUE(PlayerProfile::HasSavedLevel());
    game.Continue();
    leave();
    // The second victory must start from the same sum; a higher one would mean that the first had
    // been added to the run.
    EXPECT_EQ(Level::Instance()->Experience(), experience);
    ASSERT_TRUE(Shows("LevelLootWindow", 3));
    const std::uint64_t level = Hero().Level();
    EXPECT_EQ(AfterRelaunch(), Kept(gold, 1, level));
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
}

TEST_F(RunEnd, EnterAloneSkipsTheShowAndLeadsHome) {
    Level::Instance()->OnLevelEnd();
    ASSERT_TRUE(Shows("LevelLootWindow", 5));
    // The first Enter only brings up the skip button, the second jumps to the final numbers and
    // the third leaves. The short waits make sure that the numbers are there by skipping and not
    // because the show has run out.
    game.Run(0.6f);
    Screen::Tap(Key::Enter);
    ASSERT_TRUE(Shows("LevelLootWindow/SkipButton", 0.2f));
    Screen::Tap(Key::Enter);
    game.Run(0.1f);
    EXPECT_EQ(Screen::TextOf("LevelLootWindow/LevelText"), "Level " + std::to_string(Hero().Level()));
    EXPECT_EQ(Screen::TextOf("LevelLootWindow/Bar"), std::to_string(Hero().CurrentExperience()) + "/" +
                                                         std::to_string(Hero().NextLevelExperience()));
    Screen::Tap(Key::Enter);
    EXPECT_TRUE(ComesHome());
}

TEST_F(RunEnd, WhoLeavesHisFindsKeepsHisExperience) {
    GiveUp();
    DoubleClick("LevelLootWindow/CloseButton");
    EXPECT_TRUE(ComesHome());
    // Gold and sword are gone, but the level gained from the experience stays.
    EXPECT_EQ(AfterRelaunch(), Kept(0, 0, 2));
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
}

TEST_F(RunEnd, WhoHasFoundNothingThatHeCouldKeepOrLoseIsNotAskedTo) {
    // Turns the fixture's sword into an old possession. The potion and the key added next are new,
    // yet they don't count as something to be lost, so neither the film nor the choice to leave is
    // offered.
    Bags().ApplyNewItems();
    Bags().AddInventoryItem(Found(kPotion));
    Bags().AddInventoryItem(Found(KeyInfo::GetKeyId(KeyInfo::KeyType::Key2)));
    GiveUp();
    EXPECT_GT(Screen::MiddleOf("Figure/HeroPicture").y, Screen::MiddleOf("Figure").y) << "he kneels";
    EXPECT_FALSE(Shows("LevelLootWindow/RewardButton") || Shows("LevelLootWindow/CloseButton"));
    DoubleClick("LevelLootWindow/NextButton");
    EXPECT_TRUE(ComesHome());
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
}

// The experience is credited as soon as he falls, before he has chosen anything. The second
// relaunch shows that loading the file doesn't credit it again.
TEST_F(RunEnd, WhoClosesTheGameWhileHeLiesThereGetsHisExperienceOnce) {
    Fall();
    EXPECT_EQ(AfterRelaunch(), Kept(0, 0, 2));
    const std::uint64_t rest = Hero().CurrentExperience();
    EXPECT_EQ(AfterRelaunch(), Kept(0, 0, 2));
    EXPECT_EQ(Hero().CurrentExperience(), rest);
}

// Reading takes the book away and gives experience, and the file must hold both changes or
// neither. First the game is closed right after reading, then after the run has ended.
TEST_F(RunEnd, AReadBookIsEitherInHisBagOrInHisHead) {
    const std::uint16_t book = ItemsManager::GetInfoList(ItemType::Book).front()->Id();
    const auto owned = NewItem(book);
    owned->SetNew(false);
    Bags().AddInventoryItems(owned, 1);
    PlayerProfile::SaveGame();
    const std::string file = SaveFile::Read();
    const auto read_it = [book] {
        // The cast to a reference throws if the item can't be used up, so a wrong kind of item
        // ends the test at once.
        dynamic_cast<IConsumablesData&>(*Bags().TakeItem(book, 0)).Use(PlayerProfile::GamePlayer());
    };
    const auto is_owned = [book] { return Bags().GetItem(book, 0) != nullptr; };
    read_it();
    EXPECT_TRUE(SaveFile::Read() == file) << "only shrines save a run";
    game.Relaunch();
    EXPECT_TRUE(is_owned());
    EXPECT_EQ(Hero().CurrentExperience(), 0u);

    game.Continue();
    read_it();
    Screen::Settle();
    Screen::Click("RewardMessage/TakeButton");
    Screen::Settle();
    GiveUp();
    const std::uint64_t learned = Hero().CurrentExperience();
    game.Relaunch();
    EXPECT_FALSE(is_owned());
    EXPECT_EQ(Hero().CurrentExperience(), learned);
}

TEST_F(RunEnd, OnlyAFilmSeenToItsEndKeepsTheFinds) {
    // Three attempts bring nothing: a film broken off, one that fails to start, and one that isn't
    // ready. After each the offer has to remain, so that the fourth can still succeed.
    GiveUp();
    StartFilm("LevelLootWindow/RewardButton");
    EndFilm(Outcome::Cancelled);
    EXPECT_FALSE(ComesHome());

    Screen::Click("LevelLootWindow/RewardButton");
    FailToShowFilm();
    Screen::Click("LevelLootWindow/RewardButton");
    DismissThatNoFilmIsReady();
    // Lets the next film load, without which the last attempt would get the same message again.
    platform::Answers::Give(platform::Request::LoadAd);
    EXPECT_FALSE(ComesHome());

    StartFilm("LevelLootWindow/RewardButton");
    EndFilm(Outcome::Success);
    EXPECT_TRUE(ComesHome());
    EXPECT_EQ(AfterRelaunch(), Kept(100, 1, 2));
}

TEST_F(RunEnd, KilledDuringTheFilmTheFindsAreLostAndTheExperienceKept) {
    // Puts the run into the file first, so the last check shows that giving up really removes it.
    PlayerProfile::SaveGame();
    GiveUp();
    StartFilm("LevelLootWindow/RewardButton");
    const std::uint64_t rest = Hero().CurrentExperience();
    EXPECT_EQ(AfterRelaunch(), Kept(0, 0, 2));
    EXPECT_EQ(Hero().CurrentExperience(), rest);
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
}

// Without films he may get up for nothing and keeps his finds without being asked. The double
// click must not end the run twice.
TEST_F(RunEnd, WithTheFilmsBoughtAwayADoubleClickEndsTheRunOnceAndLosesNothing) {
    PlayerProfile::SetNoAdsBought(true);
    Fall();
    EXPECT_TRUE(Shows("ResurrectButton"));
    EXPECT_FALSE(Shows("AdsButton") || Shows("ResurrectionWindow/DiamondsButton"));
    DoubleClick("ResurrectionWindow/CloseButton");
    game.Run(9);
    EXPECT_EQ(Screen::TextOf("LevelLootWindow/Gold"), "100");
    EXPECT_EQ(AfterRelaunch(), Kept(100, 1, 2));
}

TEST_F(RunEnd, HeGetsUpForExactlyThePriceAndOnlyOnce) {
    Bags().DecreaseDiamonds(Bags().Diamonds());
    // One diamond short: the click must be refused, and the one added below makes the price exact.
    Bags().AddDiamonds(price - 1);
    Fall();
    Screen::Click("ResurrectionWindow/DiamondsButton");
    game.Run(8);  // the message holds the countdown
    EXPECT_EQ(Screen::TextOf("MessageWindow/Text"), "You cannot afford this.");
    Screen::Tap(Key::Escape);
    Screen::Settle();

    Bags().AddDiamonds(1);
    // Only the first of the two clicks may charge him; the second must not bring up the message
    // that he can't afford it.
    DoubleClick("ResurrectionWindow/DiamondsButton");
    game.Run(1);
    EXPECT_EQ(Bags().Diamonds(), 0u);
    EXPECT_FALSE(Player::Current()->IsDead() || GameState::IsPaused() || Shows("LevelLootWindow") ||
                 Shows("MessageWindow"));
    EXPECT_TRUE(GameGUIBase::IsHudShown());

    game.Run(5);
    // After a second death the loot has to come up without anything being pressed.
    Player::Current()->ForceDie();
    EXPECT_TRUE(Shows("LevelLootWindow", 9));
}

TEST_F(RunEnd, TheFileNeverHoldsThePriceWithoutHisGettingUp) {
    Bags().AddDiamonds(price);
    Fall();
    const std::string file = SaveFile::Read();
    GameEvent::EventConnections listening;
    // Looks at the file in the middle of getting up. It must still be the old one then and differ
    // after the click, so the price is written only once he is on his feet.
    Player::Current()->GetEvent(CharacterCallback::Resurrect).Connect(listening, [&file] {
        EXPECT_TRUE(SaveFile::Read() == file);
    });
    Screen::Click("ResurrectionWindow/DiamondsButton");
    EXPECT_FALSE(SaveFile::Read() == file);
}

TEST_F(RunEnd, TheCountdownWaitsForAFilmAndThenRunsOut) {
    Fall();
    StartFilm("AdsButton");
    // Ten seconds of film are longer than the whole countdown, which still has to stand at 7.
    // After the film it runs on from there: nothing within six seconds, the loot in the seventh.
    game.Run(10);
    EXPECT_EQ(Screen::TextOf("ResurrectionWindow/Count"), "7");
    EndFilm(Outcome::Cancelled);
    EXPECT_FALSE(Shows("LevelLootWindow", 6));
    EXPECT_TRUE(Shows("LevelLootWindow", 1));
}

TEST_F(RunEnd, WithoutAFilmTheCountdownGoesOn) {
    platform::Answers::HoldBack();
    // Uses up the only film before he falls, so that none is ready when he asks for one.
    GameAds::ShowRewardedAd(GameAds::RewardedAdPlacement::Resurrection, nullptr);
    FailToShowFilm();
    Fall();
    Screen::Click("AdsButton");
    DismissThatNoFilmIsReady();
    EXPECT_TRUE(Shows("LevelLootWindow", 7));
}

TEST_F(RunEnd, AFilmThatFailsPaysNothingAndLeavesAWayOut) {
    Fall();
    platform::Answers::HoldBack();
    Screen::Click("AdsButton");
    FailToShowFilm();
    // Once a film has been asked for and failed, the countdown doesn't go on by itself, unlike
    // when none was ready. He stays where he is until he closes the window.
    EXPECT_FALSE(Shows("LevelLootWindow", 8));
    EXPECT_TRUE(Player::Current()->IsDead());
    Screen::Click("ResurrectionWindow/CloseButton");
    EXPECT_TRUE(Shows("LevelLootWindow", 1));
}

TEST_F(RunEnd, AFilmThatComesAfterHeHasLeftHisFindsBringsNoneBack) {
    GiveUp();
    platform::Answers::HoldBack();
    Screen::Click("LevelLootWindow/RewardButton");
    Screen::Click("LevelLootWindow/CloseButton");
    ASSERT_TRUE(ComesHome());
    // The reference turns empty when its object is destroyed. That it still holds at the end shows
    // that the late film hasn't loaded another scene.
    const engine::Ref<GameWindowsManager> town = Windows();
    ASSERT_TRUE(platform::Answers::Give(platform::Request::ShowAd));
    game.Run(0.1f);
    EndFilm(Outcome::Success);
    game.Run(2);
    EXPECT_TRUE(town);
    EXPECT_EQ(AfterRelaunch(), Kept(0, 0, 2));
}

TEST_F(RunEnd, EnterGetsHimUpForAFilm) {
    Fall();
    Screen::Tap(Key::Enter);
    // The answer isn't held back here, so one key is enough to start the film and get him up after
    // it.
    EXPECT_TRUE(game.RunUntil([] { return !GameState::IsPaused(); }, 5));
    EXPECT_FALSE(Player::Current()->IsDead());
}

TEST_F(RunEnd, AFilmThatEndsAfterItsWindowHasGonePaysNothing) {
    Fall();
    StartFilm("AdsButton");
    // Takes away the window that asked for the film while it is still running; its end must then
    // do nothing for him.
    Windows().resurrectionWindow->Hide();
    EndFilm(Outcome::Success);
    EXPECT_TRUE(Player::Current()->IsDead());
    EXPECT_TRUE(Shows("LevelLootWindow"));
}

TEST_F(RunEnd, ALostIntroBeginsAgain) {
    // Becomes empty when this level is destroyed. The wait also stops if one of the two windows
    // appears, and the next check then fails, as the intro must restart without them.
    const engine::Ref<Level> first = game.Enter(CurrentLevel::kIntroId);
    Player::Current()->ForceDie();
    EXPECT_TRUE(
        game.RunUntil([&] { return !first || Shows("ResurrectionWindow") || Shows("LevelLootWindow"); }, 9));
    EXPECT_FALSE(first);
    game.Run(1);
    EXPECT_TRUE(Level::Instance() && CurrentLevel::IsIntro());
}
