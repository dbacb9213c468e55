#pragma once

#include <vector>

#include "core/engine_types.h"
#include "engine/scene/component.h"
#include "engine/sound/sound.h"

/// Some of the arena's crowd: the objects right below it. They are only shapes that sway, and that jump when
/// the hero has won.
class Spectators : public engine::Component {
public:
    void Started() override;
    void Update() override;

private:
    struct Person {
        engine::Ref<engine::SceneObject> object;
        Vec3 place;
        Quat rotation;
        float tempo, phase;  // radians a second, radians
    };

    std::vector<Person> people;
    float joy = 0;  // 1 while they cheer
};

/// The voices of all of them.
class CrowdMurmur : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Started() override;

private:
    engine::SoundId sound;
};
