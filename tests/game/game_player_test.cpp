/*
 * Checks what a hero reports to its listeners. Each test sets up a SavedGame, fetches the hero,
 * connects a lambda that records into a vector, and then acts. Comparing the whole vector checks
 * the order and the number of the reports, not just that they came.
 */
#include "characters/game_player.h"

#include <gtest/gtest.h>

#include "game/saved_game.h"
#include "items/bags.h"
#include "items/potion_info.h"
#include "services/ads/game_ads.h"
#include "town/feasts/magic_chest.h"

TEST(GamePlayer, QuestsHearOnceWhatThePlayerDoes) {
    SavedGame game;
    game.Start();  // the hero of the run before no longer listens
    GamePlayer& hero = PlayerProfile::GamePlayer();
    std::vector<PlayerActionEvent> heard;
    hero.EventPlayerAction().Connect([&](PlayerActionEvent action) { heard.push_back(action); });

    // Run belongs to the invoker, so the event is cast down to it. The argument types must be
    // those that the event was made with.
    static_cast<GameEvent::EventInvoker<std::int32_t>&>(MagicChest::EventMagicChestOpened()).Run(10);
    static_cast<GameEvent::EventInvoker<>&>(GameAds::EventPlayerWatchAds()).Run();
    static_cast<GameEvent::EventInvoker<>&>(IAPStore::EventCatInBagOpen()).Run();
    hero.OnShrineActivated();
    hero.OnBookRead(3);
    hero.OnPotionDrink(PotionInfo());
    using enum PlayerActionEvent;
    EXPECT_EQ(heard,
              (std::vector{OpenMagicChest, WatchAds, OpenCatInBag, ActivateShrine, ReadBook, DrinkPotion}));
    // The total equals the 3 given to OnBookRead; the 10 that came with the chest adds nothing.
    EXPECT_EQ(hero.PlayerStats().CurrentExperience(), 3u);
}

TEST(GamePlayer, AKeyOpensOnce) {
    using enum KeyInfo::KeyType;
    LoadBagItems();
    SavedGame game;
    GamePlayer& hero = PlayerProfile::GamePlayer();
    std::vector<KeyInfo::KeyType> used;
    hero.EventUseKey().Connect([&](KeyInfo::KeyType type) { used.push_back(type); });
    hero.PlayerInventory().AddInventoryItem(NewItem(6));
    EXPECT_TRUE(hero.UseKey(Key1));
    EXPECT_FALSE(hero.UseKey(Key1));
    EXPECT_FALSE(hero.UseKey(Key3));  // there are none
    // The two failed attempts leave no trace here: the event is raised for a key that was really
    // used.
    EXPECT_EQ(used, std::vector{Key1});
    EXPECT_NE(game.folder.Log().find("Key with type Key3 was not found!"), std::string::npos);
}
