#pragma once

#include "core/assets/assets_manager.h"

/// Gives its object back to the pool after a time.
class VFXDestroyer : public AssetsBase {
public:
    void Describe(engine::Fields& fields) override;
    void Enabled() override { timer = 0; }
    void Update() override;

private:
    float lifeTime = 30;  // seconds
    float timer = 0;
};
