#pragma once

#include "characters/combat/after_success_block_effect.h"
#include "characters/effects/character_effect_data.h"
#include "characters/effects/equipment_condition.h"

/// Strengthens the combo that follows a successful block, if he has blocked with the right thing.
class AfterBlockEffectInfo : public CharacterEffectInfo {
public:
    using CharacterEffectInfo::CharacterEffectInfo;

    void Load(const XmlNode& element) override;

    EffectKind Kind() const override { return EffectKind::AfterBlock; }
    CharacterParameterType ParameterType() const override { return CharacterParameterType::Unknown; }
    const EquipmentCondition& Condition() const { return condition; }
    /// A skill gives this much for each of its levels.
    const AfterSuccessBlockEffect& Effect() const { return effect; }

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;

private:
    EquipmentCondition condition;
    AfterSuccessBlockEffect effect;
};

class AfterBlockEffectData : public CharacterEffectData {
public:
    AfterBlockEffectData(const AfterBlockEffectInfo& info, std::int64_t level, EffectMagicType magic);

    /// After each successful block.
    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
    std::string Description() const override;
    std::string AdditionalDescription() const override;

private:
    EquipmentCondition condition;
    AfterSuccessBlockEffect info_effect;  // what the next level adds
    AfterSuccessBlockEffect effect;
};
