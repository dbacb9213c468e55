#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "characters/effects/effect_list.h"
#include "characters/skills/skill_type.h"
#include "core/assets/document_icon.h"

class MasteryData;
class SkillData;

/// A skill as the document of its mastery describes it: effects that grow with its level, and what each level
/// asks for.
class SkillInfo {
public:
    struct SkillRequirements {
        std::int32_t SkillPoints = 1;  // that it costs
        std::int32_t MasteryLevel = 1;
        std::int32_t ParentSkillLevel = 1;

        bool operator==(const SkillRequirements&) const = default;
    };

    /// By its name in the data; `Unknown` for any other.
    static ::SkillType GetSkillType(std::string_view name);

    void Load(const XmlNode& element, ::SkillType type);
    /// Not yet learned, and locked. This definition and the mastery outlive it.
    std::unique_ptr<SkillData> CreateData(MasteryData& mastery) const;

    ::SkillType SkillType() const { return skill_type; }
    /// `Unknown` for the root of a tree.
    ::SkillType ParentSkillType() const { return parent_skill; }
    std::int32_t MaxLevel() const { return max_level; }
    /// From level 1 on; beyond the last level those of the last.
    SkillRequirements GetRequirements(std::int32_t level) const;
    const EffectList& Effects() const { return effects; }

    std::string Title() const;
    /// Of its first level, a line for each effect.
    std::string Description() const;
    /// Null until it has arrived, and when it can't be loaded.
    const engine::Asset<engine::Sprite>& Icon() const { return icon.Sprite(); }

private:
    void load_requirements(const XmlNode& block);

    ::SkillType skill_type = ::SkillType::Unknown, parent_skill = ::SkillType::Unknown;
    std::string title_key;
    DocumentIcon icon;
    std::int32_t max_level = 1;
    std::vector<SkillRequirements> requirements_info;  // one for each level
    EffectList effects;
};
