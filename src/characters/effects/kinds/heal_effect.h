/*
 * Declares an instant heal: the info holds the loaded amount and makes data objects, each of which
 * keeps the amount worked out at its creation and gives it to the character on applying.
 */
#pragma once

#include "characters/effects/character_effect_data.h"

/// Gives back health at once.
class HealEffectInfo : public CharacterEffectInfo {
public:
    using CharacterEffectInfo::CharacterEffectInfo;

    void Load(const XmlNode& element) override;

    EffectKind Kind() const override { return EffectKind::Instant; }
    // Health is given through the owner, so no parameter is named.
    CharacterParameterType ParameterType() const override { return CharacterParameterType::Unknown; }
    /// A potion heals a clever player more.
    std::uint64_t Value() const;

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;

private:
    // Before the bonuses for potions.
    std::uint64_t value = 1;
};

class HealEffectData : public CharacterEffectData {
public:
    HealEffectData(const HealEffectInfo& info, EffectMagicType magic);

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;

private:
    std::uint64_t value;
};
