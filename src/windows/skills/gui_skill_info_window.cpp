#include "windows/skills/gui_skill_info_window.h"

#include <algorithm>
#include <utility>

#include "characters/game_player.h"
#include "characters/skills/skill_data.h"
#include "core/texts/number_forms.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "levels/level.h"
#include "save/save_blocks.h"
#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_info.h"

namespace {

/// What the next level of a skill asks for, held against what the hero has.
struct NextSkillLevel {
    explicit NextSkillLevel(const SkillData& skill)
        : needs(skill.Info().GetRequirements(skill.Level() + 1)),
          parent(needs.ParentSkillLevel > 0 ? skill.Parent() : nullptr),
          has_points(std::cmp_greater_equal(PlayerProfile::GamePlayer().PlayerStats().SkillPoints(),
                                            needs.SkillPoints)),
          has_mastery(skill.Mastery().Level() >= needs.MasteryLevel),
          has_parent_level(!parent || parent->Level() >= needs.ParentSkillLevel) {}

    SkillInfo::SkillRequirements needs;
    const SkillData* parent;  // null when nothing is asked of it
    bool has_points, has_mastery, has_parent_level;
};

}  // namespace

void GUISkillInfoWindow::Init() {
    GUISkillsDialog::Init();
    on_click(learnButton, [this] { learn(); });
}

void GUISkillInfoWindow::OnDestroy() {
    GUIWindow::OnDestroy();
    training_mastery_connection.DisconnectAll();
}

void GUISkillInfoWindow::Show(SkillData& skill, GUIWindow* parent_window) {
    Show(parent_window);
    last_skill = &skill;
    GUIParts::SetSprite(icon, skill.Info().Icon());
    GUIParts::SetText(title, skill.Info().Title());
    GUIParts::SetTextKey(nextLevelText, "skills_next_level");
    refresh();
    training_mastery_connection.DisconnectAll();
    skill.Mastery().EventLevelChanged().Connect(training_mastery_connection, [this] { refresh(); });
}

void GUISkillInfoWindow::Hide() {
    training_mastery_connection.DisconnectAll();
    GUIWindow::Hide();
}

void GUISkillInfoWindow::Describe(engine::Fields& fields) {
    GUISkillsDialog::Describe(fields);
    fields("icon", icon);
    fields("title", title);
    fields("info", info);
    fields("levelInfo", levelInfo);
    fields("nextLevelText", nextLevelText);
    fields("skillLevelInfo", skillLevelInfo);
    fields("levelTextLocalizationKey", levelTextLocalizationKey);

    fields("needsText", needsText);
    fields("needsLocalizationKey", needsLocalizationKey);
    fields("requirmentsObject", requirmentsObject);
    fields("skillPointsText", skillPointsText);
    fields("masteryLevelText", masteryLevelText);
    fields("masteryIcon", masteryIcon);
    fields("parentSkill", parentSkill);
    fields("enoughtColor", enoughtColor);
    fields("notEnoughtColor", notEnoughtColor);
    fields("learnButton", learnButton);
}

void GUISkillInfoWindow::refresh() {
    show_level();
    const bool has_next_level = !last_skill->IsMaxLevel();
    GUIParts::SetActive(needsText, has_next_level);
    GUIParts::SetActive(requirmentsObject, has_next_level);
    GUIParts::SetShown(learnButton, has_next_level && Level::IsTown());
    if (has_next_level) show_requirements();
}

void GUISkillInfoWindow::show_level() {
    const SkillData& skill = *last_skill;
    const bool is_learned = skill.Level() > 0;
    GUIParts::SetText(levelInfo, GUIParts::Translated(levelTextLocalizationKey) + ": " +
                                     std::to_string(skill.Level()) + "/" +
                                     std::to_string(skill.Info().MaxLevel()));
    GUIParts::SetText(info, NumberForms::Trim(is_learned ? skill.Description() : skill.Info().Description()));
    GUIParts::SetText(skillLevelInfo, NumberForms::Trim(skill.NextLevelDescription()));
    GUIParts::SetActive(nextLevelText, is_learned && !skill.IsMaxLevel());
    GUIParts::SetActive(skillLevelInfo, is_learned && !skill.IsMaxLevel());
}

void GUISkillInfoWindow::show_requirements() {
    const NextSkillLevel next(*last_skill);
    GUIParts::SetText(needsText, GUIParts::Translated(needsLocalizationKey) + ":");
    GUIParts::SetText(skillPointsText, std::to_string(next.needs.SkillPoints), color_of(next.has_points));
    GUIParts::SetSprite(masteryIcon, last_skill->Mastery().Info().Icon());
    GUIParts::SetText(masteryLevelText, std::to_string(next.needs.MasteryLevel), color_of(next.has_mastery));
    if (learnButton)
        learnButton->SetFakeDisabled(!next.has_points || !next.has_mastery || !next.has_parent_level);

    GUIParts::SetActive(parentSkill, next.parent != nullptr);
    if (!parentSkill || !next.parent) return;
    parentSkill->SetSkill(*next.parent, next.needs.ParentSkillLevel);
    parentSkill->SetColor(color_of(next.has_parent_level));
}

void GUISkillInfoWindow::learn() {
    if (!IsOpen() || last_skill->IsMaxLevel()) return;
    const NextSkillLevel next(*last_skill);
    if (!next.has_points) return GameGUIBase::ShowMessage("need_more_skill_points", false);
    if (!next.has_mastery) return GameGUIBase::ShowMessage("need_higher_mastery", false);
    if (!next.has_parent_level)
        return GameGUIBase::ShowMessageText(
            GUIParts::Translated("need_more_parent_skill_level") + " " + next.parent->Info().Title(), false);

    const std::int32_t cost = std::max(next.needs.SkillPoints, 0);
    PlayerProfile::GamePlayer().PlayerStats().DecSkillPoints(static_cast<std::uint64_t>(cost));
    last_skill->IncreaseLevel(cost);
    PlayerProfile::SavePlayer(true);
    refresh();
}
