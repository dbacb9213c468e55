#pragma once

#include <ctime>
#include <map>
#include <memory>

#include "engine/scene/ref.h"
#include "support/campaign/diary.h"

class CharacterBase;
class ItemData;
class Level;

/// Looks over the player's shoulder after each frame, and keeps the diary.
class Observer {
public:
    explicit Observer(Diary& campaigns_diary) : diary(campaigns_diary) {}

    void NoteFrame(double seconds);
    /// The run that goes on, or that he has come home from.
    DiaryEntry& Entry() { return entry; }
    /// He has won or lost it, and it isn't in the diary yet.
    bool IsRunOver() const { return is_run_over; }
    /// When he is about to set out again.
    void CloseEntry();

private:
    void note_speed(double seconds);
    void note_dungeon(const Level& level);
    void note_boss(std::int32_t potions);
    void note_smiths_work();

    Diary& diary;
    DiaryEntry entry;
    bool is_run_over = false, lies_dead = false;
    std::uint64_t damage_so_far = 0;  // as the game counts them for the run
    std::int32_t potions_so_far = 0;
    engine::Ref<CharacterBase> boss;
    std::map<int, std::string> gear;  // by slot, when he set out
    std::map<std::shared_ptr<ItemData>, int> qualities;
    int frames_since_loading = 0;
    double processor_time = 0;  // seconds, at the last frame
};
