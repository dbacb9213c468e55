/*
 * Counts out waves of rats and throws each rat from the pipe into the room. The player's collider
 * is remembered when it enters the volume, and a wave starts when that same collider leaves.
 * Update then asks for one rat per interval and closes the wave once the last has been asked for.
 * getSpawnSettings picks the direction of the throw and leaves it in land_direction, where
 * onAISpawned finds it when the rat arrives. SpawnRat goes past the wave counting and asks for a
 * rat directly.
 */
#include "ai/enemies/rat_boss/rat_pipe_spawner.h"

#include <algorithm>
#include <utility>

#include "ai/controllers/ai_base.h"
#include "ai/enemies/rat_ai.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "core/save/binary_unit.h"
#include "core/save/saved_values.h"
#include "engine/physics/physics.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "rules/game_layer.h"

namespace {

bool lives(const engine::Ref<AIBase>& rat) {
    return rat && !rat->IsDead();
}

float ground_height_below(Vec3 point) {
    // Looks no further than 30 down. Without ground there, height 0 stands in, so the rat still
    // has a level at which its flight ends.
    const auto hit = engine::Physics::Ray(point, -engine::kUp, 30, {GameLayer::Ground});
    return hit ? hit->point.y : 0;
}

}  // namespace

bool RatPipeSpawner::SpawnRat() {
    // Switches the setting off for the length of create() and puts the old value back on the way
    // out, whatever that value was.
    struct Suspended {
        bool& setting;
        const bool value = std::exchange(setting, false);
        ~Suspended() { setting = value; }
    } const suspended{disabledAfterSpawn};
    return create();
}

std::int32_t RatPipeSpawner::PresumptiveEnemyCount() {
    // A negative count means that nothing has been drawn yet. The number is saved, so a restored
    // pipe sticks to what it has announced.
    if (presumptiveEnemyCount < 0) presumptiveEnemyCount = ratSpawnRange.Rand();
    return presumptiveEnemyCount;
}

bool RatPipeSpawner::IsSpawnedAIDead() const {
    // none_of is true for an empty list, so without the check for emptiness a pipe whose rats have
    // yet to arrive would count as cleared.
    return currentTriggerCount >= triggerCounts && !all_spawned_rats.empty() &&
           std::ranges::none_of(all_spawned_rats, lives);
}

// Save and Load both go through this one list, which keeps the order of the values the same in
// both directions.
bool RatPipeSpawner::list_values(const auto& save, SavedList<std::int32_t, bool>& rats) {
    return save(triggered, spawned_rats, rat_amount_to_spawn, currentTriggerCount, presumptiveEnemyCount,
                rats);
}

void RatPipeSpawner::Save(BinaryUnit& unit) {
    LevelAISpawnerBase::Save(unit);
    SavedList<std::int32_t, bool> rats;
    for (const auto& rat : all_spawned_rats) rats.push_back(lives(rat));
    list_values(SaveWriter(unit.Stream()), rats);
}

bool RatPipeSpawner::Load(BinaryUnit& unit) {
    SavedList<std::int32_t, bool> rats;  // those that lived are not brought back
    return LevelAISpawnerBase::Load(unit) && list_values(SaveReader(unit.Stream()), rats);
}

void RatPipeSpawner::Describe(engine::Fields& fields) {
    LevelAISpawnerBase::Describe(fields);
    fields("ratSpawnRange", ratSpawnRange);
    fields("spawnInterval", spawnInterval);
    fields.Optional("spawnPoint", spawnPoint);
    fields("forwardForce", forwardForce);
    fields("upForce", upForce);
    fields("gravity", gravity);
    fields("landAngleSpread", landAngleSpread);
    fields("autoAgro", autoAgro);
}

void RatPipeSpawner::Created() {
    LevelAISpawnerBase::Created();
    // A full timer lets the first rat out as soon as a wave begins.
    timer = spawnInterval;
}

void RatPipeSpawner::Started() {
    // The player's death breaks the wave off without counting it, so he can set it off again. The
    // timer then starts at 0, and the first rat comes an interval late.
    if (Player* player = GamePlayer::Player())
        player->GetEvent(CharacterCallback::Die).Connect(connections, [this] { end_wave(0); });
}

void RatPipeSpawner::Update() {
    if (!triggered) return;
    if (spawned_rats < rat_amount_to_spawn) {
        if (timer >= spawnInterval) {
            timer = 0;  // the rat may take long to arrive
            // A rat counts when it is asked for, not when it arrives, so a request that fails is
            // not repeated within the wave.
            ++spawned_rats;
            create();
        }
        timer += engine::Clock::Delta();
    } else if (currentTriggerCount < triggerCounts) {
        end_wave(spawnInterval);
        ++currentTriggerCount;
    }
}

void RatPipeSpawner::TriggerEntered(engine::Collider& other) {
    if (triggered || cached_collider || other.Object().Layer() != GameLayer::Player) return;
    const Player* player = other.Object().FindAbove<Player>();
    if (player && player == GamePlayer::Player()) cached_collider = other;
}

void RatPipeSpawner::TriggerLeft(engine::Collider& other) {
    // Only the collider that came in can start the wave by going out.
    if (&other != cached_collider || triggered || currentTriggerCount >= triggerCounts) return;
    // The first wave must have the size already announced; later ones are drawn afresh.
    rat_amount_to_spawn = currentTriggerCount == 0 ? PresumptiveEnemyCount() : ratSpawnRange.Rand();
    triggered = true;
}

bool RatPipeSpawner::getSpawnSettings(std::uint16_t, SpawnSettings& settings) {
    settings = {Object().Position(), Object().Forward()};
    if (!spawnPoint) return true;
    // Half the spread goes to either side: with 40 degrees, a mouth heading 90 throws its rats
    // between 70 and 110.
    const float heading = UtilsMath::SignedAngle(engine::kForward, spawnPoint->Forward()) +
                          GameRandom::Rand(-landAngleSpread / 2, landAngleSpread / 2, GameRandom::Main);
    land_direction = UtilsMath::Turned(engine::kForward, heading);
    settings = {spawnPoint->Position(), land_direction};
    return true;
}

void RatPipeSpawner::onAISpawned(AIBase& ai) {
    all_spawned_rats.emplace_back(ai);
    auto* const rat = dynamic_cast<RatAI*>(ai.CurrentCharacter());
    if (!rat) return;
    // Its landing undoes all this.
    ai.SetSignalsEnabled(false);
    ai.SetAggressive(false);
    ai.SetGodModeEnabled(true);
    rat->Launch(land_direction, forwardForce, upForce, gravity, ground_height_below(rat->Position()),
                autoAgro);
    event_rat_spawned.Run(this, &ai);
    // The interval starts over on arrival, so a rat that loaded slowly isn't followed at once by
    // the next.
    timer = 0;
}

void RatPipeSpawner::end_wave(float next_timer) {
    cached_collider = nullptr;
    triggered = false;
    spawned_rats = 0;
    timer = next_timer;
}
