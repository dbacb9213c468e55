#include "engine/drawing/lights.h"

#include "engine/templates/fields.h"

namespace engine {

void PointLight::Describe(Fields& fields) {
    fields("color", color);
    fields("intensity", intensity);
    fields("range", range);
    fields("castsShadows", castsShadows);
}

void SunLight::Describe(Fields& fields) {
    fields("color", color);
    fields("intensity", intensity);
    fields("shadowStrength", shadowStrength);
}

void Atmosphere::Describe(Fields& fields) {
    fields("ambient", ambient);
    fields("groundAmbient", groundAmbient);
    fields("ambientIntensity", ambientIntensity);
    fields("skyTint", skyTint);
    fields("fog", fog);
    fields("fogColor", fogColor);
    fields("fogStart", fogStart);
    fields("fogDensity", fogDensity);
    fields("snow", snow);
    fields("exposure", exposure);
    fields("bloom", bloom);
    fields("tint", tint);
    fields("saturation", saturation);
    fields("vignette", vignette);
    fields("cornerShade", cornerShade);
}

const Atmosphere& Atmosphere::Current() {
    static const Atmosphere plain;
    return Active().empty() ? plain : *Active().back();
}

}  // namespace engine
