#pragma once

#include "characters/i_interactable.h"
#include "engine/scene/ref.h"

/// Picks the thing that the player would use next. Placeholder: no scene has one, and only tests select.
class ObjectSelector {
public:
    /// Null when nothing is selected or when that has been destroyed.
    static IInteractable* Current() { return last_selected; }

    /// The selected thing is done with; from here on others can be selected.
    static void EndInteraction();
    /// Switched off, it also lets go of what is selected.
    static void SetActive(bool /*active*/) {}

protected:
    static inline engine::Ref<IInteractable> last_selected;
};
