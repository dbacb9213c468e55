/*
 * Plays the game from its start until the last level is won or a limit of runs or faults is
 * reached, and writes what happens into a diary. Play repeats single steps: a level if he is in
 * one, otherwise a visit to the town that ends in the arena, with the closing of a run or at the
 * gate. A hook on each frame feeds the observer and may throw, for a power cut or for endless
 * wandering, out of whatever step is running. Play catches both and recovers or gives up the run,
 * so one trouble doesn't end the campaign.
 */
#include "support/campaign/campaign.h"

#include <algorithm>
#include <ctime>
#include <ranges>

#include "core/math/game_random.h"
#include "engine/templates/scenes.h"
#include "levels/map/current_level.h"
#include "rules/balance/game_variables.h"
#include "save/save_blocks.h"
#include "support/calendar.h"
#include "support/campaign/route.h"
#include "support/hero.h"
#include "support/level_run.h"
#include "support/screen.h"
#include "town/tutorials/tutorial_manager.h"

using namespace std::chrono_literals;
using Stuck = ScriptedPlayer::Stuck;

namespace {

constexpr std::uint16_t kLastLevel = 23;
constexpr std::size_t kRunsAtAnEvening = 6, kMostFaults = 12;
constexpr std::size_t kRunsWithCuts = 32;          // they are spread over so many
// 162,000 frames without a finished run; finish_run sets the count back to 0.
constexpr int kLongestRunAndVisit = 30 * 60 * 90;  // frames
constexpr std::int32_t kFewPotions = 6;
constexpr auto kNight = 23h;  // until the next evening

// A level counts once he can act in it: not in the arena or the intro, not while the scene is
// being left and not behind the black image.
bool is_below() {
    const Level* const level = Level::Instance();
    return level && !level->IsArenaLevel() && level->State() == Level::LevelState::InProgress &&
           !CurrentLevel::IsIntro() && !GameState::IsLeavingScene() &&
           !Screen::Find("AdviceScreen/BlackImage");
}

bool is_free_in_town() {
    return engine::Scenes::Current().name == "town" && !GameState::IsLeavingScene() &&
           !PlayerProfile::HasSavedLevel() && !TutorialManager::IsAnyTutorialInProgress();
}

}  // namespace

Campaign::Campaign(const Plan& his_plan) : plan(his_plan) {
    GameRandom::SetSeed(plan.seed, GameRandom::Main);
    // The hook keeps a pointer to this object, which therefore must stay where it was built.
    game.on_frame = [this](double seconds) {
        observer.NoteFrame(seconds);
        if (++frames_since_news % kLongestRunAndVisit == 0)
            throw Stuck("he goes round in circles" + ScriptedPlayer::OpenWindows());
        if (plan.kills > 0 && !is_starting) cuts.NoteFrame();
    };
    // The remainder goes into the first portion. With 70 kills it is 2 + 6 = 8, and finish_run
    // adds 2 after each of the runs 1 to 31, which makes 70.
    cuts.Add(plan.kills / kRunsWithCuts + plan.kills % kRunsWithCuts);
}

const Diary& Campaign::Play() {
    const std::clock_t start = std::clock();
    for (bool is_cut = false;
         !diary.is_finished && diary.runs.size() < plan.most_runs && diary.faults.size() < kMostFaults;) {
        try {
            // The flag is cleared before the recovery starts, so a recovery that fails is noted as
            // a fault and not begun again. It runs here and not in the handler below, so that its
            // own exceptions are caught as well.
            std::exchange(is_cut, false) ? recover_from_cut() : go_on();
        } catch (const PowerCuts::Cut&) {
            is_cut = true;
        } catch (const std::exception& trouble) {
            note_fault(trouble.what());
            give_up_the_run();
        }
        for (const std::string& error : game.TakeErrors()) note_fault(error);
    }
    // std::clock gives processor time, so waiting hardly counts.
    diary.seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    return diary;
}

/// The newcomer sees to the menu, the cellar and the town's lessons.
void Campaign::go_on() {
    newcomer.PlayUntil([] { return is_below() || is_free_in_town(); });
    if (is_below()) return play_level();
    game.Run(1);  // a lesson may be about to begin
    if (is_free_in_town()) visit_town();
}

void Campaign::visit_town() {
    // Until finish_run closes the entry, the last run isn't in the diary, so its outcome is asked
    // of the observer. Otherwise the defeats in the diary tell whether he comes from a lost run.
    errands.DoAll(observer.IsRunOver() ? !observer.Entry().is_won : defeats() > 0);
    if (errands.VisitArena()) return;
    // He doesn't set out in the same step. The next one finds the entry closed and takes him to
    // the gate.
    if (observer.IsRunOver()) return finish_run();
    const bool is_ready =
        defeats() < 2 && Belongings::Count(SlotType::Potions, Belongings::IsHealing) >= kFewPotions;
    // The last argument is true when he has lost twice running or has fewer than six healing
    // potions, provided that he has won a level at all.
    SetOut(hand, won, !is_ready && !won.empty());
    if (!game.RunUntil([] { return Level::Instance() != nullptr; }, 10))
        throw Stuck("the gate doesn't let him go");
}

void Campaign::finish_run() {
    observer.CloseEntry();
    frames_since_news = 0;
    const DiaryEntry& run = diary.runs.back();
    on_line(run.Line());
    if (run.is_won) won.insert(run.level_id);
    diary.is_finished = won.contains(kLastLevel);
    if (diary.runs.size() < kRunsWithCuts) cuts.Add(plan.kills / kRunsWithCuts);
    if (diary.runs.size() % kRunsAtAnEvening == 0) sleep();
}

// The list is taken before the clock moves, but compared only if the program ends: then whatever
// the restart loses or adds is a fault.
void Campaign::sleep() {
    const Belongings::List before = Belongings::Listed();
    Calendar::Pass(kNight);
    if (!plan.ends_the_program) return;
    restart();
    if (const std::string difference = Belongings::Difference(before, Belongings::Listed());
        !difference.empty())
        note_fault("after the night: " + difference);
}

/// The runs that he has lost since his last victory.
std::int32_t Campaign::defeats() const {
    // Counts back from the newest run to the last one won. Won, lost, lost gives 2; without a
    // victory it is the number of all runs.
    return static_cast<std::int32_t>(
        std::ranges::find_if(diary.runs | std::views::reverse, &DiaryEntry::is_won) - diary.runs.rbegin());
}

void Campaign::play_level() {
    RunReport report;
    LevelRun run(game, report, [this] { answer(); });
    run.player.style = plan.temper.style;
    run.is_better = [this](const ItemData& item) { return plan.temper.IsBetter(item); };
    run.after_shrine = [this] { drink_what_strengthens(); };
    run.Play();
}

/// He gets up for diamonds, but not for a film.
void Campaign::answer() {
    // Without enough diamonds the resurrection window falls through to the general answer.
    const bool can_pay = Hero::Bags().Diamonds() >= GameVariables::Resurrection.DiamondsPrice;
    if (Screen::Find("ResurrectionWindow") && can_pay)
        WindowAnswers::GetUp(game);
    else if (Screen::Find("HelpMessageWindow"))
        newcomer.Answer();
    else
        WindowAnswers::Answer(game);
}

/// At a shrine he has the leisure for it.
void Campaign::drink_what_strengthens() {
    if (TutorialManager::IsAnyTutorialInProgress()) return;
    for (int drunk = 0; drunk < 2; ++drunk) {
        // Searched anew each time, since drinking may have emptied the slot.
        const auto potion = Belongings::Find(SlotType::Potions, std::not_fn(Belongings::IsHealing));
        if (!potion) return;
        hand.PressInBag(*potion);
        hand.Press("ConsumablesInfo/BottomButton");
        hand.CloseWindows();
    }
}

/// By the menu. Where even that fails, he starts the program anew.
void Campaign::give_up_the_run() {
    is_starting = true;
    try {
        // Thrown to reach the handler below, which restarts: without a run there is no menu to
        // leave it by.
        if (!is_below()) throw Stuck("there is no run");
        for (const char* button : {"Hud/MenuButton", "ToTownButton", "YesButton"}) hand.Press(button);
    } catch (const Stuck&) {
        restart();
    }
    is_starting = false;
}

void Campaign::recover_from_cut() {
    ++diary.kills;
    // Taken before the restart, which replaces the scene and its windows.
    const std::string place = engine::Scenes::Current().name + ScriptedPlayer::OpenWindows();
    restart();
    is_starting = true;
    // The saved level has to be entered again before the damage is asked for.
    if (PlayerProfile::HasSavedLevel()) newcomer.PlayUntil(is_below);
    is_starting = false;
    if (const std::string damage = cuts.Damage(); !damage.empty())
        note_fault("killed in " + place + ": " + damage);
}

/// Chance goes on where it was, so that a seed always gives the same campaign.
void Campaign::restart() {
    // Drawn before the relaunch, so that the chance after it follows from the chance before.
    const std::int32_t seed = GameRandom::Rand(0, INT32_MAX, GameRandom::Main);
    // The old value is put back at the end, because give_up_the_run calls this with the flag
    // already set and still needs it.
    const bool was_starting = std::exchange(is_starting, true);
    game.Relaunch();
    GameRandom::SetSeed(seed, GameRandom::Main);
    is_starting = was_starting;
}

void Campaign::note_fault(const std::string& what) {
    // The run under way isn't in the diary yet, hence the one added: after four finished runs it
    // is run 5.
    diary.faults.push_back("run " + std::to_string(diary.runs.size() + 1) + ", level " +
                           std::to_string(observer.Entry().level_id) + ": " + what);
    on_line("FAULT in " + diary.faults.back());
}
