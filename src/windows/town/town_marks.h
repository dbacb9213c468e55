#pragma once

#include <vector>

#include "core/animations/value_animations.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_attention_mark.h"
#include "town/masteries/mastery_manager.h"

/// The marks on the town's controls. All blink in one beat; those for points to spend and for the inn's
/// challenge come and go by themselves.
class TownMarks {
public:
    void Init();
    void OnSaveLoaded();
    void Update();

    void Add(GUIAttentionMark& mark) { marks.emplace_back(mark); }
    void Remove(const GUIAttentionMark& mark);
    void UpdateChallengeMarks() const;

    void Describe(engine::Fields& fields);

private:
    using Mark = engine::Ref<GUIAttentionMark>;

    struct SkillsMasteryAttentionMarks {
        MasteryType Mastery{};
        Mark AttentionMark;

        void Describe(engine::Fields& fields);
    };

    void update_mastery_marks();

    std::vector<Mark> marks;
    SwitchAnimation pulseAnimation;
    Mark redSkillsAttentionMark;            // on the skills button
    Mark redSkillsParametersAttentionMark;  // in the skills window, on the tab of the stats
    std::vector<SkillsMasteryAttentionMarks> masteryAttentionMarks;
    std::vector<Mark> challengeAttentionMarks;
    Mark challengeRewardAttentionMark;

    bool have_new_skills = false;
    GameEvent::EventConnections connections;
};
