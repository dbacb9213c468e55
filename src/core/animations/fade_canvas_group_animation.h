#pragma once

#include "core/animations/value_animations.h"
#include "engine/interface/canvas.h"

/// Fades a part of the interface in or out.
class FadeCanvasGroupAnimation : public EasingFloatAnimationBase {
public:
    void SetCanvasGroup(engine::CanvasGroup* group) { canvasGroup = group; }
    /// Null when the layout names none.
    engine::CanvasGroup* Group() const { return canvasGroup; }

    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override;

private:
    engine::Ref<engine::CanvasGroup> canvasGroup;
};
