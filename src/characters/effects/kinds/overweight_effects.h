#pragma once

#include "characters/effects/character_effect_data.h"

/// They only tell the player that he can't run or can't move; his stats are what holds him back.
class MovementLockEffectInfo : public CharacterEffectInfo {
public:
    using CharacterEffectInfo::CharacterEffectInfo;

    EffectKind Kind() const override { return EffectKind::Constant; }
    CharacterParameterType ParameterType() const override { return CharacterParameterType::Unknown; }
    GUIBuffType GUIType() const override {
        return Source() == EffectSource::Weight ? GUIBuffType::Overweight : GUIBuffType::Unknown;
    }

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;
};

class NoRunEffectInfo : public MovementLockEffectInfo {
public:
    using MovementLockEffectInfo::MovementLockEffectInfo;
};

class NoMoveEffectInfo : public MovementLockEffectInfo {
public:
    using MovementLockEffectInfo::MovementLockEffectInfo;

    /// No hit can cause it, whatever the data say.
    void Load(const XmlNode&) override {}
};

class MovementLockEffectData : public CharacterEffectData {
public:
    using CharacterEffectData::CharacterEffectData;

    void ApplyEffect(CharacterStats&, const Inventory*) override {}
    std::string Description() const override;
};
