/*
 * Carries out three potion effects: more strength paid for with health, a weapon without weight,
 * and a cure for poison. Each info describes its effect and creates the running data, which then
 * acts through ApplyEffect. The first two last for a time and renew themselves when the same kind
 * is taken again, while the cure acts at once on the player's effects manager. The strength effect
 * also has a closing step, onEnd, which takes the health.
 */
#include "characters/effects/kinds/potion_effects.h"

#include <algorithm>

#include "characters/effects/effect_lines.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/amounts.h"
#include "core/texts/localization.h"
#include "core/texts/xml_extensions.h"

namespace {

std::string strength_line(std::string_view key, float strength, float reduce_hp) {
    return Localization::Format(key, {EffectLines::Percent(strength), EffectLines::Percent(reduce_hp)});
}

constexpr std::string_view kWeightlessKey = "weigthless_weapon_effect_line";

}  // namespace

void StrengthPotionEffectInfo::Load(const XmlNode& element) {
    TimedCharacterEffectInfo::Load(element);
    strength_percent = XmlExtensions::GetAttributeFloat(element, "strength_percent", strength_percent);
    reduce_hp_percent = XmlExtensions::GetAttributeFloat(element, "reduce_hp_percent", reduce_hp_percent);
}

// The bonus that strengthens the potion also softens its price: 0.5 with a bonus of 0.2 leaves
// 0.3. A bonus above the price stops at 0, so the end never turns into healing.
float StrengthPotionEffectInfo::ReduceHPPercent() const {
    return std::max(reduce_hp_percent - potion_bonus(), 0.0f);
}

// Level and group play no part here; the potion's strength comes from the info and the player's
// bonus.
std::shared_ptr<CharacterEffectData> StrengthPotionEffectInfo::CreateData(std::int64_t, EffectMagicType magic,
                                                                          CharacterGroup) const {
    return std::make_shared<StrengthPotionEffectData>(*this, magic);
}

std::string StrengthPotionEffectInfo::Description() const {
    return strength_line("strength_potion_effect_line", StrengthPercent(), ReduceHPPercent());
}

StrengthPotionEffectData::StrengthPotionEffectData(const StrengthPotionEffectInfo& info,
                                                   EffectMagicType magic)
    : TimedCharacterEffectData(info, magic),
      strength_percent(info.StrengthPercent()),
      reduce_hp_percent(info.ReduceHPPercent()) {
    // ApplyEffect finds the stat to raise through StatType(), so it has to be set before the
    // effect is applied.
    set_stat_type(PlayerStatType::Strength);
}

void StrengthPotionEffectData::ApplyEffect(CharacterStats& stats, const Inventory*) {
    // The gain is a share of the base stat, so a boosted value does not feed into it: 0.5 on a
    // base of 20 adds 10.
    const auto base = static_cast<float>(stats.GetStatBase(StatType()));
    stats.AddStatEffect(StatType(), Amounts::Whole(strength_percent * base));
}

bool StrengthPotionEffectData::Stack(const CharacterEffectData& newcomer) {
    const auto* other = like_this<StrengthPotionEffectData>(newcomer);
    // The running effect keeps its own percentages and takes at most a longer time from the
    // newcomer. Two potions therefore do not add their strength, and health is taken once, at the
    // common end.
    if (other) renew(*other);
    return other != nullptr;
}

std::string StrengthPotionEffectData::Description() const {
    return strength_line("strength_potion_buff_effect_line", strength_percent, reduce_hp_percent);
}

void StrengthPotionEffectData::onEnd() {
    // The share is taken from the health the player has at this moment, not from his maximum: 0.3
    // with 200 left costs 60. If there is no player object, nothing is taken.
    if (Player* const player = GamePlayer::Player())
        player->ReduceHP(Amounts::Whole(reduce_hp_percent * static_cast<float>(player->HP())), 0);
}

std::shared_ptr<CharacterEffectData> WeigthlessWeaponEffectInfo::CreateData(std::int64_t,
                                                                            EffectMagicType magic,
                                                                            CharacterGroup) const {
    return std::make_shared<WeigthlessWeaponEffectData>(*this, magic);
}

std::string WeigthlessWeaponEffectInfo::Description() const {
    return EffectLines::Text(kWeightlessKey) + "\n" + EffectLines::DurationBlock(Duration());
}

void WeigthlessWeaponEffectData::ApplyEffect(CharacterStats& stats, const Inventory*) {
    stats.IncParameter(ParameterType(), true);
}

// The strength potion shows the same icon, but the class check in like_this keeps the two apart,
// so each runs on its own timer.
bool WeigthlessWeaponEffectData::Stack(const CharacterEffectData& newcomer) {
    const auto* other = like_this<WeigthlessWeaponEffectData>(newcomer);
    if (other) renew(*other);
    return other != nullptr;
}

std::string WeigthlessWeaponEffectData::Description() const {
    return EffectLines::Text(kWeightlessKey);
}

std::shared_ptr<CharacterEffectData> RemovePoisonEffectInfo::CreateData(std::int64_t, EffectMagicType magic,
                                                                        CharacterGroup) const {
    return std::make_shared<RemovePoisonEffectData>(*this, magic);
}

std::string RemovePoisonEffectInfo::Description() const {
    return EffectLines::Text("remove_poison_effect_line");
}

void RemovePoisonEffectData::ApplyEffect(CharacterStats&, const Inventory*) {
    // Works on the player's own manager and ignores the stats passed in, so it cures the player
    // whoever those stats belong to.
    PlayerProfile::GamePlayer().PlayerEffectsManager().RemoveTimedBuff(GUIBuffType::Poisoning);
}
