/*
 * Plays the game by key changes alone, deciding anew in each frame what to hold. WalkTo, Use, Kill
 * and Wait are loops around step(), which runs the game to the next frame in which he can act, has
 * windows answered on the way, drinks and watches the chasers. Steering goes from path_to() over
 * next_stop() and head_for() to the four direction keys. Fights cut into the loops through
 * fight_attackers(), while fight() decides for one frame and leaves the stepping to its caller.
 * What can't be done ends in an exception: Stuck, OutOfReach or LevelOver.
 */
#include "support/scripted_player.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <sstream>

#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "ai/enemies/rat_boss/rat_boss_gas_damage_zone.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/utils_math.h"
#include "engine/ground/ground.h"
#include "engine/physics/collider.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "gui/cameras/game_camera.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/gui_window.h"
#include "gui/input/object_selector.h"
#include "items/objects/item.h"
#include "levels/level.h"
#include "support/running_game.h"

using engine::Key;
namespace Ground = engine::Ground;

namespace {

constexpr Key kAttack = Key::J, kBlock = Key::K, kUse = Key::E, kDrink = Key::Digit1, kRun = Key::LeftShift;
constexpr int kWalkable = 1;
// Bounds a walk without progress, a selection that fails and a fight without damage. step() allows
// twice as much for a game that is held up.
constexpr float kPatience = 30;      // seconds
constexpr float kPowerBlow = 0.7f;   // so long he holds the key
constexpr float kBehindAFriend = 3;  // metres; so near, a chaser may just wait behind a big one
// Seconds before an item in the way is picked up or a caught chaser is reported; fight() waits
// twice as long for an enemy to come.
constexpr float kLongestStandstill = 3;
constexpr float kLongestGuard = 3;  // after so many seconds of it without a hit of his own, he takes the risk

std::string place_text(Vec3 place) {
    std::ostringstream text;
    text << place.x << ' ' << place.z;
    return text.str();
}

// Needs a current player; when_and_where() checks for one before it asks.
Player& hero() {
    return *Player::Current();
}

std::string name_of(IInteractable* thing) {
    return thing ? dynamic_cast<engine::Component&>(*thing).Object().Name() : "nothing";
}

float stamina() {
    return PlayerProfile::GamePlayer().PlayerStats().StaminaPercent();
}

// Height is dropped, so distances and reaches here are measured on the flat.
Vec3 way_to(Vec3 place) {
    const Vec3 way = place - hero().Position();
    return {way.x, 0, way.z};
}

float distance_to(Vec3 place) {
    return glm::length(way_to(place));
}

/// Between their bodies.
float gap_to(const CharacterBase& enemy) {
    return distance_to(enemy.Position()) - enemy.Radius() - hero().Radius();
}

engine::GroundPath path_to(Vec3 place) {
    place.y = 0;
    const auto path_to_rim = [](Vec3 side) {
        // He himself fits into nooks that the ground leaves out, such as the one behind a chest.
        const auto from = Ground::Nearest(hero().Position(), 2, kWalkable),
                   to = Ground::Nearest(side, 3, kWalkable);
        return from && to ? Ground::FindPath(*from, *to, kWalkable) : engine::GroundPath();
    };
    // Things stand in holes of the ground. Of its rim, he wants the side that is turned to him, unless that
    // is the inside of a closed door.
    const Vec3 ahead = 0.3f * UtilsMath::GetMoveDirectionVector(way_to(place));
    // The point asked for lies 0.3 m from the place towards him. Only a partial path, one that
    // stops short, makes him ask for the far side, and that one must be complete to be preferred.
    const engine::GroundPath to_near_side = path_to_rim(place - ahead);
    if (to_near_side.status != engine::PathStatus::Partial) return to_near_side;
    const engine::GroundPath to_far_side = path_to_rim(place + ahead);
    return to_far_side.status == engine::PathStatus::Complete ? to_far_side : to_near_side;
}

/// A path touches the corners that it goes round; he leaves some room.
std::optional<Vec3> next_stop(const engine::GroundPath& path) {
    using UtilsMath::GetMoveDirectionVector;
    const std::vector<Vec3>& corners = path.corners;
    // Corner 0 is where the path starts, so the search for a stop begins with the next.
    for (std::size_t i = 1; i < corners.size(); ++i) {
        Vec3 stop = corners[i];
        // The way in minus the way out points to the outside of the bend. Coming along +x and
        // leaving along +z gives (1, -1), so the stop moves about 0.21 m along +x and -z. The last
        // corner stays where it is.
        if (i + 1 < corners.size())
            stop += 0.3f * GetMoveDirectionVector(GetMoveDirectionVector(corners[i] - corners[i - 1]) -
                                                  GetMoveDirectionVector(corners[i + 1] - corners[i]));
        // A stop within 0.2 m counts as passed. When all are, the result is empty and head_for()
        // makes straight for the place.
        if (distance_to(stop) > 0.2f) return stop;
    }
    return {};
}

bool is_about_to_hit(const CharacterBase* enemy) {
    return enemy->IsAttackInProgress() && gap_to(*enemy) < enemy->MaxAttackDistance() + 0.5f;
}

}  // namespace

// The game is kept by reference and must outlive him.
ScriptedPlayer::ScriptedPlayer(RunningGame& running_game, std::function<void()> answer)
    : game(running_game), answer_window(std::move(answer)) {}

// Progress is a drop of more than 0.05 below the best value, which then becomes the new best. From
// 10, a 9.97 changes nothing and a 9.94 restarts the clock; small steps add up, since best stays
// at 10 until then. The first value always counts, because best starts huge.
bool ScriptedPlayer::Progress::Note(float value, float now) {
    if (value < best - 0.05f) *this = {value, now};
    return now - since < kPatience;
}

float ScriptedPlayer::Standstill::Seconds(Vec3 position, float now) {
    // Moving more than 0.2 m or not being asked for over 0.1 s restarts the count. The exchange
    // stands first so that last_asked is updated in every call.
    if (now - std::exchange(last_asked, now) > 0.1f || glm::distance(position, place) > 0.2f) {
        place = position;
        since = now;
    }
    return now - since;
}

// The order in the loop matters: leave_nook() may overrule the keys that head_for() has just set,
// and step() then plays them. A fight may have led him away, so progress starts afresh after it.
void ScriptedPlayer::WalkTo(Vec3 place, float reach) {
    for (Progress progress; distance_to(place) > reach; step()) {
        if (fight_attackers()) progress = {};
        hold(kRun, likes_to_run && distance_to(place) > 2);
        if (!progress.Note(head_for(place), play_time)) GiveUp("he comes no nearer to " + place_text(place));
        leave_nook(place, progress);
    }
    LetGo();
}

void ScriptedPlayer::Use(IInteractable& thing) {
    // Held as a Ref because the thing can vanish while the game runs; the loop tests it before
    // each use.
    const engine::Ref<IInteractable> wanted = thing;
    WalkTo(thing.Position(), 2.5f);
    for (float since = play_time; ObjectSelector::Current() != wanted; step()) {
        if (fight_attackers()) since = play_time;
        if (!wanted || !wanted->IsActive()) return;  // a chest that a window has emptied meanwhile
        if (play_time - since > kPatience)
            throw OutOfReach("he can't select " + name_of(wanted.Get()) + ", only " +
                             name_of(ObjectSelector::Current()) + when_and_where());
        // After 3 s with an item selected instead, he takes the item. The clock isn't set back, so
        // the 30 s still limit the whole attempt unless a fight intervenes.
        if (play_time - since > kLongestStandstill && dynamic_cast<Item*>(ObjectSelector::Current())) {
            use_selected();  // it lies in the way
            continue;
        }
        // The last steps go straight at it, so that he faces it.
        if (distance_to(wanted->Position()) > 1.5f)
            head_for(wanted->Position());
        else
            steer(way_to(wanted->Position()));
    }
    use_selected();
}

void ScriptedPlayer::Kill(CharacterBase& enemy) {
    for (const engine::Ref<CharacterBase> wanted = enemy; wanted && !wanted->IsDead(); step()) {
        fight_attackers();
        // fight_attackers() may have run many frames, in which the wanted enemy can have died or
        // gone; hence the second test.
        if (wanted && !wanted->IsDead()) fight(*wanted);
    }
    LetGo();
}

// Counts play time, so pauses don't shorten the wait.
void ScriptedPlayer::Wait(float seconds) {
    for (const float end = play_time + seconds; play_time < end; step()) fight_attackers();
}

float ScriptedPlayer::WayLength(Vec3 place, float reach) {
    const engine::GroundPath path = path_to(place);
    if (path.corners.empty()) return -1;
    // A path may end short of the place. If it ends 1 m away, a reach of 0.5 gives -1 and a reach
    // of 1.5 gives the path's length.
    const Vec3 rest = path.corners.back() - place;
    return std::hypot(rest.x, rest.z) <= reach ? path.Length() : -1;
}

bool ScriptedPlayer::CanGetAt(const CharacterBase& enemy) {
    // Where the path is only partial, its end has to lie within 0.5 m of the enemy instead of 1.5,
    // or an enemy close behind bars would seem reachable.
    const bool is_cut_off = path_to(enemy.Position()).status == engine::PathStatus::Partial;
    return WayLength(enemy.Position(), is_cut_off ? 0.5f : 1.5f) >= 0;
}

std::vector<CharacterBase*> ScriptedPlayer::LivingEnemies() {
    std::vector<CharacterBase*> enemies;
    for (const engine::SceneObject* object : engine::Scene::Roots()) {
        auto* const enemy = object->IsActive() ? object->Find<CharacterBase>() : nullptr;
        if (!enemy || enemy->IsDead() || enemy->IsHidden()) continue;
        // Counts only whom the AI manager knows under this id as the character it now controls,
        // and who is aggressive.
        const AIBase* const mind = AIManager::GetCharacter(enemy->CharacterId());
        if (mind && mind->CurrentCharacter() == enemy && mind->IsAggressive()) enemies.push_back(enemy);
    }
    return enemies;
}

bool ScriptedPlayer::IsHeldUp() {
    return GameState::IsPaused() || (GameGUIBase::Instance() && GameGUIBase::Instance()->IsSomeWindowShown());
}

std::string ScriptedPlayer::OpenWindows() {
    std::string names;
    for (const GUIWindow* window : engine::Scene::FindAll<GUIWindow>())
        if (window->IsOpen()) names += (names.empty() ? " at " : ", ") + window->Object().Name();
    return names;
}

// One call of step() can take several frames if a window opens; the key is let go during those.
void ScriptedPlayer::Tap(Key key) {
    hold(key, true);
    step();
    hold(key, false);
}

void ScriptedPlayer::LetGo() {
    for (const auto& [key, is_down] : keys) hold(key, false);
}

void ScriptedPlayer::GiveUp(const std::string& what) const {
    throw Stuck(what + when_and_where());
}

std::string ScriptedPlayer::when_and_where() const {
    const std::string where = Player::Current() ? ", at " + place_text(hero().Position()) : "";
    return " (after " + std::to_string(std::lround(play_time)) + " s" + where + ")";
}

/// One frame in which he can act, and all before it in which he can't.
void ScriptedPlayer::step() {
    // The Ref tells after each frame, and after each answer, whether the level still exists.
    const engine::Ref<Level> level = Level::Instance();
    for (float waited = 0;; waited += RunningGame::kFrame) {
        game.Step();
        play_time += engine::Clock::Delta();  // it stands while the game is paused or shows an advertisement
        if (!level) throw LevelOver();
        // Without an opponent, the next fight() starts its progress afresh, so the healed enemy's
        // higher health isn't taken for a lack of hits.
        if (level->State() == Level::LevelState::Lose) opponent = nullptr;  // who has felled him heals
        if (!IsHeldUp() && level->State() == Level::LevelState::InProgress) break;
        // Counted in frames of 1/30 s, because play time may stand still here: about 1800 frames
        // make the 60 s.
        if (waited > 2 * kPatience) GiveUp("the game doesn't go on" + OpenWindows());
        // The keys go up before the answer, so that no held key acts on the window.
        LetGo();
        if (IsHeldUp()) answer_window();
        if (!level) throw LevelOver();
    }
    drink_when_low();
    watch_chasers();
}

void ScriptedPlayer::use_selected() {
    // A frame with all keys up comes first, so the use key goes down as a new press. The second of
    // waiting afterwards lets windows open, and step() has them answered before play goes on.
    LetGo();
    step();
    Tap(kUse);
    Wait(1);
}

// Only changes are passed on, so callers may state the wanted key in every frame. A key that was
// never held counts as up.
void ScriptedPlayer::hold(Key key, bool down) {
    if (std::exchange(keys[key], down) != down) on_key(key, down);
}

/// With the nearest of the eight directions that four keys have.
void ScriptedPlayer::steer(Vec3 way) {
    constexpr float kHalfSector = 0.383f;  // the sine of 22.5 degrees
    const Vec3 direction = UtilsMath::GetMoveDirectionVector(way);
    const float right = glm::dot(direction, GameCamera::Right()),
                ahead = glm::dot(direction, GameCamera::Forward());
    // At 30 degrees right of ahead the parts are 0.5 and 0.87, so D and W are both held; at 10
    // degrees the 0.17 to the right is too little and W stays alone.
    hold(Key::D, right > kHalfSector);
    hold(Key::A, right < -kHalfSector);
    hold(Key::W, ahead > kHalfSector);
    hold(Key::S, ahead < -kHalfSector);
}

float ScriptedPlayer::head_for(Vec3 place) {
    const engine::GroundPath path = path_to(place);
    Vec3 way = way_to(next_stop(path).value_or(place));
    // Caught on a corner, or behind somebody, he steps aside: now to the one side, now to the other.
    if (own_standstill.Seconds(hero().Position(), play_time) > 1)
        way = UtilsMath::RotateVector(way, engine::kUp, std::fmod(play_time, 2.0f) < 1 ? 90.0f : -90.0f);
    steer(way);
    // Without a path the straight distance stands in for its length, so the caller can still
    // measure progress.
    return path.corners.empty() ? distance_to(place) : path.Length();
}

/// Out of one behind a chest a step aside is not enough: after a while without progress he tries each side.
void ScriptedPlayer::leave_nook(Vec3 place, const Progress& progress) {
    constexpr float kTurns[] = {90, -90, 180};
    // Counts spans of 2 s. From 10 to 12 s it is 5, and 5 / 2 % 3 = 2 turns him by 180 degrees; 7
    // gives 90 and 9 gives -90. In the even spans head_for() keeps the keys, so that he can use
    // what the turn has gained.
    const int tries = static_cast<int>((play_time - progress.since) / 2);
    if (tries >= 5 && tries % 2 == 1)
        steer(UtilsMath::RotateVector(way_to(place), engine::kUp, kTurns[tries / 2 % 3]));
}

bool ScriptedPlayer::fight_attackers() {
    if (!nearest_attacker()) return false;
    hold(kRun, false);
    // The attacker is chosen again after each frame, so he changes over when another comes nearer,
    // and the loop ends once none is left.
    for (; CharacterBase* const enemy = nearest_attacker(); step()) fight(*enemy);
    LetGo();
    return true;
}

CharacterBase* ScriptedPlayer::nearest_attacker() const {
    CharacterBase* nearest = nullptr;
    for (CharacterBase* const enemy : LivingEnemies()) {
        // Besides those who attack him, the one he is attacking himself counts.
        if (enemy->AttackTarget() != &hero() && enemy != hero().AttackTarget()) continue;
        if (distance_to(enemy->Position()) > 15 || !CanGetAt(*enemy)) continue;
        if (enemy == hero().AttackTarget()) return enemy;  // his blows go there anyway
        if (!nearest || gap_to(*enemy) < gap_to(*nearest)) nearest = enemy;
    }
    return nearest;
}

void ScriptedPlayer::fight(CharacterBase& enemy) {
    // The opponent is kept from frame to frame: progress and gas zones belong to him and are
    // renewed when another takes his place.
    const bool is_another = opponent != &enemy;
    const bool has_felled_one = is_another && (!opponent || opponent->IsDead());
    if (is_another) {
        fight_progress = {};
        gas_zones.clear();
        // Inactive zones are gathered too, since they may be switched on later in the fight;
        // flee_from_gas() tests that in each frame.
        for (const auto* zone : engine::Scene::FindAll<RatBossGasDamageZone>(engine::Inactive::Included))
            gas_zones.emplace_back(zone->Object().FindBelow<engine::Collider>(engine::Inactive::Included));
    }
    opponent = enemy;
    // The enemy's health must drop within 30 s, or he gives up.
    if (!fight_progress.Note(static_cast<float>(enemy.HP()), play_time))
        GiveUp("he and " + enemy.Object().Name() + " never get at each other");
    // In a crowd he turns from one to the other, which is no hit.
    if (has_felled_one || (!is_another && fight_progress.since == play_time)) guarded_time = 0;

    if (flee_from_gas() || give_learned_answer()) return;

    // Tired blows are weak: he gets his breath back first.
    is_resting = stamina() < (is_resting ? 0.5f : 0.15f);
    // The gap plus his own radius is the distance from his middle to the enemy's body.
    const bool is_in_reach = gap_to(enemy) + hero().Radius() < hero().AttackDistance();
    const auto enemies = LivingEnemies();
    const auto threat =
        sees_opening && sees_opening() ? enemies.end() : std::ranges::find_if(enemies, is_about_to_hit);
    // Guarding ends after 3 s in all and returns only when guarded_time is zeroed above, by a hit
    // or a felled enemy. Otherwise an enemy who attacks without a break would keep him behind his
    // guard.
    const bool guards =
        threat != enemies.end() && hero().HPPercent() < style.blocks_below && guarded_time < kLongestGuard;
    if (guards) guarded_time += RunningGame::kFrame;
    // Rest begins below 0.15 of stamina and lasts up to 0.5, so he doesn't fall back into it after
    // a single blow.
    const bool strikes = is_in_reach && !is_resting && !guards && play_time >= next_strike_time;
    if (strikes) {
        const bool is_power_blow =
            style.likes_power_blows && stamina() > 0.4f && play_time >= next_power_time;
        if (is_power_blow) next_power_time = play_time + 4;
        // A plain blow ends at once, so the key is down for this frame and the next strike may
        // come 0.3 s later. A power blow holds it for 0.7 s, which puts the next strike 1 s away.
        strike_end_time = play_time + (is_power_blow ? kPowerBlow : 0);
        next_strike_time = strike_end_time + 0.3f;
    }

    hold(kBlock, guards && !hero().IsAttackInProgress());
    hold(kAttack, strikes || play_time < strike_end_time);
    // He stands and waits for an enemy who is walking and more than 2 m off, but for no longer
    // than 6 s after the last progress; then he goes to him.
    const bool lets_him_come = enemy.IsAutoMoving() && gap_to(enemy) > 2 &&
                               play_time < fight_progress.since + 2 * kLongestStandstill;
    // While guarding he backs away from the one about to hit, who needn't be the enemy he fights.
    if (guards) return steer(-way_to((*threat)->Position()));
    if (is_in_reach || lets_him_come) return steer(Vec3(0));
    head_for(enemy.Position());
    leave_nook(enemy.Position(), fight_progress);
}

/// It comes from one long side of the hall at a time; he makes for the other.
bool ScriptedPlayer::flee_from_gas() {
    const auto gas = std::ranges::find_if(gas_zones, [](const engine::Collider* zone) {
        return zone && zone->IsActive() && distance_to(zone->ClosestPointOfBounds(hero().Position())) < 0.5f;
    });
    // Returning false leaves the keys alone and lets fight() go on; after true it decides nothing
    // more in this frame.
    if (gas == gas_zones.end()) return false;
    hold(kAttack, false);
    hold(kBlock, false);
    head_for(hero().Position() + 3.0f * (*gas)->Object().Forward());
    return true;
}

bool ScriptedPlayer::give_learned_answer() {
    if (!learned_answer) return false;
    const std::optional<Vec3> way = learned_answer();
    // A way means run, a zero way means stand and block, and no answer releases the run key and
    // leaves the frame to fight().
    hold(kRun, way && *way != Vec3(0));
    if (!way) return false;
    hold(kAttack, false);
    hold(kBlock, *way == Vec3(0));
    steer(*way);
    return true;
}

void ScriptedPlayer::drink_when_low() {
    const bool drinks = hero().HPPercent() < 0.4 && play_time >= next_drink_time;
    // In the next frame this makes drinks false, so the key goes up again; the next drink comes 3
    // s later at the earliest.
    if (drinks) next_drink_time = play_time + 3;
    hold(kDrink, drinks);
}

void ScriptedPlayer::watch_chasers() {
    for (const CharacterBase* enemy : LivingEnemies()) {
        if (enemy->AttackTarget() != &hero() || !enemy->IsAutoMoving() || gap_to(*enemy) < kBehindAFriend)
            continue;
        if (WayLength(enemy->Position(), 0.5f) < 0) continue;  // behind bars
        // An enemy skipped above isn't asked about, and after 0.1 s of that his standstill begins
        // anew. So he must be caught for more than 3 s on end, with a way to the hero all the
        // while.
        if (chasers[enemy->Object().Id()].Seconds(enemy->Position(), play_time) > kLongestStandstill)
            GiveUp(enemy->Object().Name() + " chases him and is caught at " + place_text(enemy->Position()));
    }
}
