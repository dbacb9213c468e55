#include <gtest/gtest.h>

#include "engine/animation/animator.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"

namespace engine {
namespace {

class SoundListener : public Component, public AnimationListener {
public:
    void OnAnimationEvent(AnimationEvent& event) override {
        event("OnStartInteractionSound", [&] { heard += "opens "; });
        event("OnEndInteractionSound", [&] { heard += "shuts "; });
        event("OnOpenSound", [&] { heard += "opens "; });
        event("OnCloseSound", [&] { heard += "shuts "; });
    }
    std::string heard;
};

TEST(OpeningThings, TurnTheirHingeAndAreHeardOnceEachWay) {
    struct Case {
        const char *controller, *part;
        Vec3 edge;
        float afterwards = 0;  // degrees
    };                         // edge: a point far from the hinge
    const Case cases[] = {{"Animators/Chest", "Lid", {0, 0, 1}, 62},
                          {"Animators/MagicChest", "Lid", {0, 0, 1}}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.controller);
        SceneObject& thing = Scene::Create("Thing");
        const SceneObject& part = Scene::Create(c.part, &thing);
        auto& listener = thing.Add<SoundListener>();
        auto& animator = thing.Add<Animator>();
        animator.SetController(Assets::LoadNow<AnimatorController>(c.controller));
        for (const bool open : {true, false}) {
            animator.Set("IsOpened", open);
            for (int i = 0; i < 90; ++i) Frame::Step(1 / 60.0f);
            const float turned = glm::degrees(std::acos(glm::dot(part.ToWorld(c.edge), c.edge)));
            EXPECT_NEAR(turned, open ? 104 : c.afterwards, 10);
        }
        EXPECT_EQ(listener.heard, "opens shuts ");
    }
    Scene::Reset();
}

}  // namespace
}  // namespace engine
