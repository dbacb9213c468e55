/*
 * Keeps the clock for effects that run out and settles what happens when two of them meet. The
 * info computes the duration, which for potions depends on the player, and the data copies it at
 * creation and counts up to it. Subclasses choose between renew for equal strengths and merge for
 * different ones; both restart the clock through setEffectDuration.
 */
#include "characters/effects/kinds/timed_effect.h"

#include <algorithm>
#include <cmath>

#include "characters/game_player.h"
#include "core/texts/xml_extensions.h"
#include "engine/scene/clock.h"
#include "rules/balance/game_variables.h"

void TimedCharacterEffectInfo::Load(const XmlNode& element) {
    CharacterEffectInfo::Load(element);
    duration = XmlExtensions::GetAttributeFloat(element, "duration", duration);
}

// Worked out anew at each call, so a description follows the player's present stats. With 30
// seconds, intelligence 10, 0.02 a point and 0.1 from the parameter, it is 30 * (0.2 + 1 + 0.1) =
// 39.
float TimedCharacterEffectInfo::Duration() const {
    if (Source() != EffectSource::Potion) return duration;
    const CharacterStats& player = PlayerProfile::GamePlayer().PlayerStats();
    const auto intelligence = static_cast<float>(player.GetStat(PlayerStatType::Intelligence));
    return duration *
           (GameVariables::Stats.PotionDurationPercentAddedByIntelligence * intelligence + 1 +
            player.GetFloatParameterValue(CharacterParameterType::AdditionalPotionsDurationPercent));
}

float TimedCharacterEffectInfo::potion_bonus() const {
    if (Source() != EffectSource::Potion) return 0;
    return PlayerProfile::GamePlayer().PlayerStats().GetFloatParameterValue(
        CharacterParameterType::PotionsEffectAdd);
}

void TimedCharacterEffectData::Update() {
    if (IsEnded()) return;
    timer += engine::Clock::Delta();
    // The check at the top returns once the time is over, so this line is reached with an ended
    // timer a single time, and onEnd is not repeated.
    if (IsEnded()) onEnd();
}

float TimedCharacterEffectData::RemainSeconds() const {
    return std::max(duration - timer, 0.0f);
}

float TimedCharacterEffectData::TimePercent() const {
    // Runs from 1 down to 0; the test avoids dividing by a duration of 0.
    return duration > 0 ? RemainSeconds() / duration : 0;
}

void TimedCharacterEffectData::setEffectDuration(float seconds) {
    duration = seconds;
    resetTimer();
}

void TimedCharacterEffectData::renew(const TimedCharacterEffectData& newcomer) {
    // With 20 seconds left, a newcomer of 25 restarts the clock at 25, while one of 15 changes
    // nothing.
    if (RemainSeconds() < newcomer.duration) setEffectDuration(newcomer.duration);
}

bool TimedCharacterEffectData::merge(float strength, const TimedCharacterEffectData& newcomer,
                                     float its_strength) {
    // Strength times time left is what each has still to give. At 2 a second for 12 seconds
    // against 3 for 10, it is 24 against 30: the newcomer wins, 24 / 3 = 8 seconds are added, and
    // 18 remain unless its duration is shorter.
    const float left = strength * RemainSeconds(), its_left = its_strength * newcomer.RemainSeconds();
    // Sizes are compared without sign, so that a strong slowing can win over a weak speeding up.
    // With opposite signs the extra time is negative and shortens the winner. On a tie the running
    // effect stays.
    const bool is_stronger = std::abs(its_left) > std::abs(left);
    const TimedCharacterEffectData& stronger = is_stronger ? newcomer : *this;
    const float extra = is_stronger ? left / its_strength : its_left / strength;
    setEffectDuration(std::min(stronger.duration, stronger.RemainSeconds() + extra));
    return is_stronger;
}
