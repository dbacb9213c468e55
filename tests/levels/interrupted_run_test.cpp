// The program is killed at an odd moment of a run. Nothing of the last save is lost, and nothing doubled.

#include "game/save/player_profile.h"
#include "items/items_manager.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/dungeon.h"
#include "levels/map/levels_manager.h"
#include "levels/objects/chest.h"
#include "levels/objects/door.h"
#include "levels/objects/shrine.h"
#include "save/save_blocks.h"
#include "support/started_game.h"
#include "windows/dungeon/gui_shrine_window.h"

namespace {

constexpr std::uint16_t kLibrary = 2, kMission = 8, kManor = 6;
constexpr std::uint16_t kShield = StartedGame::kBuckler;

struct InterruptedRun : Dungeon {
    static HumanInventory& Bags() { return Profile()->PlayerInventory(); }

    static void GiveShield() {
        Bags().AddInventoryItem(ItemsManager::GetInfo(kShield)->CreateData(1, ItemQuality::Common));
    }
    static std::size_t Shields() { return Bags().GetItems(SlotType::Weapons, {.Id = kShield}, 0).size(); }

    Level& KillAndContinue() {
        Relaunch();
        EXPECT_TRUE(PlayerProfile::HasSavedLevel());
        return Continue();
    }

    bool AreCardsDealt() {
        return RunUntil([] { return !engine::Scene::FindAll<GUIShrineWindow>().empty(); }, 2);
    }
};

}  // namespace

TEST_F(InterruptedRun, AShrineStillOwesItsCard) {
    Enter(kLibrary);
    First<Shrine>().StartInteraction(Profile());

    KillAndContinue();
    EXPECT_TRUE(First<Shrine>().IsActivated());
    ASSERT_TRUE(AreCardsDealt());
    ShrineCardsManager::IncreaseCardLevel(ShrineCardType::Fire);
    PlayerProfile::SaveGame();

    KillAndContinue();
    EXPECT_EQ(ShrineCardsManager::GetCardLevel(ShrineCardType::Fire), 1);
    EXPECT_FALSE(AreCardsDealt());
}

TEST_F(InterruptedRun, AVictoryGoesOnAtTheExitAndPaysOnce) {
    LevelsManager::GetLevel(kMission)->SetReward({.Gold = 550});
    Level& level = Enter(kMission);
    const std::uint64_t gold = Bags().Gold();
    level.AddExperience(40);
    const std::uint64_t experience = level.Experience();
    GiveShield();
    level.OnLevelEnd();
    Hero().ForceDie();
    PlayerProfile::SaveGame();
    PlayerProfile::SaveBuy(true);

    EXPECT_EQ(KillAndContinue().Experience(), experience);
    EXPECT_EQ(Shields(), 1u);
    Level::Instance()->OnLevelEnd();
    EXPECT_EQ(Bags().Gold(), gold + 550);
}

/// After a change of the content the chest with the key gets what was saved of another one.
TEST_F(InterruptedRun, AShutDoorsKeyIsInItsChestUnlessTheHeroHasIt) {
    const std::uint16_t key = KeyInfo::GetKeyId(KeyInfo::KeyType::Key2);
    const auto find = [](const auto& all) {
        return *std::ranges::find_if(all,
                                     [](const auto* one) { return one->Key() == KeyInfo::KeyType::Key2; });
    };
    Enter(kManor);
    Chest* chest = find(All<Chest>());
    chest->StartInteraction(Profile());
    chest->Inventory().TakeItem(key, 0);
    PlayerProfile::SaveGame();
    KillAndContinue();
    chest = find(All<Chest>());
    EXPECT_TRUE(chest->Inventory().GetItem(key, 0));

    Bags().AddInventoryItem(chest->Inventory().TakeItem(key, 0));
    for (const bool is_used : {false, true}) {
        if (is_used) find(All<Door>())->StartInteraction(Profile());
        PlayerProfile::SaveGame();
        KillAndContinue();
        EXPECT_FALSE(find(All<Chest>())->Inventory().GetItem(key, 0)) << is_used;
    }
}

TEST_F(InterruptedRun, ThePurseIsNeverSavedWithoutTheChestsThatFilledIt) {
    struct Case {
        const char* what;
        void (*happen)();
    };
    const Case cases[] = {
        {"a purchase", [] { PlayerProfile::SaveGoldAndDiamonds(true); }},
        {"a resurrection",
         [] {
             Hero().ForceDie();
             PlayerProfile::SaveGoldAndDiamonds(true);
             PlayerProfile::Resurrect();
         }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        PlayerProfile::ClearLevelProgress(false);
        Enter(kLibrary);
        PlayerProfile::SaveGame();
        Bags().AddDiamonds(3);
        Level::Instance()->AddExperience(40);
        c.happen();

        EXPECT_EQ(KillAndContinue().Experience(), 40u);
        EXPECT_EQ(Bags().NewDiamonds(), 3u);
        EXPECT_FALSE(Hero().IsDead());
    }
}

TEST_F(InterruptedRun, ASaveOnTheWayHomeDoesNotBringTheRunBack) {
    for (const bool takes_finds_home : {false, true}) {
        SCOPED_TRACE(takes_finds_home);
        Enter(kLibrary);
        (takes_finds_home ? PlayerProfile::ApplyLevelProgress : PlayerProfile::ClearLevelProgress)(true);
        GiveShield();
        PlayerProfile::SaveGame();

        Relaunch();
        EXPECT_FALSE(PlayerProfile::HasSavedLevel());
        EXPECT_EQ(Shields(), takes_finds_home ? 1u : 0u);
    }
}
