/*
 * Measures whole frames of walking fighters in a walled hall with a hundred crates. The hall comes
 * first, then the ground is built from it, and only then come the additional boxes and the
 * fighters, whose goals are looked up on that ground. In each frame a Walker probes what lies
 * ahead, asks for a path, turns if blocked and tells its animator, while its physics step keeps
 * the body moving.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "engine/animation/animator.h"
#include "engine/ground/ground.h"
#include "engine/physics/physics.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"

using namespace engine;

namespace {

void AddBox(Vec3 center, Vec3 size) {
    auto& object = Scene::Create("Box");
    object.SetPosition(center);
    object.Add<BoxCollider>().SetBox(Vec3(0), size);
}

/// Walks straight on, strikes what it meets and turns away from it. A ray, a sweep and a path in each frame.
class Walker : public Component {
public:
    // Only the horizontal part is replaced. Keeping the body's own vertical speed lets gravity go
    // on working.
    void PhysicsUpdate() override { body->SetVelocity(direction * 2.5f + Vec3(0, body->Velocity().y, 0)); }
    void Update() override {
        const Vec3 eye = Object().Position() + Vec3(0, 0.5f, 0);
        const bool sees = Physics::Ray(eye, direction, 1.2f).has_value();
        // The sweep stands first because || would skip it after a hit by the ray, and both must be
        // paid for in every frame.
        const bool blocked = Physics::SweepSphere(eye, 0.3f, direction, 0.9f) || sees;
        // The path is thrown away, since only its cost matters. Walking follows the direction
        // alone.
        benchmark::DoNotOptimize(Ground::FindPath(Object().Position(), goal, 1));
        // Turns by 70 degrees per blocked frame until the way is free. As 360 is no multiple of
        // 70, a second round tries new directions.
        if (blocked) direction = FromEuler({0, 70, 0}) * direction;
        animator->Set("IsAttacking", blocked);
        animator->Set("IsFastAttack", blocked);
    }
    Ref<Body> body;
    Ref<Animator> animator;
    Vec3 direction = kForward, goal{0};
};

/// A whole frame of fighters who walk about in a furnished hall, look around and move their limbs in five
/// layers.
void FightersInAHall(benchmark::State& state) {
    Frame::Reset();
    const auto controller = Assets::LoadNow<AnimatorController>("Animators/Human");
    const auto rig = Assets::LoadNow<Template>("Characters/HumanRig");

    constexpr float kHalf = 30;
    AddBox({0, -0.5f, 0}, {2 * kHalf, 1, 2 * kHalf});
    for (const float side : {-kHalf, kHalf}) {
        AddBox({side, 2, 0}, {1, 4, 2 * kHalf});
        AddBox({0, 2, side}, {2 * kHalf, 4, 1});
    }
    // A fixed seed gives the same hall and the same fighters in every run, as long as the order of
    // the draws is kept.
    std::minstd_rand random(1);
    // Places reach from -28 to 28, two metres short of the walls' centre lines.
    std::uniform_real_distribution<float> place(-kHalf + 2, kHalf - 2), angle(0, 360);
    for (int i = 0; i < 100; ++i) AddBox({place(random), 0.5f, place(random)}, Vec3(1));
    Ground::Build(kAllLayers);
    // These stand at x 172 to 228, outside the hall, and come after the ground is built. They show
    // what a large number of untouched colliders costs.
    for (int i = 0; i < state.range(1); ++i) AddBox({place(random) + 200, 0.5f, place(random)}, Vec3(1));

    for (int i = 0; i < state.range(0); ++i) {
        auto& fighter = Scene::Create("Fighter");
        fighter.SetPosition({place(random), 0.1f, place(random)});
        fighter.Add<CapsuleCollider>().SetCapsule({0, 0.9f, 0}, 0.3f, 1.8f);
        auto& probe = Scene::Create("WallCollider", &fighter).Add<CapsuleCollider>();
        probe.SetCapsule({0, 0.9f, 0}, 0.3f, 1.8f);
        probe.SetQueryOnly(true);
        auto& body = fighter.Add<Body>();
        body.SetMass(70);
        body.SetFriction(0);
        body.SetLockRotation(true);
        auto& walker = fighter.Add<Walker>();
        walker.body = body;
        walker.direction = FromEuler({0, angle(random), 0}) * kForward;
        // Where no ground is found near the random place, the middle of the hall is the goal.
        walker.goal = Ground::Nearest({place(random), 0, place(random)}, 3, 1).value_or(Vec3(0));
        Instantiate(*rig, &fighter);
        walker.animator = fighter.Add<Animator>();
        walker.animator->SetController(controller);
        for (const int layer : {2, 6, 7})
            walker.animator->SetLayerWeight(layer, 0.5f);  // the others always act
        walker.animator->Set("Move", true);
        // 2.5 is the walking speed from Walker::PhysicsUpdate, so the two must change together.
        // The animator gets 3.125.
        walker.animator->Set("Speed", 2.5f / 0.8f);
        walker.animator->Set("BattleState", true);
    }
    for (auto _ : state) Frame::Step(1 / 60.0f);
    Scene::Reset();
}
// Runs without fighters give the base cost, with and without the 10000 boxes, to be subtracted
// from the others.
BENCHMARK(FightersInAHall)
    ->ArgNames({"fighters", "standing"})
    ->Args({0, 0})
    ->Args({0, 10000})
    ->Args({10, 0})
    ->Args({50, 0})
    ->Args({100, 0})
    ->Args({100, 10000})
    ->Unit(benchmark::kMicrosecond);

}  // namespace
