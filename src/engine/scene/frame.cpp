#include "engine/scene/frame.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/assets/assets.h"
#include "engine/drawing/debug_lines.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/window.h"
#include "engine/ground/ground.h"
#include "engine/input/input.h"
#include "engine/interface/interface.h"
#include "engine/interface/labels.h"
#include "engine/physics/physics.h"
#include "engine/physics/shown_motion.h"
#include "engine/scene/clock.h"
#include "engine/scene/main_thread.h"
#include "engine/scene/scene.h"
#include "engine/scene/steps.h"
#include "engine/sound/sound.h"
#include "engine/templates/scenes.h"

namespace engine::Frame {
namespace {

float physics_time_due = 0;

/// A long frame (a loading pause, a moved window) is not made up for by a burst of steps.
constexpr float kMostPhysicsTime = 0.2f;

void run_physics() {
    const float frame_time = Clock::Delta();
    physics_time_due = std::min(physics_time_due + frame_time, kMostPhysicsTime);
    Clock::SetDelta(Physics::kStep);
    while (physics_time_due >= Physics::kStep) {
        physics_time_due -= Physics::kStep;
        Physics::BeginStep();
        Stepper::Run(PhysicsUpdateBit);
        Physics::Step();
    }
    Clock::SetDelta(frame_time);
    ShownMotion::SetShare(Window::IsWatched() ? physics_time_due / Physics::kStep : 1);
}

}  // namespace

void Reset() {
    Scene::Reset();
    for (const auto reset : {Scenes::Reset, Assets::Reset, MainThread::Reset, Physics::Reset, Ground::Clear,
                             Input::Reset, Interface::Reset, DebugLines::Reset, Sound::Reset, Clock::Reset})
        reset();
    physics_time_due = 0;
}

void Step(float real_seconds) {
    Input::BeginFrame();
    Clock::Advance(real_seconds);
    Assets::ShowResults();
    MainThread::RunPosted();
    run_physics();
    Interface::FollowInput();
    Stepper::StartNew();
    Stepper::Run(UpdateBit);
    Animators::Step();
    Stepper::Run(LateUpdateBit);
    Stepper::Sweep();
    Scenes::Change();
    Sound::Step();
    Interface::Arrange();
    ShownMotion::Begin();
    Drawing::DrawCameras();
    ShownMotion::End();
    DebugLines::Age();
    if (Window::IsWatched()) Drawing::DrawInterface(Interface::Paint());
    Stepper::Run(DrawOverlayBit);
    Labels::Draw();
    Drawing::Show();
}

}  // namespace engine::Frame
