#include "characters/effects/character_effect_info.h"

#include "core/number_forms.h"
#include "core/xml_extensions.h"
#include "engine/base/enum_words.h"

CharacterEffectInfo::CharacterEffectInfo(EffectSource source, ::EffectType type)
    : effect_source(source), effect_type(type) {
    if (type != ::EffectType::Unknown) effect_name = engine::EnumText(type);
}

void CharacterEffectInfo::Load(const XmlNode& element) {
    effect_name = XmlExtensions::GetAttributeString(element, "type");
    apply_type = GetApplyType(XmlExtensions::GetAttributeString(element, "apply_type"));
    chance = XmlExtensions::GetAttributeFloat(element, "chance", 1);
}

CharacterEffectInfo::EffectApplyType CharacterEffectInfo::GetApplyType(std::string_view text) {
    return engine::ParseEnum<EffectApplyType>(NumberForms::Trim(text)).value_or(EffectApplyType::Simple);
}

CharacterEffectInfo::EffectMagicType CharacterEffectInfo::GetMagicType(std::string_view text) {
    return NumberForms::EqualIgnoringCase(NumberForms::Trim(text), "magic") ? EffectMagicType::Magic
                                                                            : EffectMagicType::Simple;
}
