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
    // Both hold until the next text.
    /// Enter says yes.
    void PreferYes();
    /// For a question where it is the no that costs something: Escape says nothing.
    void AwaitAnswer() { awaits_answer = true; }
    void OnEscape() override;

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Toggle> notShowingToogle;  // "don't ask again"
    engine::Ref<GUITripleStateButton> yesButton, noButton;
    bool awaits_answer = false;
};
