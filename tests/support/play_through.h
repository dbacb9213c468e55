#pragma once

#include <cstdint>
#include <string>

class RunningGame;

/// Raises him to this level, spends his points and dresses him in common things of it.
void PrepareHero(std::uint64_t level);
/// The same for this dungeon. Whoever has played his way there has trained, has a shield and a plate that
/// hold, and brings potions. Throws when there is no such dungeon.
void PrepareHeroFor(std::uint16_t level_id);

/// What became of one run.
struct RunReport {
    enum class Outcome { Won, Died, Failed };

    std::uint16_t level_id = 0;
    std::int32_t seed = 0;
    Outcome outcome = Outcome::Failed;
    std::string failure;  // what, where and when

    float minutes = 0;
    std::int32_t deaths = 0, kills = 0, potions = 0;
    std::uint64_t experience = 0, gold = 0;
    std::uint64_t levels_gained = 0;  // at home
    std::int32_t things_put_on = 0;
    double lowest_health = 1;                // 1 for all of it
    double mean_frame = 0, worst_frame = 0;  // milliseconds, while the level is played
    double resident_size = 0;                // megabytes, at its end
    double seconds = 0;                      // of the processor, for the whole run

    static std::string Heading();
    std::string Line() const;
};

/// Plays a level from the gate to the way home. The hero begins with its recommended level, common
/// clothes, some training and potions, and gets nothing after that. He fights whom he meets, opens every
/// chest, wears what is better and finds the secret. At each shrine the program is killed, and he goes on
/// from the save file. When he falls, he gets up as often as the game lets him.
RunReport PlayThrough(RunningGame& game, std::uint16_t level_id, std::int32_t seed);
