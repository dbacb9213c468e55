#include "windows/town/due_lessons.h"

#include <vector>

#include "save/game_lock.h"
#include "support/running_game.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/windows_scene.h"

namespace {

TEST(LessonsAtHome, BeginByWhatIsDoneTheHerosLevelAndHisKey) {
    using enum TutorialType;
    constexpr std::uint16_t kMagicKey = 20;
    struct Case {
        const char* who;
        std::vector<TutorialType> done;
        std::uint64_t level = 1;
        bool has_key = false, is_gate_open = false;
        std::vector<TutorialType> running{};
        TutorialType broken_off = Unknown;
    };
    const std::vector in_the_guild{Intro, TownFirst, Level, TownSecond};
    const Case cases[] = {
        {.who = "still in the cellar", .done = {}},
        {.who = "newcomer", .done = {Intro}, .running = {TownFirst}},
        {.who = "older save, gate open", .done = {Intro}, .is_gate_open = true},
        {.who = "older save, been out", .done = {Intro, Level}, .running = {TownSecond}},
        {.who = "before his first dungeon", .done = {Intro, TownFirst}, .level = 5, .has_key = true},
        {.who = "back from it", .done = {Intro, TownFirst, Level}, .level = 5, .running = {TownSecond}},
        {.who = "too young for the arena", .done = in_the_guild, .level = 4},
        {.who = "old enough", .done = in_the_guild, .level = 5, .running = {TownThird}},
        {.who = "the key first", .done = in_the_guild, .level = 5, .has_key = true, .running = {MagicChest}},
        {.who = "left the magic chest",
         .done = in_the_guild,
         .level = 5,
         .running = {MagicChest},
         .broken_off = MagicChest},
        {.who = "left the arena",
         .done = in_the_guild,
         .level = 5,
         .has_key = true,
         .running = {TownThird},
         .broken_off = TownThird},
    };
    const RunningGame game;
    for (const Case& c : cases) {
        TutorialManager::ClearState();
        for (const TutorialType lesson : c.done) TutorialManager::DoneTutorial(lesson);
        TutorialManager::StartTutorial(c.broken_off);
        GameLock::SetBuildingMainTabLocked(BuildingType::Gate, !c.is_gate_open);
        PlayerProfile::GamePlayer().PlayerStats().SetLevel(c.level);
        Bags().Clear();
        if (c.has_key) Bags().AddInventoryItem(NewItem(kMagicKey));

        DueLessons::CatchUp();
        DueLessons::Start();
        std::vector<TutorialType> running;
        for (int index = 0; index < static_cast<int>(Count); ++index)
            if (const auto lesson = static_cast<TutorialType>(index);
                TutorialManager::IsTutorialInProgress(lesson))
                running.push_back(lesson);
        EXPECT_EQ(running, c.running) << c.who;
    }
}

}  // namespace
