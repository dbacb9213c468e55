#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/animation/animation_events.h"
#include "engine/physics/body.h"
#include "engine/scene/component.h"
#include "events/event.h"

namespace engine {
class Animator;
class Button;
}  // namespace engine

class Appearance;
class HumanInventory;

/// Walks through the scenes that only show how the game looks: W, A, S, D, and Shift to run. It knows no
/// rules.
class Stroller : public engine::Component, public engine::AnimationListener {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;
    void PhysicsUpdate() override;
    void Update() override;
    void OnAnimationEvent(engine::AnimationEvent& event) override;

private:
    float walkSpeed = 1.8f, runSpeed = 3.2f;  // metres per second
    float turnSpeed = 540;                    // degrees per second
    engine::Ref<engine::Body> body;
    engine::Ref<engine::Animator> animator;
    engine::Vec3 direction{0};
    bool runs = false;
};

/// A button that opens a window. While the window is open, the scene behind it stands still.
class WindowOpener : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    void show(bool open);

    engine::Ref<engine::SceneObject> window;
    engine::Ref<engine::Button> closeButton;
};

/// A figure that wears what the scene says.
class Mannequin : public engine::Component {
public:
    Mannequin();
    ~Mannequin() override;

    void Describe(engine::Fields& fields) override;
    void Update() override;

private:
    std::vector<std::uint16_t> wears;  // ids of items
    bool shieldOnBack = false;
    engine::Ref<engine::SceneObject> rootBone;
    std::unique_ptr<HumanInventory> inventory;  // once the game's data are there
    std::unique_ptr<Appearance> appearance;
};
