#pragma once

#include "core/engine_types.h"
#include "engine/interface/rectangle.h"
#include "engine/scene/component.h"
#include "platform/device.h"

/// Fits a part of the interface to the screen: when it comes to life, and again after each change of the
/// window's size.
class UIScaler : public engine::Component {
public:
    virtual void Set() = 0;

    void Created() override;
    void LateUpdate() override;

private:
    Vec2 screen{0};  // for which it was set last
};

/// Gives a canvas the same size in centimetres on every screen, within limits.
class DpiUIScaler : public UIScaler {
public:
    /// Dots per inch; 0 when the device does not tell.
    static inline float screen_density = platform::Device::kDensity;

    void Set() override;

    float MinScaleFactor() const { return minScaleFactor; }
    float MaxScaleFactor() const { return maxScaleFactor; }
    static float ReferenceDpi() { return 96; }

    void Describe(engine::Fields& fields) override;

private:
    float minScaleFactor = 0.5f, maxScaleFactor = 1.7f;
};

/// Lets a canvas follow the height of a wide screen and the width of others, so that nothing is cut off.
class UIAspectRatioChecker : public UIScaler {
public:
    void Set() override;
};

/// Makes a panel half as wide as its window.
class UIHalfWidthSetter : public UIScaler {
public:
    /// Windows call it when they show themselves.
    void Set() override;

    void Describe(engine::Fields& fields) override;
    void Created() override {}
    void Started() override { Set(); }

private:
    engine::Ref<engine::Rectangle> windowRect;
    float minWidth = 620;
};
