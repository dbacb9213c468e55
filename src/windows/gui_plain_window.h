#pragma once

#include <string_view>

#include "engine/interface/text.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"

/// Placeholder for a window that has no layout of its own yet: a frame, a title, a text and a button that
/// closes it.
class GUIPlainWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show() override;
    void Describe(engine::Fields& fields) override;

protected:
    /// With a text of its own.
    void show_text(std::string_view content);

    engine::Ref<engine::Text> title;

private:
    engine::Ref<engine::Text> text;
    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<GUIInteractableButton> okButton;
};
