/*
 * Reads one card from its XML element and picks the effect that belongs to a level. Icon, colour
 * and title are optional and keep their earlier values when absent, while the effects are read
 * every time.
 */
#include "levels/aids/shrine_card.h"

#include <algorithm>

#include "characters/effects/effect_list.h"
#include "core/texts/localization.h"
#include "core/texts/unicode.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "levels/level_documents.h"

using namespace XmlExtensions;

void ShrineCard::Load(const XmlNode& element) {
    LevelDocuments::ExpectTag(element, "Card", "ShrineCard::Load: wrong xml tag: ");
    card_type = GetCardType(GetAttributeString(element, "type"));
    if (const XmlNode* node = Find(element, "Icon")) icon.Load(*node, "ShrineCard");
    if (const XmlNode* node = Find(element, "PointColor"))
        point_color = LevelDocuments::ParseHtmlColor(GetValueString(*node)).value_or(point_color);
    if (const XmlNode* node = Find(element, "Title")) title_key = Unicode::ToLower(GetValueString(*node));

    try {
        EffectList list;
        list.Load(element, EffectList::EffectSource::Card);
        effects =
            list.CreateDataList(0, CharacterEffectInfo::EffectMagicType::Simple, CharacterGroup::Unknown);
    } catch (AssetLoadException& error) {
        // The card's type was read at the start, so the message can say which card failed. The
        // same exception then goes on to the caller.
        error.AddMessage("ShrineCard::Load:: unable load effects for card " +
                         std::string(engine::EnumText(card_type)));
        throw;
    }
}

std::string ShrineCard::Title() const {
    return Localization::Translated(title_key);
}

EffectDataList::Effect ShrineCard::GetLevelEffect(std::int32_t level) const {
    // With 2 effects, level 3 gives min(3, 2) = 2 and so the effect at index 1. An empty list
    // gives null at any level.
    const std::int32_t number = std::min(level, effects.NumEffects());
    return number > 0 ? effects.GetEffect(number - 1) : nullptr;
}

ShrineCardType ShrineCard::GetCardType(std::string_view text) {
    const auto type = Words::Parse<ShrineCardType>(text);
    // Count is the size of arrays indexed by type, so as a card it would point past their end.
    return type && type != ShrineCardType::Count ? *type : ShrineCardType::Gold;
}
