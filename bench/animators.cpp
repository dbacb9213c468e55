#include <benchmark/benchmark.h>

#include <string>

#include "engine/animation/animator.h"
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
            clips += "<Key at=\"0." + std::to_string(key * 2) + "\" ";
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
    return engine::LoadController(
        "Bench", [&](std::string_view address) { return address == "Bench" ? controller : clips; });
}

/// A whole frame; half of the fighters are in the middle of a transition.
void AnimatorsInAFrame(benchmark::State& state) {
    engine::Scene::Reset();
    const auto controller = MakeController();
    std::vector<engine::Animator*> animators;
    for (int i = 0; i < state.range(0); ++i) {
        engine::SceneObject& fighter = engine::Scene::Create("Fighter");
        engine::SceneObject* above = nullptr;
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
            animators[i]->Set(kMove, ((frame / 24 + static_cast<int>(i)) & 1) != 0);
            animators[i]->Set(kSpeed, 1.1f);
        }
        engine::Frame::Step(1 / 60.0f);
    }
    engine::Scene::Reset();
}
BENCHMARK(AnimatorsInAFrame)->Arg(0)->Arg(100)->Unit(benchmark::kMicrosecond);

}  // namespace
