#pragma once

#include "windows/town/town_gui.h"
#include "windows/town/town_hud.h"
#include "windows/town/town_marks.h"
#include "windows/town/town_windows.h"

/// What the town's front is made of. Only its own files look inside.
struct TownGUI::Parts {
    TownWindows windows;
    TownHud hud;
    TownMarks marks;
};
