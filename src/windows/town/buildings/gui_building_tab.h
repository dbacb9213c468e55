#pragma once

#include <string>
#include <string_view>

#include "engine/interface/text.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"

/// One page of a building's window. Its object is switched off while it is hidden, so its owner may call it
/// before `Created` has run. Its text and its back button may be those of the window, which its tabs share.
class GUIBuildingTab : public engine::Component {
public:
    /// Also when it is shown already; most kinds of tab test that first.
    virtual void Show();
    virtual void Hide();
    virtual void SetDisabled(bool disabled);

    bool IsShown() const { return is_shown; }
    /// Whether there is anything in it these days. If not, no button leads to it.
    virtual bool IsOfUse() const { return true; }
    /// Each time it hides.
    GameEvent::Event<>& EventClose() { return event_close; }

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    /// Only while it is shown.
    virtual void onBackButtonClick() { Hide(); }
    void setTitle(std::string_view key);
    void setBackButtonActive(bool active);

    /// For a button of any kind; one that the layout lacks is passed over.
    template <class Button, class Handler>
    void on_click(const engine::Ref<Button>& button, Handler handler) {
        if (!button) return;
        if constexpr (std::derived_from<Button, engine::Button>)
            button->Clicked().Connect(connections, std::move(handler));
        else
            button->EventClick().Connect(connections, std::move(handler));
    }

    engine::Ref<engine::Text> text;
    std::string textKey;
    engine::Ref<GUITripleStateButton> backButton;  // may be absent
    engine::Ref<GUIInteractableButton> okButton;   // may be absent

private:
    void on_ok_button_click();

    bool is_shown = false;
    GameEvent::EventInvoker<> event_close;
    GameEvent::EventConnections connection_ok_button_click;
};
