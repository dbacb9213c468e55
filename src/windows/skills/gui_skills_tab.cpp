#include "windows/skills/gui_skills_tab.h"

#include <string>

#include "characters/skills/skill_data.h"
#include "core/files/game_log.h"
#include "engine/base/enum_words.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "town/masteries/mastery_info.h"
#include "town/masteries/mastery_manager.h"

namespace {

/// Null when it hasn't that many.
SkillData* child_of(const SkillData* skill, std::int32_t index) {
    return skill && index < skill->NumChildren() ? &skill->GetChild(index) : nullptr;
}

void show_skill(GUISkill* view, SkillData* skill) {
    GUIParts::SetActive(view, skill != nullptr);
    if (view && skill) view->SetSkill(*skill);
}

/// A line that is too short repeats its last skill.
void show_line(const std::vector<engine::Ref<GUISkill>>& views, SkillData* skill) {
    for (GUISkill* view : views) {
        show_skill(view, skill);
        if (SkillData* const next = child_of(skill, 0)) skill = next;
    }
}

}  // namespace

void GUISkillsTab::Init() {
    if (masteryButton)
        masteryButton->Clicked().Connect(connections, [this] {
            if (last_mastery) GameGUIBase::ShowMasteryInfoWindow(*last_mastery);
        });
    for_each_view(&GUISkill::Init);
}

void GUISkillsTab::Show(MasteryType type) {
    GUIParts::SetActive(skillsTab, true);
    MasteryData* const mastery = MasteryManager::GetMasteryData(type);
    if (!mastery)
        return GameLog::Error("GUISkillsMasteryTab::Show: can't show mastery tab " +
                              std::string(engine::EnumText(type)));
    last_mastery = mastery;
    GUIParts::SetSprite(masteryIcon, mastery->Info().Icon());
    GUIParts::SetText(masteryTitle, mastery->Info().Title());
    GUIParts::SetText(masteryInfo, mastery->Info().GUIInfo());
    show_level();
    show_tree();
    training_mastery_connection.DisconnectAll();
    mastery->EventLevelChanged().Connect(training_mastery_connection, [this] { show_level(); });
}

void GUISkillsTab::Hide() {
    GUIParts::SetActive(skillsTab, false);
    training_mastery_connection.DisconnectAll();
    for_each_view(&GUISkill::RemoveCallbacks);
}

void GUISkillsTab::SetDisabled(bool disabled) {
    GUIParts::SetDisabled(disabled, skillPoints, masteryButton);
}

void GUISkillsTab::Describe(engine::Fields& fields) {
    fields("skillsTab", skillsTab);
    fields("masteryIcon", masteryIcon);
    fields("masteryLevelText", masteryLevelText);
    fields("masteryTitle", masteryTitle);
    fields("masteryInfo", masteryInfo);
    fields("masteryButton", masteryButton);
    fields("skillPoints", skillPoints);
    fields("rootSkill", rootSkill);
    fields("topSkills", topSkills);
    fields("middleSkills", middleSkills);
    fields("bottomSkills", bottomSkills);
}

void GUISkillsTab::show_level() {
    GUIParts::SetText(masteryLevelText, std::to_string(last_mastery->Level()));
}

void GUISkillsTab::show_tree() {
    SkillData* const root = last_mastery->RootSkill();
    show_skill(rootSkill, root);
    show_line(topSkills, child_of(root, 0));
    show_line(middleSkills, child_of(root, 1));
    show_line(bottomSkills, child_of(root, 2));
}

void GUISkillsTab::for_each_view(void (GUISkill::*step)()) {
    if (rootSkill) (rootSkill.Get()->*step)();
    for (const Line* line : {&topSkills, &middleSkills, &bottomSkills})
        for (GUISkill* view : *line)
            if (view) (view->*step)();
}
