#pragma once

#include <functional>
#include <set>
#include <vector>

#include "levels/level.h"
#include "support/play_through.h"
#include "support/scripted_player.h"
#include "support/window_answers.h"

/// What is left to open, light or pick up in the level, wherever it is.
std::vector<IInteractable*> ThingsToUse();
/// Worn and hung up ones left out.
std::vector<Item*> ItemsLyingAround();
Vec3 ExitPlace();
/// Of all the cards that shrines have given him in this run.
int CardLevels();

/// The scripted player's way through the level in which he stands, and home. He fights whom he meets, opens
/// every chest, wears what is better and finds the secret. Where he can't, he throws `Stuck`.
class LevelRun {
public:
    /// `answer` is called while a window holds him up.
    LevelRun(RunningGame& running_game, RunReport& run_report, std::function<void()> answer);
    ~LevelRun();

    void Play();
    /// He gives up when an error has been logged.
    void CheckLog();

    ScriptedPlayer player;
    WindowAnswers::Taste is_better = WindowAnswers::IsBetter;
    /// When he has its card.
    std::function<void()> after_shrine;

private:
    void explore();
    bool do_the_next_thing();
    bool has_something_turned_up();
    void look_into(Vec3 room);
    void approach(CharacterBase& enemy);
    void pick_up(Item& item);
    void use(IInteractable& thing);
    void await_card(int cards_before);
    void wear_the_best();
    void step_out_of_exit();
    void leave();
    void note_frame(double seconds);

    RunningGame& game;
    RunReport& report;
    std::function<void(double)> other_listener;  // who heard of the game's frames before
    Level::LevelState last_state = Level::LevelState::Loading;
    std::vector<Vec3> unseen_rooms;
    std::set<const Item*> left_lying;
    int frames = 0;
};
