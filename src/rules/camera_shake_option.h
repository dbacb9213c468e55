#pragma once

namespace engine {
class Fields;
}

/// How the picture trembles under a heavy blow.
struct CameraShakeOption {
    float ShakeTime = 0, ReturnTime = 0;  // seconds; it dies down over both
    float Distance = 0;                   // metres

    bool IsValid() const;
    void Describe(engine::Fields& fields);
};
