/*
 * Lays each shadow on the ground below its point of the figure and sets its alpha from two
 * factors, its own and that of a timed fade. `Init` must come before the first `Update`, because
 * it finds the picture and remembers the alpha it was drawn with. `Update` then casts a ray down,
 * places the shadow and applies both factors.
 */
#include "characters/movement/character_shadow.h"

#include <algorithm>
#include <cmath>

#include "core/math/utils_math.h"
#include "engine/drawing/sprite_shape.h"
#include "engine/physics/physics.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "rules/game_layer.h"

using namespace engine;

namespace {

constexpr float kMaxRayDistance = 3;

}  // namespace

void CharacterShadow::Init() {
    for (Shadow& shadow : shadows) shadow.Init();
}

void CharacterShadow::Update() {
    for (Shadow& shadow : shadows) shadow.Update();
}

void CharacterShadow::StartFadeIn(float from, float to, float duration, float delay) {
    for (Shadow& shadow : shadows) shadow.StartFade(from, to, duration, delay);
}

void CharacterShadow::Describe(Fields& fields) {
    fields.Each("Shadow", shadows);
}

void CharacterShadow::Shadow::Init() {
    if (shadow) renderer = shadow->FindBelow<SpriteShape>(Inactive::Included);
    if (renderer) own_alpha = renderer->color.a;
}

void CharacterShadow::Shadow::Update() {
    if (!shadow || !connectToTransform) return;
    fade_elapsed += Clock::Delta();

    const Vec3 point = connectToTransform->Position();
    if (const auto ground = Physics::Ray(point, -kUp, kMaxRayDistance, {GameLayer::Ground})) {
        lie_on({point.x, ground->point.y, point.z}, ground->normal);
    } else {
        // With no ground in reach it keeps its last height and only follows sideways. One that
        // stretches is shrunk to nothing, until `lie_on` sets its scale again.
        shadow->SetPosition({point.x, shadow->Position().y, point.z});
        if (needYRotate) shadow->SetLocalScale(Vec3(0));
    }
    if (renderer) renderer->color.a = own_alpha * fade_alpha();
}

void CharacterShadow::Shadow::StartFade(float from, float to, float duration, float delay) {
    if (!useTimedFadeIn) return;
    fade_from = from;
    fade_to = to;
    fade_duration = duration;
    fade_delay = delay;
    fade_elapsed = 0;
    // Set at once, so that the old alpha doesn't show until the next `Update`.
    if (renderer) renderer->color.a = own_alpha * from;
}

void CharacterShadow::Shadow::Describe(Fields& fields) {
    fields("shadow", shadow);
    fields("connectToTransform", connectToTransform);
    fields("useTimedFadeIn", useTimedFadeIn);
    fields("needYRotate", needYRotate);
    fields("connectForward", connectForward);
    fields("correctFromHeight", correctFromHeight);
    fields("heightRange", heightRange);
    fields("alphaRange", alphaRange);
    fields("scaleCorrectionRange", scaleCorrectionRange);
}

void CharacterShadow::Shadow::lie_on(Vec3 ground, Vec3 normal) {
    float size = 1;
    if (correctFromHeight) {
        const float height = connectToTransform->Position().y - ground.y;
        const float share = UtilsMath::ShareOf(height, heightRange.Min, heightRange.Max);
        size = std::lerp(scaleCorrectionRange[0], scaleCorrectionRange[1], share);
        // This replaces the alpha of the picture. With an `alphaRange` of 1 to 0.2, a share of 0.5
        // gives 0.6.
        own_alpha = std::lerp(alphaRange[0], alphaRange[1], share);
    }
    const Vec3 axis = needYRotate ? connectToTransform->Rotation() * connectForward : kForward;
    // Taking away the part along the normal lays the axis flat on the ground. What remains of a
    // unit axis gets shorter as it tilts: at 60 degrees to the ground its length is 0.5, and the
    // shadow is half as large.
    const Vec3 along = axis - normal * glm::dot(axis, normal);
    if (needYRotate) shadow->SetLocalScale(Vec3(glm::length(along) * size));
    shadow->SetPose(ground, LookRotation(along, normal));
}

// With a delay of 1 and a duration of 2, the fade is halfway after 2 seconds. Before any fade the
// zero duration leads straight to `fade_to`, which is 1 and changes nothing.
float CharacterShadow::Shadow::fade_alpha() const {
    const float seconds = fade_elapsed - fade_delay;
    if (seconds >= fade_duration) return fade_to;
    return std::lerp(fade_from, fade_to, UtilsMath::ShareOf(seconds, 0, fade_duration));
}
