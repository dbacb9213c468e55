#pragma once

#include <vector>

#include "core/animations/animation_container.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "windows/dungeon/gui_shrine_card.h"

/// The cards that a shrine deals. The player picks one, and it gains a level for the rest of the run. Once in
/// a dungeon he may watch a film for other cards.
class GUIShrineWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    /// A shrine also saves the game with the choice.
    void Show(bool by_shrine);
    /// The cards lie on the table.
    static GameEvent::Event<>& EventShow() { return event_show; }

    void Describe(engine::Fields& fields) override;

private:
    void onUpdate() override;
    bool offers_reroll() const;
    void on_cards_shown();
    void pick(int index);
    void confirm();
    void hide_cards();
    void on_reroll_click();

    static inline GameEvent::EventInvoker<> event_show;

    std::vector<engine::Ref<GUIShrineCard>> cards;
    engine::Ref<GUIInteractableButton> okButton, rerollButton;
    float delayBetweenShowCards = 0.1f;  // seconds

    AnimationContainer show_cards_animation, hide_cards_animation;
    engine::Ref<GUIShrineCard> active_card;
    bool is_cards_shown = false;  // they may be picked
    bool has_dealt_any = false;
    bool showed_by_shrine = true;
    bool reroll_was_used = false;
};
