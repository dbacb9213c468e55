#pragma once

#include "engine/scene/component.h"

/// Gives an advice while a dungeon is being built. Placeholder: it never opens.
class GUIAdviceScreen : public engine::Component {
public:
    /// Nothing outside of levels.
    void Show() {}
};
