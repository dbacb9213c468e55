#pragma once

#include "engine/templates/fields.h"
#include "gui/front/gui_window.h"
#include "windows/dungeon/gui_shrine_card.h"

/// One card that the hero has, as it stands now.
class GUIShrineCardInfoWindow : public GUIWindow {
public:
    using GUIWindow::Show;
    void Show(const ShrineCard& shown) {
        Show();
        if (card) card->SetCard(0, &shown, GUIShrineCard::ShowMode::Info);
    }

    void Describe(engine::Fields& fields) override {
        GUIWindow::Describe(fields);
        fields("card", card);
    }

private:
    engine::Ref<GUIShrineCard> card;
};
