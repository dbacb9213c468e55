/*
 * Runs effects that strike a victim at intervals, and the poisonings and bleedings built on them.
 * An info object loads period and damage, and CreateData makes from it a running copy scaled by
 * level. ApplyEffect must first bind that copy to its victim; until then Update lets time pass but
 * deals nothing. After that Update counts frame time towards the next tick, and when the duration
 * is over it hands control to the end hook, which deals what is left of the total. Ticks and end
 * both go through hit, which keeps the running sum.
 */
#include "characters/effects/kinds/periodic_effect.h"

#include "characters/character_base.h"
#include "characters/effects/effect_lines.h"
#include "characters/stats/character_stats.h"
#include "core/assets/assets_manager.h"
#include "core/files/game_log.h"
#include "core/math/amounts.h"
#include "core/texts/localization.h"
#include "core/texts/xml_extensions.h"
#include "engine/scene/clock.h"

namespace {

constexpr float kDamageGrowthPerLevel = 0.05f;

// Keeps the period above 0, because total_of divides by it and Update would otherwise tick in each
// frame. NaN fails the comparison too and gets the default.
float checked_period(float seconds) {
    if (seconds > 0) return seconds;
    GameLog::Warning("PeriodicCharacterEffectInfo: a period must be above 0, the default is taken");
    return PeriodicCharacterEffectInfo::kUsualPeriod;
}

// Damage over the whole duration: ticks that fit in it, times damage per tick. For 30 seconds, a
// period of 5 and 2 a tick it is 30 * 2 / 5 = 12.
std::uint64_t total_of(const PeriodicDamageEffectInfo& info, std::uint64_t per_tick) {
    return Amounts::Whole(info.Duration() * static_cast<float>(per_tick) / info.Period());
}

// Gives an empty string for icons other than bleeding and poisoning; the info's Description relies
// on that to leave out the line break.
std::string damage_line(GUIBuffType buff, std::uint64_t damage, std::string_view period) {
    if (buff != GUIBuffType::Bleeding && buff != GUIBuffType::Poisoning) return {};
    return Localization::Format(
        buff == GUIBuffType::Bleeding ? "bleeding_effect_line" : "poisoning_effect_line",
        {std::to_string(damage), period});
}

}  // namespace

PeriodicCharacterEffectInfo::PeriodicCharacterEffectInfo(EffectSource source, ::EffectType type,
                                                         float seconds)
    : TimedCharacterEffectInfo(source, type), period(checked_period(seconds)) {}

void PeriodicCharacterEffectInfo::Load(const XmlNode& element) {
    TimedCharacterEffectInfo::Load(element);
    // The present period goes in as the fallback, and the result is checked again because the data
    // may hold 0 or less.
    period = checked_period(XmlExtensions::GetAttributeFloat(element, "period", period));
}

void PeriodicCharacterEffectData::Update() {
    if (IsEnded()) return;
    // The base class moves the timer, so the effect can end within this call; that is why IsEnded
    // is asked again below.
    TimedCharacterEffectData::Update();
    if (!stats) return;
    // In the last frame the end hook replaces the tick, even if a tick was due.
    if (IsEnded()) return onPeriodicEffectEnd(*stats);

    period_timer += engine::Clock::Delta();
    if (period_timer < period) return;
    // Subtracting instead of zeroing keeps the overshoot: with a period of 5 and a timer at 5.02,
    // the next wait starts at 0.02 and the rhythm does not drift.
    period_timer -= period;
    if (CanApply(*stats, inventory)) onTick(*stats);
}

void PeriodicCharacterEffectData::ApplyEffect(CharacterStats& victim, const Inventory* worn) {
    if (stats) return onTick(*stats);
    stats = &victim;
    inventory = worn;
    if (victim.Owner()) show(*victim.Owner());
}

void PeriodicCharacterEffectData::setEffectPeriod(float seconds) {
    period = seconds;
    // Time waited under the old period must not carry over: 4 seconds gathered towards 5 would
    // bring ticks in several successive frames under a new period of 1.
    period_timer = 0;
}

void PeriodicCharacterEffectData::show(CharacterBase& victim) const {
    if (GUIType() == GUIBuffType::Bleeding)
        victim.GenerateVFX("VFX/BleedingRight", "VFX/BleedingLeft", false);
    if (GUIType() != GUIBuffType::Poisoning) return;
    // The cloud is placed where the victim stands at this moment.
    AssetsManager::InstantiateAsync("VFX/PoisonCharacter", victim.Position());
    victim.GenerateVFX("VFX/PoisonRight", "VFX/PoisonLeft", false);
}

void PeriodicDamageEffectInfo::Load(const XmlNode& element) {
    PeriodicCharacterEffectInfo::Load(element);
    damage = XmlExtensions::GetAttributeUlong(element, "damage", damage);
    // Must follow the base Load, since total_of needs the loaded duration and period.
    total_damage = total_of(*this, damage);
}

// The two amounts are stored as given, without checking them against each other. A later Load
// works the total out anew.
void PeriodicDamageEffectInfo::SetDamage(std::uint64_t total, std::uint64_t per_tick) {
    total_damage = total;
    damage = per_tick;
}

std::shared_ptr<CharacterEffectData> PeriodicDamageEffectInfo::CreateData(std::int64_t level,
                                                                          EffectMagicType magic,
                                                                          CharacterGroup group) const {
    return std::make_shared<PeriodicDamageEffectData>(*this, level, magic, group);
}

std::string PeriodicDamageEffectInfo::Description() const {
    std::string line = damage_line(buff_type, damage, EffectLines::Exact(Period()));
    if (!line.empty()) line += "\n";
    return line + EffectLines::DurationBlock(Duration()) + " " + EffectLines::Text("seconds");
}

PeriodicDamageEffectData::PeriodicDamageEffectData(const PeriodicDamageEffectInfo& info, std::int64_t level,
                                                   EffectMagicType magic, CharacterGroup group)
    : PeriodicCharacterEffectData(info, magic),
      total_damage(info.TotalDamage()),
      damage(info.Damage()),
      character_group(group) {
    // Wounds from a manager keep the exact amounts set on the info, whatever the level.
    if (info.Source() == CharacterEffectInfo::EffectSource::Manager) return;
    // Level 1 gives a factor of 1 and level 3 gives 2 * 0.05 + 1 = 1.1, so 20 a tick becomes about
    // 22. The total is then derived from the converted tick damage, so that both agree.
    const float growth = (static_cast<float>(level) - 1) * kDamageGrowthPerLevel + 1;
    damage = Amounts::Whole(growth * static_cast<float>(damage));
    total_damage = total_of(info, damage);
}

// Update asks this before each periodic tick, so immunity gained while the poison runs holds back
// those ticks.
bool PeriodicDamageEffectData::CanApply(const CharacterStats& victim, const Inventory*) const {
    return GUIType() != GUIBuffType::Poisoning ||
           !victim.GetBoolParameterValue(CharacterParameterType::PoisonInvulnerability);
}

bool PeriodicDamageEffectData::Stack(const CharacterEffectData& newcomer) {
    const auto* other = like_this<PeriodicDamageEffectData>(newcomer);
    if (!other) return false;
    // An equal newcomer can at most lengthen the time; the wait for the next tick goes on
    // undisturbed.
    if (other->damage == damage && other->effectPeriod() == effectPeriod()) {
        renew(*other);
        return true;
    }
    // Periods may differ, so strengths are compared per second: 10 every 5 seconds is 2, and 6
    // every 2 seconds is 3. The merge settles the time alone; damage and period are taken over
    // below.
    const PeriodicDamageEffectData& stronger =
        merge(damage_a_second(), *other, other->damage_a_second()) ? *other : *this;
    damage = stronger.damage;
    setEffectPeriod(stronger.effectPeriod());
    return true;
}

std::string PeriodicDamageEffectData::Description() const {
    return damage_line(GUIType(), damage, EffectLines::Rounded(effectPeriod()));
}

void PeriodicDamageEffectData::onPeriodicEffectEnd(CharacterStats& victim) {
    // Ticks do not look at the total, so the sum dealt may pass it; without this comparison the
    // unsigned subtraction would wrap to a huge hit. With 10 of 12 dealt, 2 follow here.
    if (current_damage < total_damage) hit(victim, total_damage - current_damage);
}

void PeriodicDamageEffectData::hit(CharacterStats& victim, std::uint64_t amount) {
    // Without an owner nobody is hit, and the amount is not counted as dealt.
    if (!victim.Owner()) return;
    current_damage = Amounts::Add(current_damage, amount);
    const DamageType type = GUIType() == GUIBuffType::Poisoning ? DamageType::Poison : DamageType::Physical;
    victim.Owner()->EffectHit(Damage(type, amount, character_group));
}
