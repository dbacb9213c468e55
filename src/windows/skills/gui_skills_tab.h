#pragma once

#include <vector>

#include "engine/interface/control.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "gui/widgets/panels/gui_skill.h"
#include "town/masteries/mastery_type.h"

class MasteryData;

/// The skill tree of one mastery: its root and three lines that grow from it. A part of its window.
class GUISkillsTab {
public:
    void Init();
    void Show(MasteryType type);
    void Hide();
    void SetDisabled(bool disabled);

    void Describe(engine::Fields& fields);

private:
    using Line = std::vector<engine::Ref<GUISkill>>;

    void show_level();
    void show_tree();
    void for_each_view(void (GUISkill::*step)());

    engine::Ref<engine::SceneObject> skillsTab;
    engine::Ref<engine::Image> masteryIcon;
    engine::Ref<engine::Text> masteryLevelText, masteryTitle, masteryInfo;
    engine::Ref<engine::Button> masteryButton, skillPoints;
    engine::Ref<GUISkill> rootSkill;
    Line topSkills, middleSkills, bottomSkills;

    MasteryData* last_mastery = nullptr;
    GameEvent::EventConnections connections, training_mastery_connection;
};
