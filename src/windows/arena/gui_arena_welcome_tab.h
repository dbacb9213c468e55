#pragma once

#include "windows/arena/gui_arena_tab.h"

/// The captain's word before the fights are offered. Whoever has gone past it once is spared it until the
/// program starts again. It stays shown behind the arena's tab, which has no back button of its own.
class GUIArenaWelcomeTab : public GUIBuildingTab {
public:
    static void Reset() { arena_was_shown_in_this_session = false; }

    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    void show_arena();

    static inline bool arena_was_shown_in_this_session = false;

    engine::Ref<GUIInteractableButton> nextButton, nextTimeButton;
    engine::Ref<GUIArenaTab> arenaTab;
};
