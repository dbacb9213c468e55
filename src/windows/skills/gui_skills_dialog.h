#pragma once

#include "engine/templates/fields.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_triple_state_button.h"

/// The small windows about skills and training have a cross in their corner.
class GUISkillsDialog : public GUIWindow {
public:
    void Init() override {
        GUIWindow::Init();
        on_click(closeButton, [this] { HideIfOpen(); });
    }

    void Describe(engine::Fields& fields) override {
        GUIWindow::Describe(fields);
        fields("closeButton", closeButton);
    }

private:
    engine::Ref<GUITripleStateButton> closeButton;
};
