#include "game/game_player.h"

#include <gtest/gtest.h>

#include "game/saved_game.h"
#include "items/potion_info.h"
#include "services/game_ads.h"
#include "town/magic_chest.h"

TEST(GamePlayer, QuestsHearOnceWhatThePlayerDoes) {
    SavedGame game;
    game.Start();  // the hero of the run before no longer listens
    GamePlayer& hero = PlayerProfile::GamePlayer();
    std::vector<PlayerActionEvent> heard;
    hero.EventPlayerAction().Connect([&](PlayerActionEvent action) { heard.push_back(action); });

    static_cast<GameEvent::EventInvoker<std::int32_t>&>(MagicChest::EventMagicChestOpened()).Run(10);
    static_cast<GameEvent::EventInvoker<>&>(GameAds::EventPlayerWatchAds()).Run();
    static_cast<GameEvent::EventInvoker<>&>(IAPStore::EventCatInBagOpen()).Run();
    hero.OnShrineActivated();
    hero.OnBookRead(3);
    hero.OnPotionDrink(PotionInfo());
    using enum PlayerActionEvent;
    EXPECT_EQ(heard,
              (std::vector{OpenMagicChest, WatchAds, OpenCatInBag, ActivateShrine, ReadBook, DrinkPotion}));
    EXPECT_EQ(hero.PlayerStats().CurrentExperience(), 3u);
}

TEST(GamePlayer, AKeyThatDoesNotExistOpensNothing) {
    SavedGame game;
    bool is_used = false;
    PlayerProfile::GamePlayer().EventUseKey().Connect([&] { is_used = true; });
    EXPECT_FALSE(PlayerProfile::GamePlayer().UseKey(KeyInfo::KeyType::Key3));
    EXPECT_FALSE(is_used);
    EXPECT_NE(game.folder.Log().find("Key with type Key3 was not found!"), std::string::npos);
}
