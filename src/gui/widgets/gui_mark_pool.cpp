/*
 * Lends attention marks to slots and takes them back for reuse, making a new one only when none is
 * free.
 */
#include "gui/widgets/gui_mark_pool.h"

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"

void GUIMarkPool::Describe(engine::Fields& fields) {
    fields("attentionMarkPrefab", attentionMarkPrefab);
}

GUIAttentionMark* GUIMarkPool::take(engine::SceneObject& owner) {
    if (!free_marks.empty()) {
        GUIAttentionMark* const mark = free_marks.back();
        free_marks.pop_back();
        return mark;
    }
    if (!attentionMarkPrefab) return nullptr;
    auto* const made = engine::Instantiate(*attentionMarkPrefab, &owner).Find<GUIAttentionMark>();
    // Registered once, when made; a mark taken from `free_marks` is already known.
    if (made) GameGUIBase::AddAttentionMark(*made);
    return made;
}

void GUIMarkPool::put_back(GUIAttentionMark* mark, engine::SceneObject& owner) {
    if (!mark) return;
    // Moved out of the slot first, so that it doesn't go with the slot.
    mark->Object().AttachTo(owner);
    free_marks.emplace_back(mark);
}
