/*
 * Measures one simulated frame for a crowd of fighters whose clips and controller are written as
 * text in memory. MakeController builds that text and LoadController reads it through a lambda.
 * FightersInAFrame sets up the scene once, with a body, a capsule, a Lookout and a joint tree for
 * each fighter, and then changes animator values and velocities before each Frame::Step. The scene
 * is global, so it is reset before building and again at the end.
 */
#include <benchmark/benchmark.h>

#include <string>

#include "engine/animation/animator.h"
#include "engine/physics/physics.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"

namespace {

constexpr int kJoints = 25, kChain = 5;  // five limbs of five joints

/// Five layers that all move every joint, the most that a fighter can ask for.
std::shared_ptr<const engine::AnimatorController> MakeController() {
    std::string clips = "<Clips>", controller =
                                       "<Animator><Clips from=\"Clips\"/><Truth name=\"Move\"/>"
                                       "<Number name=\"Speed\" start=\"1\"/>";
    for (const char* name : {"Idle", "Walk"}) {
        clips += std::string("<Clip name=\"") + name + "\" length=\"1\" loops=\"true\">";
        for (int key = 0; key < 4; ++key) {
            // Keys fall at 0.0, 0.2, 0.4 and 0.6. The number is pasted behind "0.", so a sixth key
            // would read 0.10 and land before the second.
            clips += "<Key at=\"0." + std::to_string(key * 2) + "\" ";
            // Values stay below 40 and differ between keys, so every joint moves: joint 24 has 72
            // % 40 = 32 in key 0 and 93 % 40 = 13 in key 3.
            for (int joint = 0; joint < kJoints; ++joint)
                clips +=
                    "j" + std::to_string(joint) + "=\"" + std::to_string((key * 7 + joint * 3) % 40) + "\" ";
            clips += "/>";
        }
        clips += "<Event at=\"0.5\" name=\"OnStepAnimation\"/></Clip>";
    }
    for (int layer = 0; layer < 5; ++layer)
        controller +=
            "<Layer weight=\"0.5\"><State name=\"Idle\" clip=\"Idle\" speedBy=\"Speed\">"
            "<To state=\"Walk\" if=\"Move\" blend=\"0.2\"/></State>"
            "<State name=\"Walk\" clip=\"Walk\"><To state=\"Idle\" if=\"!Move\" "
            "blend=\"0.2\"/></State></Layer>";
    clips += "</Clips>";
    controller += "</Animator>";
    // Any address but "Bench" gets the clips, which is how the controller's from="Clips" is
    // answered. The lambda refers to local strings, so it must not be called after the return.
    return engine::LoadController(
        "Bench", [&](std::string_view address) { return address == "Bench" ? controller : clips; });
}

/// Looks for walls ahead and to both sides, as fighters do.
class Lookout : public engine::Component {
public:
    void Update() override {
        const engine::Vec3 eye = Object().Position() + engine::Vec3(0, 1.6f, 0);
        // The outer rays lean about 27 degrees from the z axis. The directions are fixed in the
        // world and don't turn with the object.
        for (const float side : {-0.5f, 0.0f, 0.5f})
            benchmark::DoNotOptimize(engine::Physics::Ray(eye, {side, 0, 1}, 5));
    }
};

/// Walkers with a body, five layers of movement and three rays, half of them in the middle of a transition.
void FightersInAFrame(benchmark::State& state) {
    engine::Scene::Reset();
    const auto controller = MakeController();
    // Centred half a metre down and one metre thick, so its top lies at height 0, where the
    // fighters stand.
    engine::Scene::Create("Floor").Add<engine::BoxCollider>().SetBox({0, -0.5f, 0}, {100, 1, 100});
    std::vector<engine::Animator*> animators;
    for (int i = 0; i < state.range(0); ++i) {
        engine::SceneObject& fighter = engine::Scene::Create("Fighter");
        // Rows of ten, two metres apart: fighter 23 stands at x 6, z 4.
        fighter.SetPosition({i % 10 * 2, 0, i / 10 * 2});
        engine::Body& body = fighter.Add<engine::Body>();
        body.SetLockRotation(true);
        body.SetDrag(10);
        fighter.Add<engine::CapsuleCollider>().SetCapsule({0, 0.9f, 0}, 0.3f, 1.8f);
        fighter.Add<Lookout>();
        engine::SceneObject* above = nullptr;
        // Every fifth joint starts a limb at the fighter and the others hang under the one before,
        // so j7 is below j6 and j6 below j5. The names must match the clips' attributes.
        for (int joint = 0; joint < kJoints; ++joint)
            above =
                &engine::Scene::Create("j" + std::to_string(joint), joint % kChain == 0 ? &fighter : above);
        animators.push_back(&fighter.Add<engine::Animator>());
        animators.back()->SetController(controller);
    }
    static const engine::AnimatorKey kMove = "Move", kSpeed = "Speed";
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (std::size_t i = 0; i < animators.size(); ++i) {
            // Neighbours hold opposite values and all flip every 24 frames, which is 0.4 s against
            // a blend of 0.2.
            animators[i]->Set(kMove, ((frame / 24 + static_cast<int>(i)) & 1) != 0);
            animators[i]->Set(kSpeed, 1.1f);
            // Turns round every 60 frames, so nobody walks off the floor, and is set anew each
            // frame because drag would slow the body.
            animators[i]->Object().Find<engine::Body>()->SetVelocity({0, 0, frame / 60 % 2 ? 1.0f : -1.0f});
        }
        engine::Frame::Step(1 / 60.0f);
    }
    engine::Scene::Reset();
}
// Without fighters only the floor is left, which gives the base cost of a frame.
BENCHMARK(FightersInAFrame)->Arg(0)->Arg(100)->Unit(benchmark::kMicrosecond);

}  // namespace
