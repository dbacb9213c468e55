#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "characters/effects/effect_data_list.h"
#include "events/event.h"

class BinaryUnit;
class MasteryData;
class SkillInfo;

/// How far the hero has come with one skill. Its effects act on him at its level. Its mastery owns it.
class SkillData {
public:
    /// As bits.
    enum class SkillStatus : std::uint8_t { Locked = 1, Viewed = 2 };

    SkillData(MasteryData& owner, const SkillInfo& definition) : mastery(owner), info(definition) {}

    MasteryData& Mastery() const { return mastery; }
    const SkillInfo& Info() const { return info; }
    std::int32_t Level() const { return level; }
    /// Those spent on it.
    std::int32_t SkillPoints() const { return skill_points; }

    // Its place in the tree; the root has no parent.
    SkillData* Parent() const { return parent; }
    void SetParent(SkillData* skill) { parent = skill; }
    std::int32_t NumChildren() const { return static_cast<std::int32_t>(children.size()); }
    SkillData& GetChild(std::int32_t index) const { return *children.at(static_cast<std::size_t>(index)); }
    void AddChild(SkillData& skill) { children.push_back(&skill); }

    bool IsMaxLevel() const;
    /// Mastery and parent are far enough for its next level. Whether he has the points is not asked.
    bool CanBeImproved() const;
    /// The points have been paid.
    void IncreaseLevel(std::int32_t points_used);
    /// Unlearned and locked again.
    void ResetSkillPoints();

    bool HasStatus(SkillStatus status) const { return (flags & static_cast<std::uint8_t>(status)) != 0; }
    void TryUnlock();
    /// The player has looked at it.
    void OnShowInfo() { set_status(SkillStatus::Viewed, true); }
    void ForgetViewed() { set_status(SkillStatus::Viewed, false); }
    bool NeedShowAttentionMark() const {
        return !HasStatus(SkillStatus::Locked) && !HasStatus(SkillStatus::Viewed);
    }

    // A line for each effect.
    std::string Description() const;
    std::string NextLevelDescription() const;

    /// Behind its type, which the mastery writes and reads.
    void Save(BinaryUnit& unit) const;
    bool Load(BinaryUnit& unit);

    GameEvent::Event<std::int32_t>& EventLevelChanged() { return event_level_changed; }
    GameEvent::Event<>& EventStatusChanged() { return event_status_changed; }

private:
    static bool list_values(const auto& save, auto& skill) {
        return save(skill.level, skill.skill_points, skill.flags);
    }
    void set_status(SkillStatus status, bool is_set);
    void apply_effects();

    MasteryData& mastery;
    const SkillInfo& info;
    std::int32_t level = 0, skill_points = 0;
    std::uint8_t flags = static_cast<std::uint8_t>(SkillStatus::Locked);
    SkillData* parent = nullptr;
    std::vector<SkillData*> children;
    EffectDataList effects;
    GameEvent::EventInvoker<std::int32_t> event_level_changed;
    GameEvent::EventInvoker<> event_status_changed;
};
