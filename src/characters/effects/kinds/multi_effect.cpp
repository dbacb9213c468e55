/*
 * Loads a group of effects, makes data for them and joins their descriptions, leaving the work
 * itself to the lists.
 */
#include "characters/effects/kinds/multi_effect.h"

#include "core/assets/asset_load_exception.h"

namespace {

// Ends each part with a blank line, the last too; an empty list gives an empty text.
std::string paragraphs(const auto& effects) {
    std::string text;
    for (const auto& effect : effects) text += effect->Description() + "\n\n";
    return text;
}

}  // namespace

void MultiEffectInfo::Load(const XmlNode& element) {
    try {
        // The parts take over the source of the whole.
        effects.Load(element, Source());
    } catch (AssetLoadException& error) {
        error.AddMessage("MultiEffectInfo::Load: unable load effects");
        // Rethrows the same exception, with the message just added.
        throw;
    }
}

std::shared_ptr<CharacterEffectData> MultiEffectInfo::CreateData(std::int64_t level, EffectMagicType magic,
                                                                 CharacterGroup group) const {
    return std::make_shared<MultiEffectData>(*this, level, magic, group);
}

std::string MultiEffectInfo::Description() const {
    return paragraphs(effects);
}

std::string MultiEffectData::Description() const {
    return paragraphs(effects);
}
