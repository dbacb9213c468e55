#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "characters/effects/effect_data_list.h"
#include "core/assets/document_icon.h"

enum class ShrineCardType : std::int32_t { Gold, Blood, Earth, Fate, Fire, Iron, Nature, Rock, Sky, Count };

/// What the data say of a card that shrines offer.
class ShrineCard {
public:
    /// The element "Card". Throws an AssetLoadException.
    void Load(const XmlNode& element);

    ShrineCardType CardType() const { return card_type; }
    /// In the player's language.
    std::string Title() const;
    /// Null until it is loaded.
    const engine::Asset<engine::Sprite>& Icon() const { return icon.Sprite(); }
    /// Of the points that show its level.
    Color PointColor() const { return point_color; }

    /// One for each level: its whole effect, not what it adds.
    const EffectDataList& Effects() const { return effects; }
    /// Null for level 0. The last effect also serves the levels above it.
    EffectDataList::Effect GetLevelEffect(std::int32_t level) const;

    /// `Gold` for an unknown word.
    static ShrineCardType GetCardType(std::string_view text);

private:
    ShrineCardType card_type = ShrineCardType::Gold;
    std::string title_key;
    DocumentIcon icon;
    Color point_color{1, 0, 0, 1};
    EffectDataList effects;
};
