#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "rules/building_type.h"
#include "town/masteries/mastery_manager.h"
#include "windows/gui_plain_window.h"

// Placeholder: the windows of the town's services. They open and close, and most only say that there is
// nothing yet.

/// The hero's stats and his skills, one tab for each mastery.
class GUISkillsWindow : public GUIPlainWindow {
public:
    ::MasteryType MasteryType() const { return ::MasteryType::Survival; }
    void SetSkillsTabsHidden(bool) {}
    void SetInteractable(bool) {}
    void SetCanImproveStats(bool) {}
    void SetCloseForbidden(bool, std::string_view /*message_key*/) {}
    void UpdateExpValue() {}
};

/// Asks before the stat points are taken back.
class GuiStatsPointsResetWindow : public GUIPlainWindow {};

/// Offers to take back the points of a mastery.
class GUISkillPointsWindow : public GUIPlainWindow {};

/// Asks before that is done.
class GUISkillPointsResetWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(MasteryType, GUIWindow* parent_window) { Show(parent_window); }
};

/// One skill.
class GUISkillInfoWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(SkillData&, GUIWindow* parent_window) { Show(parent_window); }
};

/// One mastery.
class GUIMasteryInfoWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(MasteryData&) { Show(); }
};

/// Starts the training of a mastery.
class GUITrainingWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(MasteryType) { Show(); }
};

/// Asks before a training is broken off.
class GUIBreakTrainingConfirmation : public GUIPlainWindow {};

/// Tells that a training is over.
class GUITrainingEndedMessage : public GUIPlainWindow {};

/// What the hero keeps in the town.
class GUITownChestWindow : public GUIPlainWindow {};

/// A pack that is on offer.
class GUIItemPackInfoWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(IAPStore::ItemPackType) { Show(); }
};

/// The lucky draw.
class GUICatInBagInfoWindow : public GUIPlainWindow {};

/// The offer to end forced ads.
class GUIAdsOffInfoWindow : public GUIPlainWindow {};

/// The smith raises an item's level.
class GUIItemLevelUpWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(const std::shared_ptr<ItemData>&, const SlotIdentifier&) { Show(); }
};

/// The smith improves an item.
class GUIItemQualityUpWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(const std::shared_ptr<ItemData>&, const SlotIdentifier&) { Show(); }
};

/// The smith melts an item down.
class GUIItemMeltWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(const std::shared_ptr<ItemData>&, const SlotIdentifier&) { Show(); }
};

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
