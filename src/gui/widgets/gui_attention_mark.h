#pragma once

#include "gui/hud/attention_mark_base.h"

/// A mark on a control. All marks of a screen blink together, in the beat of its front.
class GUIAttentionMark : public AttentionMarkBase {
public:
    /// Makes it known by its key, and hides it.
    void Init();
    void SetActive(bool active) override;
    void SetAnimationValue(bool on);
};
