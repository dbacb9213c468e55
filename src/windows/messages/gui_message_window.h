#pragma once

#include <concepts>
#include <string_view>

#include "engine/interface/text.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"

/// Tells the player something, with or without a title. It has an OK button or a close button.
class GUIMessageWindow : public GUIWindow {
public:
    void Init() override;

    using GUIWindow::Show;
    /// A text in quotes must not count as the flag.
    void Show(std::string_view text_key, std::same_as<bool> auto show_ok_button) {
        Show(text_key, nullptr, show_ok_button);
    }
    /// With both buttons.
    void Show(std::string_view text_key, std::string_view button_text_key);
    void Show(std::string_view text_key, GUIWindow* parent_window, bool show_ok_button);
    void Show(std::string_view title_key, std::string_view text_key, bool show_ok_button);
    void ShowText(std::string_view content, GUIWindow* parent_window, bool show_ok_button);

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<engine::SceneObject> okButtonLayoutObject;
    engine::Ref<GUIInteractableButton> okButton;
    engine::Ref<engine::Text> title, text;
};

/// A longer text. Without its OK button only a click beside it closes it.
class GUIBigMessageWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show(std::string_view text_key, bool show_ok_button);

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::SceneObject> okButtonLayoutObject;
    engine::Ref<GUIInteractableButton> okButton;
    engine::Ref<engine::Text> text;
};
