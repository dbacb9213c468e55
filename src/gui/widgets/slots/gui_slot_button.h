#pragma once

#include "engine/interface/control.h"
#include "gui/widgets/gui_attention_mark.h"

/// A slot that can be clicked and can wear an attention mark. A `Button` stands on the same object.
class GUISlotButton : public engine::Component {
public:
    virtual void SetDisabled(bool disabled);

    void AddMark(GUIAttentionMark& new_mark);
    /// The mark that it wore, switched off; null without one.
    GUIAttentionMark* RemoveMark();
    bool IsMarked() const { return mark != nullptr; }

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    virtual void on_click() = 0;

private:
    engine::Ref<engine::SceneObject> attentionMarkPosition;
    engine::Ref<GUIAttentionMark> mark;
};
