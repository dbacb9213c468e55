/*
 * Ties the three numbers of a shake to their field names and tests them.
 */
#include "rules/camera_shake_option.h"

#include <cmath>
#include <limits>

#include "engine/templates/fields.h"

// A negative Distance passes, a negative time doesn't; the default zeros fail.
bool CameraShakeOption::IsValid() const {
    constexpr float eps = std::numeric_limits<float>::epsilon();
    return ShakeTime > eps && ReturnTime > eps && std::abs(Distance) > eps;
}

void CameraShakeOption::Describe(engine::Fields& fields) {
    fields("shakeTime", ShakeTime);
    fields("returnTime", ReturnTime);
    fields("distance", Distance);
}
