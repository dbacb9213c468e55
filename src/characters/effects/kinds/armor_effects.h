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

class ArmorEffectData : public CharacterEffectData {
public:
    /// `amount` is that of the level.
    ArmorEffectData(const ArmorEffectInfo& info, float amount, EffectMagicType magic)
        : CharacterEffectData(info, magic), value(amount), info_value(info.Value()) {}

protected:
    float value;
    float info_value;  // what the next level adds
};

/// For each level, this part of the helmet's armour.
class HelmetArmorEffectInfo : public ArmorEffectInfo {
public:
    using ArmorEffectInfo::ArmorEffectInfo;

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;
};

class HelmetArmorEffectData : public ArmorEffectData {
public:
    using ArmorEffectData::ArmorEffectData;

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
    std::string Description() const override;
    std::string AdditionalDescription() const override;
};

/// As long as the body wears any armour. Only skills and masteries add more at higher levels.
class ArmorAddEffectInfo : public ArmorEffectInfo {
public:
    using ArmorEffectInfo::ArmorEffectInfo;

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
};

class ArmorAddEffectData : public ArmorEffectData {
public:
    using ArmorEffectData::ArmorEffectData;

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
    std::string Description() const override;
    std::string AdditionalDescription() const override;
};
