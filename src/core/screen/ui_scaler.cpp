#include "core/screen/ui_scaler.h"

#include <algorithm>

#include "engine/interface/canvas.h"
#include "engine/interface/interface.h"
#include "engine/templates/fields.h"

using engine::Canvas;
using engine::Rectangle;

void UIScaler::Created() {
    screen = engine::Interface::ScreenSize();
    Set();
}

void UIScaler::LateUpdate() {
    if (screen != engine::Interface::ScreenSize()) UIScaler::Created();
}

void DpiUIScaler::Describe(engine::Fields& fields) {
    fields("minScaleFactor", minScaleFactor);
    fields("maxScaleFactor", maxScaleFactor);
}

void DpiUIScaler::Set() {
    auto* canvas = Object().Find<Canvas>();
    if (!canvas || screen_density <= 0) return;
    constexpr float reference_height = 720;
    const Vec2 pixels = engine::Interface::ScreenSize();
    const float inches = std::min(pixels.x, pixels.y) / screen_density;
    canvas->SetConstantScale(
        std::clamp(reference_height / ReferenceDpi() / inches, minScaleFactor, maxScaleFactor));
}

void UIAspectRatioChecker::Set() {
    auto* canvas = Object().Find<Canvas>();
    if (!canvas) return;
    const Vec2 pixels = engine::Interface::ScreenSize();
    canvas->SetMatch(pixels.y / pixels.x > 0.58f ? 0 : 1);
}

void UIHalfWidthSetter::Describe(engine::Fields& fields) {
    fields("windowRect", windowRect);
    fields("minWidth", minWidth);
}

void UIHalfWidthSetter::Set() {
    Rectangle* own = Rectangle::Of(Object());
    if (!own || !windowRect) return;
    // The canvas itself follows a new window size only when the frame is drawn.
    if (auto* canvas = windowRect->Object().FindAbove<Canvas>()) canvas->Fit();
    own->SetWidth(std::max(minWidth, windowRect->Size().x / 2));
}
