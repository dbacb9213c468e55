#pragma once

#include <cstdint>
#include <string>

/// Whom one attack of a fighter reaches: a sector around the direction of the blow.
struct HitDetectionParameters {
    std::string AttackType;
    float Radius = 0;              // metres; a weapon adds its range
    float Angle1 = 0, Angle2 = 0;  // the edges in degrees, the larger one first
    std::int32_t NumTargets = 0;   // at most

    void Describe(auto& fields) {
        fields("AttackType", AttackType);
        fields("Radius", Radius);
        fields("Angle1", Angle1);
        fields("Angle2", Angle2);
        fields("NumTargets", NumTargets);
    }
};
