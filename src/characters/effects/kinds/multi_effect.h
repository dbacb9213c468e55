#pragma once

#include "characters/effects/effect_list.h"

/// Stands for several effects. A manager keeps only its parts, and each of them stacks and ends by itself.
class MultiEffectInfo : public CharacterEffectInfo {
public:
    using CharacterEffectInfo::CharacterEffectInfo;

    /// Only its block "Effects"; it has no values of its own.
    void Load(const XmlNode& element) override;

    EffectKind Kind() const override { return EffectKind::MultiEffect; }
    CharacterParameterType ParameterType() const override { return CharacterParameterType::Unknown; }
    const EffectList& Effects() const { return effects; }

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;

protected:
    EffectList effects;
};

class MultiEffectData : public CharacterEffectData {
public:
    MultiEffectData(const MultiEffectInfo& info, std::int64_t level, EffectMagicType magic,
                    CharacterGroup group)
        : CharacterEffectData(info, magic), effects(info.Effects().CreateDataList(level, magic, group)) {}

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override {
        effects.ApplyEffects(stats, inventory);
    }
    std::string Description() const override;
    const EffectDataList* Effects() const override { return &effects; }

private:
    EffectDataList effects;
};
