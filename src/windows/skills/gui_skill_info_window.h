#pragma once

#include <string>

#include "core/engine_types.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "gui/widgets/panels/gui_skill.h"
#include "windows/skills/gui_skills_dialog.h"

/// One skill: what it does, what its next level will do and what that asks for. In the town it is learned
/// here.
class GUISkillInfoWindow : public GUISkillsDialog {
public:
    void Init() override;
    void OnDestroy() override;
    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show(SkillData& skill, GUIWindow* parent_window);
    void Hide() override;

    void Describe(engine::Fields& fields) override;

private:
    void refresh();
    void show_level();
    void show_requirements();
    Color color_of(bool is_enough) const { return is_enough ? enoughtColor : notEnoughtColor; }
    void learn();

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> title, info, levelInfo, nextLevelText, skillLevelInfo;
    std::string levelTextLocalizationKey = "current_level";

    engine::Ref<engine::Text> needsText;
    std::string needsLocalizationKey = "required";
    engine::Ref<engine::SceneObject> requirmentsObject;
    engine::Ref<engine::Text> skillPointsText, masteryLevelText;
    engine::Ref<engine::Image> masteryIcon;
    engine::Ref<GUISkill> parentSkill;
    Color enoughtColor{0, 1, 0, 1}, notEnoughtColor{1, 0, 0, 1};
    engine::Ref<GUIInteractableButton> learnButton;

    SkillData* last_skill = nullptr;
    GameEvent::EventConnections training_mastery_connection;
};
