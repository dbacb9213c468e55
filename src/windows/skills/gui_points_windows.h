#pragma once

#include <cstdint>
#include <string>

#include "engine/interface/text.h"
#include "gui/widgets/gui_interactable_button.h"
#include "town/masteries/mastery_type.h"
#include "windows/skills/gui_skills_dialog.h"

// Spent points come back for diamonds. These windows only ask: the manager acts on their `YesClicked`.

/// What they share: the price, and the button that agrees to it.
class GUIPointsWindowBase : public GUISkillsDialog {
public:
    void Init() override;

    void Describe(engine::Fields& fields) override;

protected:
    virtual void onResetClick() { Hide(WindowAction::YesClicked); }
    void show_offer(std::uint64_t diamonds);

    engine::Ref<GUIInteractableButton> resetButton;

private:
    engine::Ref<engine::Text> diamondsCountText;
};

/// Tells what skill points are for, and offers those back that are spent on a mastery. It stays open under
/// the question that its button leads to.
class GUISkillPointsWindow : public GUIPointsWindowBase {
public:
    using GUIWindow::Show;
    void Show(MasteryType type);

    void Describe(engine::Fields& fields) override;

private:
    void onResetClick() override;

    engine::Ref<engine::Text> title, info;
    std::string titleLocalizationKey = "skill_points", infoLocalizationKey = "skill_points_info";
};

/// Asks before the points of one mastery are taken back.
class GUISkillPointsResetWindow : public GUIPointsWindowBase {
public:
    using GUIWindow::Show;
    void Show(MasteryType type, GUIWindow* parent_window);

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Text> title, skillPointsCountText;
    std::string titleLocalizationKey = "skill_points_reset_title";
};

/// Asks before the stat points are taken back.
class GuiStatsPointsResetWindow : public GUIPointsWindowBase {
public:
    using GUIWindow::Show;
    void Show() override;

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Text> info;
    std::string infoLocalizationKey = "confirm.stats.reset.info";
};
