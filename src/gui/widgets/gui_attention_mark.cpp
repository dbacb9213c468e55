/*
 * Shows and hides a mark, and lets its inner object blink while the mark is active.
 */
#include "gui/widgets/gui_attention_mark.h"

#include "core/files/game_log.h"

void GUIAttentionMark::Init() {
    // A mark without a key, or one that can't be enlisted, is only logged: it returns before the
    // line that hides it.
    if (key.empty())
        return GameLog::Warning("AttensionMark::Init: AttensionMark should have key! Parent: " +
                                parent_name());
    if (!enlist())
        return GameLog::Warning("AttensionMark::Init: dublicate AttensionMark " + key +
                                ". Parent: " + parent_name());
    Object().SetActive(false);
}

void GUIAttentionMark::SetActive(bool active) {
    AttentionMarkBase::SetActive(active);
    Object().SetActive(active);
}

void GUIAttentionMark::SetAnimationValue(bool on) {
    // An inactive mark ignores the beat, so its inner object keeps its last value.
    if (isActive && animationObject) animationObject->SetActive(on);
}
