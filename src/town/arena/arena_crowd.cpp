/*
 * Sways the spectators below an object by sine waves and makes them jump once the level is won; a
 * second component loops the sound of the crowd. `Started` notes each one's resting pose and
 * rhythm, and `Update` works out every frame from those.
 */
#include "town/arena/arena_crowd.h"

#include <algorithm>
#include <cmath>

#include "core/sound/sound_manager.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene_object.h"
#include "engine/templates/fields.h"
#include "levels/level.h"

namespace {

constexpr float kSway = 5;               // degrees to each side
constexpr float kBob = 0.04f;            // metres
constexpr float kJump = 0.3f;            // metres
constexpr float kMoodChangeTime = 0.4f;  // seconds

}  // namespace

void Spectators::Started() {
    for (engine::SceneObject* person : Object().Children()) {
        // Each takes his beat from his place, and leaves the random streams to the fight.
        const float phase = glm::dot(person->Position(), Vec3(12.9f, 4.1f, 7.3f));
        // The sine keeps the tempo between 1.5 and 2.9 radians a second.
        people.push_back({person, person->LocalPosition(), person->LocalRotation(),
                          2.2f + 0.7f * std::sin(phase * 3), phase});
    }
}

void Spectators::Update() {
    const bool is_won = Level::Instance() && Level::Instance()->State() == Level::LevelState::Win;
    // A frame of 0.1 seconds moves `joy` by 0.25, so the change takes four such frames.
    joy = std::clamp(joy + (is_won ? 1 : -1) * engine::Clock::Delta() / kMoodChangeTime, 0.0f, 1.0f);
    const auto time = static_cast<float>(engine::Clock::Time());
    for (const Person& person : people) {
        const float beat = person.phase + person.tempo * time;
        // The absolute value keeps them from sinking below their places.
        const float height = std::lerp(kBob, kJump, joy) * std::abs(std::sin(2 * beat));
        // Set from the resting pose, not the last frame, so no error adds up.
        person.object->SetLocalPosition(person.place + Vec3(0, height, 0));
        person.object->SetLocalRotation(person.rotation * engine::FromEuler({0, 0, kSway * std::sin(beat)}));
    }
}

void CrowdMurmur::Describe(engine::Fields& fields) {
    fields("sound", sound);
}

void CrowdMurmur::Started() {
    SoundManager::PlaySound3DLooped(Object(), sound);
}
