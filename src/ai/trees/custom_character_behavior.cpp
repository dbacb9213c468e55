#include "ai/trees/custom_character_behavior.h"

#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/texts/number_forms.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/values.h"
#include "engine/base/xml_audit.h"

using namespace XmlExtensions;

AISignalType CustomCharacterBehavior::GetSignal(std::string_view word) {
    constexpr std::pair<std::string_view, AISignalType> kWords[] = {{"attack", AISignalType::Attack},
                                                                    {"fight_sound", AISignalType::FightSound},
                                                                    {"step", AISignalType::Step},
                                                                    {"agro", AISignalType::Agro}};
    for (const auto& [known, signal] : kWords)
        if (known == NumberForms::Trim(word)) return signal;
    engine::XmlAudit::NoteUnknownWord(NumberForms::Trim(word));
    return AISignalType::None;
}

void CustomCharacterBehavior::Load(const XmlNode& element) {
    name = GetAttributeString(element, "name");
    if (name.empty())
        throw AssetLoadException(
            "CustomCharacterBehavior::Load: can't load character behavior with empty name");
    address = GetAttributeString(element, "address");
    if (address.empty())
        throw AssetLoadException(
            "CustomCharacterBehavior::Load: can't load character behavior with empty address");

    const std::string signal_words = GetAttributeString(element, "signal");
    for (const std::string_view word : engine::SplitList(signal_words))
        if (const AISignalType signal = GetSignal(word); signal != AISignalType::None)
            signals.push_back(signal);
    priority = GetAttributeByte(element, "priority");
    no_last = GetAttributeBool(element, "no_last");

    try {
        parameters.Load(element);
    } catch (AssetLoadException& error) {
        error.AddMessage(
            "CustomCharacterBehavior::Load: can't load character behavior override parameters for " + name +
            ", " + address);
        throw;
    }
}
