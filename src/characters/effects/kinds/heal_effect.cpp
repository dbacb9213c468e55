/*
 * Restores health to the owner of the stats it is applied to. The info loads a base amount, and
 * for potions works the player's present stats into it on each call of Value(). The data object
 * calls it once when created, so later changes in those stats don't alter an effect already made,
 * while a description from the info follows them.
 */
#include "characters/effects/kinds/heal_effect.h"

#include "characters/character_base.h"
#include "characters/effects/effect_lines.h"
#include "characters/game_player.h"
#include "characters/stats/character_stats.h"
#include "core/math/utils_math.h"
#include "core/texts/xml_extensions.h"
#include "rules/balance/game_variables.h"

void HealEffectInfo::Load(const XmlNode& element) {
    CharacterEffectInfo::Load(element);
    value = XmlExtensions::GetAttributeUlong(element, "value", 1);
}

std::uint64_t HealEffectInfo::Value() const {
    if (Source() != EffectSource::Potion) return value;

    using enum CharacterParameterType;
    const CharacterStats& player = PlayerProfile::GamePlayer().PlayerStats();
    const std::uint64_t intelligence = player.GetStat(PlayerStatType::Intelligence);
    const float more =
        GameVariables::Stats.PotionHealEffectAddedByIntelligence * static_cast<float>(intelligence) +
        player.GetFloatParameterValue(PotionsHealing) + player.GetFloatParameterValue(PotionsEffectAdd) +
        player.GetFloatParameterValue(AdditionalHealing);
    // Intelligence counts twice: as part of the percentage and as a flat amount on top, so 10
    // points add 10 health beyond the percentage.
    return UtilsMath::AddPercentToUlong(value, more) + intelligence;
}

std::shared_ptr<CharacterEffectData> HealEffectInfo::CreateData(std::int64_t, EffectMagicType magic,
                                                                CharacterGroup) const {
    return std::make_shared<HealEffectData>(*this, magic);
}

std::string HealEffectInfo::Description() const {
    return EffectLines::Line("heal_effect_line", std::to_string(Value()));
}

HealEffectData::HealEffectData(const HealEffectInfo& info, EffectMagicType magic)
    : CharacterEffectData(info, magic), value(info.Value()) {}

void HealEffectData::ApplyEffect(CharacterStats& stats, const Inventory*) {
    // Stats without an owner are left alone.
    if (CharacterBase* const owner = stats.Owner()) owner->Heal(value);
}
