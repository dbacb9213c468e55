#pragma once

#include <string_view>

#include "engine/interface/text.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_triple_state_button.h"

/// Asks for yes or no, and closes with the answer.
class GUISystemMessage : public GUIWindow {
public:
    void Init() override;
    /// Before it is shown.
    void SetText(std::string_view question);
    /// For a question where it is the no that costs something: Enter says yes, and Escape nothing. Holds
    /// until the next text.
    void PreferYes();
    void OnEscape() override;

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Toggle> notShowingToogle;  // "don't ask again"
    engine::Ref<GUITripleStateButton> yesButton, noButton;
    bool prefers_yes = false;
};
