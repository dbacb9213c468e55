/*
 * Fills in what all effect infos share, from a known type or from XML, where a missing chance
 * means 1.
 */
#include "characters/effects/character_effect_info.h"

#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"

CharacterEffectInfo::CharacterEffectInfo(EffectSource source, ::EffectType type)
    : effect_source(source), effect_type(type) {
    if (type != ::EffectType::Unknown) effect_name = engine::EnumText(type);
}

// Replaces the name that the constructor took from the type; effect_type itself stays as
// constructed.
void CharacterEffectInfo::Load(const XmlNode& element) {
    effect_name = XmlExtensions::GetAttributeString(element, "type");
    apply_type = GetApplyType(XmlExtensions::GetAttributeString(element, "apply_type"));
    chance = XmlExtensions::GetAttributeFloat(element, "chance", 1);
}

CharacterEffectInfo::EffectApplyType CharacterEffectInfo::GetApplyType(std::string_view text) {
    return Words::Parse<EffectApplyType>(text).value_or(EffectApplyType::Simple);
}

// Unlike GetApplyType, this goes through the parser that accepts any case.
CharacterEffectInfo::EffectMagicType CharacterEffectInfo::GetMagicType(std::string_view text) {
    return Words::ParseAnyCase<EffectMagicType>(text).value_or(EffectMagicType::Simple);
}
