#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "characters/effects/effect_list.h"
#include "characters/skills/skill_info.h"
#include "town/masteries/mastery_type.h"

/// A mastery as its document describes it: effects that grow with its level, and its skills.
class MasteryInfo {
public:
    /// By its name in the data, in any letter case; `Unknown` for any other.
    static MasteryType GetMasteryType(std::string_view name);

    void Load(const XmlNode& element);

    MasteryType Type() const { return type; }
    std::int32_t MaxLevel() const { return max_level; }
    /// The name of its table of prices and times.
    const std::string& TrainingInfo() const { return training_info; }
    const EffectList& Effects() const { return effects; }

    std::int32_t NumSkill() const { return static_cast<std::int32_t>(skills.size()); }
    const SkillInfo& GetSkill(std::int32_t index) const { return skills.at(static_cast<std::size_t>(index)); }
    /// Null for one of another mastery.
    const SkillInfo* GetSkillInfo(SkillType skill_type) const;

    std::string Title() const;
    std::string ShortTitle() const;
    std::string GUIInfo() const;
    /// Null until it has arrived.
    const engine::Asset<engine::Sprite>& Icon() const { return icon.Sprite(); }

private:
    void load_effects(const XmlNode& element);
    void add_skill(const XmlNode& element);

    MasteryType type = MasteryType::Unknown;
    std::string title_key, short_title_key, info_key;
    DocumentIcon icon;
    std::string training_info;
    std::int32_t max_level = 1;
    EffectList effects;
    std::vector<SkillInfo> skills;
};
