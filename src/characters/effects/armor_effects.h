#pragma once

#include "characters/effects/character_effect_data.h"

/// Effects that add armour because of what is worn.
class ArmorEffectInfo : public CharacterEffectInfo {
public:
    using CharacterEffectInfo::CharacterEffectInfo;

    void Load(const XmlNode& element) override;

    EffectKind Kind() const override { return EffectKind::Constant; }
    CharacterParameterType ParameterType() const override { return CharacterParameterType::Armor; }
    float Value() const { return value; }

private:
    float value = 0.1f;
};

/// For each level, this part of the helmet's armour.
class HelmetArmorEffectInfo : public ArmorEffectInfo {
public:
    using ArmorEffectInfo::ArmorEffectInfo;

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
};

class HelmetArmorEffectData : public CharacterEffectData {
public:
    HelmetArmorEffectData(const HelmetArmorEffectInfo& info, std::int64_t level, EffectMagicType magic);

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;

private:
    float value;
    float info_value;  // what the next level adds
};

/// As long as the body wears any armour. Only skills and masteries add more at higher levels.
class ArmorAddEffectInfo : public ArmorEffectInfo {
public:
    using ArmorEffectInfo::ArmorEffectInfo;

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
};

class ArmorAddEffectData : public CharacterEffectData {
public:
    ArmorAddEffectData(const ArmorAddEffectInfo& info, std::int64_t level, EffectMagicType magic);

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;

private:
    float info_value;  // what the next level adds
    float value;
};
