#include "windows/town/town_marks.h"

#include "characters/game_player.h"
#include "save/game_lock.h"
#include "town/masteries/mastery_data.h"
#include "town/quests/daily_challenge_manager.h"

namespace {

void set_mark(GUIAttentionMark* mark, bool active) {
    if (mark) mark->SetActive(active);
}

}  // namespace

void TownMarks::Init() {
    for (GUIAttentionMark* mark : marks)
        if (mark) mark->Init();
    pulseAnimation.SetLooped(true);
    pulseAnimation.Play();
    DailyChallengeManager::EventChanged().Connect(connections, [this] { UpdateChallengeMarks(); });
}

void TownMarks::OnSaveLoaded() {
    for (const SkillsMasteryAttentionMarks& entry : masteryAttentionMarks)
        if (MasteryData* mastery = MasteryManager::GetMasteryData(entry.Mastery))
            mastery->EventSkillStatusChanged().Connect(connections, [this] { update_mastery_marks(); });
    update_mastery_marks();
}

void TownMarks::Update() {
    pulseAnimation.Update();
    const bool has_stat_points = PlayerProfile::GamePlayer().PlayerStats().StatPoints() > 0;
    set_mark(redSkillsAttentionMark, has_stat_points || have_new_skills);
    set_mark(redSkillsParametersAttentionMark, has_stat_points);
    for (GUIAttentionMark* mark : marks)
        if (mark) mark->SetAnimationValue(pulseAnimation.Value());
}

void TownMarks::Remove(const GUIAttentionMark& mark) {
    std::erase_if(marks, [&mark](const GUIAttentionMark* listed) { return listed == &mark; });
}

void TownMarks::UpdateChallengeMarks() const {
    const bool is_open =
        !GameLock::GetBuildingTabLocked(BuildingType::Inn, GameLock::InnTabs::DailyChallenge);
    const bool reward_waits =
        is_open && DailyChallengeManager::IsDone() && !DailyChallengeManager::IsRewardGained();
    const bool is_new = is_open && !DailyChallengeManager::IsChallengeViewed();
    set_mark(challengeRewardAttentionMark, reward_waits);
    for (GUIAttentionMark* mark : challengeAttentionMarks) set_mark(mark, reward_waits || is_new);
}

void TownMarks::Describe(engine::Fields& fields) {
    fields("marks", marks);
    fields("pulseAnimation", pulseAnimation);
    fields("redSkillsAttentionMark", redSkillsAttentionMark);
    fields("redSkillsParametersAttentionMark", redSkillsParametersAttentionMark);
    fields("masteryAttentionMarks", masteryAttentionMarks);
    fields("challengeAttentionMarks", challengeAttentionMarks);
    fields("challengeRewardAttentionMark", challengeRewardAttentionMark);
}

void TownMarks::SkillsMasteryAttentionMarks::Describe(engine::Fields& fields) {
    fields("Mastery", Mastery);
    fields("AttentionMark", AttentionMark);
}

void TownMarks::update_mastery_marks() {
    have_new_skills = false;
    for (const SkillsMasteryAttentionMarks& entry : masteryAttentionMarks) {
        const MasteryData* const mastery = MasteryManager::GetMasteryData(entry.Mastery);
        const bool has_new_skill = mastery && mastery->NeedShowAttentionMark();
        set_mark(entry.AttentionMark, has_new_skill);
        have_new_skills |= has_new_skill;
    }
}
