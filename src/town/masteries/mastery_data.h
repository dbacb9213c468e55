#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "events/event.h"
#include "rules/price.h"

// A front: the skills ask their mastery for its level.
class BinaryUnit;
class EffectDataList;
class MasteryInfo;
class SkillData;
class TrainingInfo;
enum class SkillType : std::uint8_t;

/// How far the hero has trained one mastery, and the tree of skills that this opens. Its effects act on him
/// at its level.
class MasteryData {
public:
    /// Untrained, with all its skills unlearned. Definition and table outlive it.
    MasteryData(const MasteryInfo& definition, const ::TrainingInfo& table);
    /// Its skills and the windows point at it.
    MasteryData(const MasteryData&) = delete;
    MasteryData& operator=(const MasteryData&) = delete;
    ~MasteryData();

    const MasteryInfo& Info() const { return info; }
    const ::TrainingInfo& TrainingInfo() const { return training_info; }
    std::int32_t Level() const { return level; }
    bool IsMaxLevel() const;
    /// Cut to the levels that it has. Skills are unlocked, and its effects follow.
    void SetLevel(std::int32_t new_level);
    /// For a new game.
    void ClearMasteryData();

    /// Null in a mastery without skills.
    SkillData* RootSkill() const { return root_skill; }
    std::int32_t NumSkill() const { return static_cast<std::int32_t>(skills.size()); }
    SkillData& GetSkill(std::int32_t index) const { return *skills.at(static_cast<std::size_t>(index)); }
    /// Null for one of another mastery.
    SkillData* GetSkillData(SkillType type) const;
    /// Those spent on its skills.
    std::uint64_t SkillPoints() const;
    /// The skills are unlearned. Giving the points back is the caller's part.
    void ResetSkillPoints();
    /// A skill has been unlocked, and the player hasn't looked at it yet.
    bool NeedShowAttentionMark() const;

    // The training of its next level. `MasteryManager` starts, ends and breaks it, and tells the windows.
    bool IsTrainingInProgress() const { return is_training_in_progress; }
    Price TrainingPrice() const;
    float TrainingDuration() const;  // seconds
    /// In the clock's ticks; below 0 once the end has passed, and 0 without a training.
    std::int64_t RemainTrainingTime() const;
    /// False while any mastery trains, at its last level, and when he can't pay, which he is told.
    bool TryStartTraining();
    /// Its price is paid back.
    void BreakTraining();
    /// Ends the training when its time has come.
    void Update();

    /// For each effect what it gives now and, unless this is the last level, what it will give at the next.
    std::string GetDescription() const;
    std::string GetCurrentDescription() const;

    /// Behind its type, which the manager writes and reads.
    void Save(BinaryUnit& unit) const;
    /// False when something couldn't be read. All else has been taken over.
    bool Load(BinaryUnit& unit);

    GameEvent::Event<std::int32_t>& EventLevelChanged() { return event_level_changed; }
    GameEvent::Event<>& EventSkillStatusChanged() { return event_skill_status_changed; }

private:
    void create_skills_tree();
    void unlock_skills();
    void create_effects();
    std::int64_t training_ticks() const;
    void end_training();
    bool load_progress(BinaryUnit& unit);
    bool load_skill(BinaryUnit& unit);

    const MasteryInfo& info;
    const ::TrainingInfo& training_info;
    std::int32_t level = 0;
    bool is_training_in_progress = false;
    std::int64_t end_training_time = 0;  // UTC
    std::unique_ptr<EffectDataList> effects;
    std::vector<std::unique_ptr<SkillData>> skills;  // in the order of the document
    SkillData* root_skill = nullptr;

    GameEvent::EventInvoker<std::int32_t> event_level_changed;
    GameEvent::EventInvoker<> event_skill_status_changed;
    GameEvent::EventConnections connections;
};
