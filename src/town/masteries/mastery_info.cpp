/*
 * Builds one mastery's definition from an XML element and translates its texts when asked. The
 * type is read first, because errors in the effects name it. Unknown types and repeated skills
 * throw, and failures from nested loading get a message added on their way up. Missing optional
 * elements leave the fields at their earlier values, such as a last level of 1.
 */
#include "town/masteries/mastery_info.h"

#include <algorithm>
#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/texts/localization.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"

MasteryType MasteryInfo::GetMasteryType(std::string_view name) {
    const MasteryType found = Words::ParseAnyCase<MasteryType>(name).value_or(MasteryType::Unknown);
    // MasteryManager uses the type as an array index below Count, so a name that parses to Count
    // or beyond is turned into Unknown.
    return found < MasteryType::Count ? found : MasteryType::Unknown;
}

void MasteryInfo::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    type = GetMasteryType(GetAttributeString(element, "type"));
    if (type == MasteryType::Unknown) throw AssetLoadException("Mastery::Load: unknown mastery type");
    // Pairs each element name with the field that takes its text; an absent element leaves its
    // field untouched.
    for (const auto& [name, text] : {std::pair{"Title", &title_key},
                                     {"ShortTitle", &short_title_key},
                                     {"Info", &info_key},
                                     {"TrainingInfo", &training_info}})
        if (const XmlNode* const node = Find(element, name)) *text = GetValueString(*node);
    if (const XmlNode* const node = Find(element, "Icon")) icon.Load(*node, "Mastery");
    if (const XmlNode* const node = Find(element, "MaxLevel")) max_level = GetValueInt(*node);
    load_effects(element);
    if (const XmlNode* const node = Find(element, "Skills"))
        for (const XmlNode& child : node->children)
            if (child.name == "Skill") add_skill(child);
}

void MasteryInfo::load_effects(const XmlNode& element) {
    try {
        effects.Load(element, EffectList::EffectSource::Mastery);
    } catch (AssetLoadException& error) {
        error.AddMessage("MasteryInfo::Load:: unable load effects for mastery " +
                         std::string(engine::EnumText(type)));
        // Passes on the same exception with its added message, so the caller can add its own.
        throw;
    }
}

void MasteryInfo::add_skill(const XmlNode& element) {
    const std::string name = XmlExtensions::GetAttributeString(element, "type");
    const SkillType skill_type = SkillInfo::GetSkillType(name);
    if (skill_type == SkillType::Unknown)
        throw AssetLoadException("MasteryInfo::Load: unknown skill type " + name);
    // The skill is filled apart from the list and joins it only after the duplicate check, so a
    // throw leaves the list as it was.
    SkillInfo skill;
    try {
        skill.Load(element, skill_type);
    } catch (AssetLoadException& error) {
        error.AddMessage("Mastery::Load: can't load skill");
        throw;
    }
    if (GetSkillInfo(skill_type))
        throw AssetLoadException("Mastery::Load: dublicate skill = " +
                                 std::string(engine::EnumText(skill_type)));
    // Growth can move the earlier skills in memory, so references from GetSkill or GetSkillInfo
    // hold only once loading is over.
    skills.push_back(std::move(skill));
}

const SkillInfo* MasteryInfo::GetSkillInfo(SkillType skill_type) const {
    const auto found = std::ranges::find(skills, skill_type, &SkillInfo::SkillType);
    return found == skills.end() ? nullptr : &*found;
}

std::string MasteryInfo::Title() const {
    // Looked up at each call and not stored here, so the text follows what Localization returns at
    // that moment.
    return Localization::Translated(title_key);
}
std::string MasteryInfo::ShortTitle() const {
    return Localization::Translated(short_title_key);
}
std::string MasteryInfo::GUIInfo() const {
    return Localization::Translated(info_key);
}
