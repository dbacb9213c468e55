#pragma once

#include "engine/drawing/active_list.h"
#include "engine/scene/scene_object.h"

namespace engine {

/// A lamp, torch or glow: shines in all directions and fades smoothly to nothing at its range.
/// The sixteen that matter most to the view are drawn.
class PointLight : public Component, public ActiveList<PointLight> {
public:
    Color color{1, 0.72f, 0.42f, 1};
    float intensity = 1;  // times the colour, one metre away
    float range = 8;      // metres
    bool castsShadows = true;

    void Describe(Fields& fields) override;
    void Enabled() override { enlist(); }
    void Disabled() override { leave_list(); }
};

/// The sun or moon, shining along its object's forward. One acts at a time: the last one switched on.
class SunLight : public Component, public ActiveList<SunLight> {
public:
    Color color{1, 0.93f, 0.8f, 1};
    float intensity = 3;
    float shadowStrength = 1;  // 0: none

    void Describe(Fields& fields) override;
    void Enabled() override { enlist(); }
    void Disabled() override { leave_list(); }
};

/// The air of a scene: soft light from everywhere, fog, and how the finished picture is developed.
/// One acts at a time: the last one switched on. Scenes without one have the start values.
class Atmosphere : public Component, public ActiveList<Atmosphere> {
public:
    Color ambient{0.2f, 0.22f, 0.28f, 1};        // from above
    Color groundAmbient{0.12f, 0.1f, 0.09f, 1};  // thrown back by the floor
    float ambientIntensity = 1;
    Color skyTint{1, 1, 1, 1};  // times a camera's background

    bool fog = false;
    Color fogColor{0.05f, 0.06f, 0.08f, 1};
    float fogStart = 5;        // metres before it begins
    float fogDensity = 0.03f;  // share of the light lost in the next metre

    float snow = 0;  // from 0 to 1: how much lies on what looks up, where a material has `catchesSnow`

    float exposure = 1;
    float bloom = 0.06f;  // share of the picture that glows over
    Color tint{1, 1, 1, 1};
    float saturation = 1;
    float vignette = 0.25f;  // darkening of the corners
    float cornerShade = 1;   // darkening where surfaces meet

    static const Atmosphere& Current();

    void Describe(Fields& fields) override;
    void Enabled() override { enlist(); }
    void Disabled() override { leave_list(); }
};

}  // namespace engine
