#pragma once

#include <vector>

#include "engine/templates/template.h"
#include "gui/widgets/gui_attention_mark.h"

/// The attention marks of a list of slots. They are made when they are first needed and go from slot to slot.
/// A slot has `IsMarked`, `AddMark` and `RemoveMark`.
class GUIMarkPool {
public:
    /// Free marks lie below `owner`, so that they outlive a slot that the list loses.
    template <class Slot>
    void SetMarked(Slot& slot, bool marked, engine::SceneObject& owner) {
        if (marked == slot.IsMarked()) return;
        if (!marked) return put_back(slot.RemoveMark(), owner);
        if (GUIAttentionMark* const mark = take(owner)) slot.AddMark(*mark);
    }

    /// As a value of the owner's layout.
    void Describe(engine::Fields& fields);

private:
    GUIAttentionMark* take(engine::SceneObject& owner);
    void put_back(GUIAttentionMark* mark, engine::SceneObject& owner);

    engine::Asset<engine::Template> attentionMarkPrefab;
    std::vector<engine::Ref<GUIAttentionMark>> free_marks;
};
