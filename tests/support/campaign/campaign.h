#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <set>

#include "support/campaign/diary.h"
#include "support/campaign/errands.h"
#include "support/campaign/observer.h"
#include "support/campaign/power_cuts.h"

/// A player who is given nothing and pays nothing, from "New game" until the rat boss lies dead. After every
/// sixth run he ends the program and sleeps. What he shouldn't have to put up with goes into the diary as a
/// fault; he goes on as long as he can.
class Campaign {
public:
    struct Plan {
        std::int32_t seed = 1;
        Temper temper;
        std::size_t most_runs = 120;
        std::int32_t kills = 0;        // so often the program is killed on the way
        bool ends_the_program = true;  // at night
    };

    explicit Campaign(const Plan& his_plan);

    const Diary& Play();

    /// Hears each entry and each fault as it is written.
    std::function<void(const std::string&)> on_line = [](const std::string&) {};

private:
    void go_on();
    void visit_town();
    void finish_run();
    void sleep();
    std::int32_t defeats() const;

    void play_level();
    void answer();
    void drink_what_strengthens();
    void give_up_the_run();

    void recover_from_cut();
    void restart();
    void note_fault(const std::string& what);

    Plan plan;
    Diary diary;
    Newcomer newcomer{Newcomer::Manner::Obedient};
    RunningGame& game = newcomer.game;
    Hand hand{newcomer};
    Errands errands{hand, plan.temper};
    Observer observer{diary};
    PowerCuts cuts{plan.seed};
    bool is_starting = false;  // no cut comes then
    int frames_since_news = 0;
    std::set<std::uint16_t> won;
};
