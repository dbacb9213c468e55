#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// One run of a campaign, with the visit to the town that follows it.
struct DiaryEntry {
    /// What has come in and what has gone out.
    struct Account {
        std::uint64_t earned = 0, spent = 0, most = 0, last = 0;
        void Note(std::uint64_t now);
    };

    std::uint16_t level_id = 0;
    std::uint64_t hero_level = 0;  // when he set out
    bool is_won = false;
    float minutes = 0;
    std::int32_t falls = 0, falls_without_diamonds = 0;
    std::int32_t potions_drunk = 0, potions_left = 0;  // the latter when he sets out again
    double damage = 0;                                 // 1 for his whole health
    std::uint64_t experience = 0;                      // of the dungeon alone

    bool has_boss = false;
    float boss_seconds = 0;
    std::int32_t boss_potions = 0;

    Account gold, diamonds;
    std::uint64_t gold_needed = 0;  // for potions, the next training and a level of his weapon
    std::int32_t quality_ups = 0;
    std::vector<std::string> new_gear;

    static std::string Heading();
    std::string Line() const;
};

/// What has become of a campaign.
struct Diary {
    std::vector<DiaryEntry> runs;
    std::vector<std::string> faults;
    bool is_finished = false;  // the last boss is dead

    std::int32_t kills = 0;    // of the program
    double slowest_frame = 0;  // milliseconds
    std::string slowest_frame_place;
    double early_heap = 0, late_heap = 0;  // megabytes, after the 5th run and after the 40th or the last
    double seconds = 0;                    // of the processor

    /// What the columns of `Sum` mean.
    static std::string Legend();
    static std::string Heading();
    std::string Sum() const;
};
