/*
 * Draws skills, the count of free skill points and the tabs of the skills window. A skill's icon
 * either follows a live skill through its events, or shows a fixed level and keeps no skill. The
 * points line draws itself once at creation and then follows its event. A tab runs its two
 * animations together, forward when it opens and in reverse when it closes.
 */
#include "gui/widgets/panels/gui_skill.h"

#include <string>

#include "characters/game_player.h"
#include "characters/skills/skill_data.h"
#include "characters/skills/skill_info.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"

void GUISkill::Describe(engine::Fields& fields) {
    fields("icon", icon);
    fields.Optional("lockImage", lockImage);
    fields("levelText", levelText);
    fields.Optional("title", title);
    fields.Optional("learnedSign", learnedSign);
    fields.Optional("attentionMark", attentionMark);
}

void GUISkill::Init() {
    if (attentionMark) GameGUIBase::AddAttentionMark(*attentionMark);
}

void GUISkill::SetSkill(SkillData& skill) {
    // A plain pointer that later clicks and refreshes use, so the skill must outlive its time in
    // this icon.
    last_skill = &skill;
    GUIParts::SetSprite(icon, skill.Info().Icon());
    GUIParts::SetText(title, skill.Info().Title());
    refresh();
    // Without this, each reuse of the icon would add two more handlers, and the earlier skill
    // would still cause refreshes.
    RemoveCallbacks();
    skill.EventLevelChanged().Connect(connections, [this] { refresh(); });
    skill.EventStatusChanged().Connect(connections, [this] { refresh(); });
}

void GUISkill::SetSkill(const SkillData& skill, std::int32_t level) {
    // With no skill kept, a click does nothing, and a refresh from an earlier skill's event
    // returns at once.
    last_skill = nullptr;
    GUIParts::SetSprite(icon, skill.Info().Icon());
    GUIParts::SetText(title, skill.Info().Title());
    GUIParts::SetText(levelText, std::to_string(level));
}

void GUISkill::SetColor(Color color) {
    if (levelText) levelText->SetColor(color);
}

void GUISkill::PointerClicked(const engine::PointerEvent&) {
    if (!last_skill) return;
    last_skill->OnShowInfo();
    GameGUIBase::ShowSkillInfoWindow(*last_skill);
}

void GUISkill::refresh() {
    if (!last_skill) return;
    // Level 0 alone is no lock: a skill that can be improved now shows 0, while one that cannot
    // shows the lock and no number.
    const bool is_locked = last_skill->Level() == 0 && !last_skill->CanBeImproved();
    GUIParts::SetText(levelText, is_locked ? "" : std::to_string(last_skill->Level()));
    GUIParts::SetActive(lockImage, is_locked);
    GUIParts::SetActive(learnedSign, last_skill->Level() > 0);
    if (attentionMark) attentionMark->SetActive(last_skill->NeedShowAttentionMark());
}

void GUISkillPoints::Describe(engine::Fields& fields) {
    fields("countText", countText);
}

void GUISkillPoints::Created() {
    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    // Draws the first value and then serves as the handler, which is given the new count.
    const auto show = [this](std::uint64_t points) { GUIParts::SetText(countText, std::to_string(points)); };
    show(stats.SkillPoints());
    stats.EventSkillPointsChanged().Connect(connections, show);
}

void GUISkillPoints::PointerClicked(const engine::PointerEvent&) {
    GameGUIBase::ShowSkillPointsWindow();
}

void GUISkillsWindowButton::Describe(engine::Fields& fields) {
    GUIInteractableButton::Describe(fields);
    fields("alphaActivateAnimation", alphaActivateAnimation);
    fields("scaleActivateAnimation", scaleActivateAnimation);
}

void GUISkillsWindowButton::SetActive(bool active) {
    if (active)
        for_animations(&AnimationBase::Play);
    else
        for_animations(&AnimationBase::PlayReverse);
}

void GUISkillsWindowButton::Created() {
    GUIInteractableButton::Created();
    // A tab starts out closed and stands out only after SetActive(true).
    for_animations(&AnimationBase::ToStartValue);
}

void GUISkillsWindowButton::Update() {
    for_animations(&AnimationBase::Update);
}

void GUISkillsWindowButton::for_animations(void (AnimationBase::*step)()) {
    // Either animation may be absent. Passing the step as a pointer keeps that check in one place
    // for all callers.
    for (AnimationBase* animation : {alphaActivateAnimation.get(), scaleActivateAnimation.get()})
        if (animation) (animation->*step)();
}
