#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "rules/building_type.h"
#include "windows/gui_plain_window.h"

// Placeholder: the windows of the town's services. They open and close, and most only say that there is
// nothing yet.

/// What the hero keeps in the town.
class GUITownChestWindow : public GUIPlainWindow {};

/// Somebody of the town speaks.
class GUITownerWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    using ImageMode = TownerImageMode;
    using Mode = TownerMode;
    void Show(std::string_view text_key, ImageMode image, Mode mode, BuildingType person) {
        Show({&text_key, 1}, image, mode, person);
    }
    void Show(std::span<const std::string_view> text_keys, ImageMode, Mode, BuildingType);
};
