#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "core/engine_types.h"
#include "engine/input/input.h"
#include "engine/scene/ref.h"

class CharacterBase;
class IInteractable;
class RunningGame;
namespace engine {
class Collider;
}

/// Somebody at the keys. He walks, strikes, blocks and drinks as a careful person would, and touches the game
/// in no other way. Each operation runs the game until it is done.
///
///     ScriptedPlayer player(game, [&] { WindowAnswers::Answer(game); });
///     player.Use(chest);
///     player.WalkTo(exit, 0.5f);
class ScriptedPlayer {
public:
    /// Something that nobody should have to put up with. It says what, where and when.
    struct Stuck : std::runtime_error {
        using runtime_error::runtime_error;
    };
    /// He stands beside a thing, and the game doesn't offer it.
    struct OutOfReach : Stuck {
        using Stuck::Stuck;
    };
    /// The level has ended, or gone, before the operation was done.
    struct LevelOver {};

    /// `answer` is called in each frame in which something holds him up; all keys are up then.
    ScriptedPlayer(RunningGame& running_game, std::function<void()> answer);
    ~ScriptedPlayer() { LetGo(); }

    /// These fight whoever attacks on the way.
    void WalkTo(Vec3 place, float reach);
    /// Walks up to it and presses the key; returns when its windows have closed.
    void Use(IInteractable& thing);
    void Kill(CharacterBase& enemy);
    void Wait(float seconds);

    /// Metres to within `reach` of the place; negative while there is no way.
    static float WayLength(Vec3 place, float reach);
    /// Not through bars, however near he stands.
    static bool CanGetAt(const CharacterBase& enemy);
    static std::vector<CharacterBase*> LivingEnemies();
    /// By a pause or a window: a lesson's bubble may let the game go on.
    static bool IsHeldUp();
    /// Like " at GateWindow, LevelWindow"; empty without any.
    static std::string OpenWindows();

    /// For one frame.
    void Tap(engine::Key key);
    void LetGo();
    [[noreturn]] void GiveUp(const std::string& what) const;

    /// Seconds of play, without the pauses.
    float PlayTime() const { return play_time; }

    struct Style {
        double blocks_below = 2;  // of his health; 1 for all of it
        bool likes_power_blows = false;
    };
    Style style;
    /// What he has learned about a fight: where to run just now, or zero to stand behind his guard. Empty
    /// while there is nothing to mind.
    std::function<std::optional<Vec3>()> learned_answer;
    /// Whether he has learned that who still seems to attack has nothing more to come: he strikes instead of
    /// guarding.
    std::function<bool()> sees_opening;
    /// On long ways, while nobody is after him.
    bool likes_to_run = false;
    /// What becomes of a key that goes down or up.
    std::function<void(engine::Key, bool)> on_key = engine::Input::Feed::KeyChanged;

private:
    /// Watches whether something shrinks that should: the way to a goal, an enemy's health.
    struct Progress {
        float best = 1e30f, since = 0;
        /// False after too long without any.
        bool Note(float value, float now);
    };

    /// Watches somebody who wants to walk. A frame in which he isn't asked begins it anew.
    struct Standstill {
        Vec3 place{0};
        float since = 0, last_asked = -1;
        /// For how long he hasn't got anywhere.
        float Seconds(Vec3 position, float now);
    };

    std::string when_and_where() const;
    void step();
    void use_selected();
    void hold(engine::Key key, bool down);
    void steer(Vec3 way);
    /// One frame's steering. Gives the length of the way.
    float head_for(Vec3 place);
    void leave_nook(Vec3 place, const Progress& progress);

    /// False when there was nobody to fight.
    bool fight_attackers();
    CharacterBase* nearest_attacker() const;
    void fight(CharacterBase& enemy);
    /// False when he stands in none.
    bool flee_from_gas();
    bool give_learned_answer();
    void drink_when_low();
    void watch_chasers();

    RunningGame& game;
    std::function<void()> answer_window;
    std::map<engine::Key, bool> keys;
    float play_time = 0;
    Standstill own_standstill;
    std::map<std::uint64_t, Standstill> chasers;  // by their objects' ids
    float next_drink_time = 0, next_strike_time = 0, strike_end_time = 0, next_power_time = 0,
          guarded_time = 0;
    bool is_resting = false;
    std::vector<engine::Ref<engine::Collider>> gas_zones;
    Progress fight_progress;
    engine::Ref<CharacterBase> opponent;
};
