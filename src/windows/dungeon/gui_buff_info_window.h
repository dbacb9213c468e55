#pragma once

#include "gui/front/gui_window.h"
#include "gui/widgets/gui_effects.h"
#include "gui/widgets/gui_triple_state_button.h"

class GUIBuff;

/// The effects behind one icon of the hud.
class GUIBuffInfoWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show(const GUIBuff& buff);
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<GUITripleStateButton> closeButton;
    GUIEffects effects;
};
