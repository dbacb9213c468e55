#pragma once

#include "characters/effects/character_effect_data.h"

/// Common to all effects that run out.
class TimedCharacterEffectInfo : public CharacterEffectInfo {
public:
    static constexpr float kUsualDuration = 30;

    TimedCharacterEffectInfo(EffectSource source, ::EffectType type, float seconds = kUsualDuration)
        : CharacterEffectInfo(source, type), duration(seconds) {}

    void Load(const XmlNode& element) override;

    EffectKind Kind() const override { return EffectKind::Timed; }
    /// In seconds. A potion lasts longer for a clever player.
    float Duration() const;
    void SetDuration(float seconds) { duration = seconds; }

protected:
    /// What the player's skills add to the strength of a potion; 0 for any other source.
    float potion_bonus() const;

private:
    float duration;
};

class TimedCharacterEffectData : public CharacterEffectData {
public:
    TimedCharacterEffectData(const TimedCharacterEffectInfo& info, EffectMagicType magic)
        : CharacterEffectData(info, magic), duration(info.Duration()) {}

    void Update() override;
    bool IsEnded() const override { return timer > duration; }
    float RemainSeconds() const override;
    float TimePercent() const override;

    bool CanStack() const override { return true; }

protected:
    /// Once, when its time is up; not when it is taken away.
    virtual void onEnd() {}

    float effectDuration() const { return duration; }
    /// It begins anew.
    void setEffectDuration(float seconds);
    void resetTimer() { timer = 0; }

    /// The newcomer, if it is of this class and shares the icon, and if this one still runs; else null.
    template <class Like>
    const Like* like_this(const CharacterEffectData& newcomer) const {
        return IsEnded() || newcomer.GUIType() != GUIType() ? nullptr : dynamic_cast<const Like*>(&newcomer);
    }
    /// For a newcomer of the same strength: the longer time counts.
    void renew(const TimedCharacterEffectData& newcomer);
    /// For one of another strength, each given for a second. Whichever has more left goes on, and the rest of
    /// the other becomes time, up to one full duration. True when the newcomer's strength counts from now on.
    bool merge(float strength, const TimedCharacterEffectData& newcomer, float its_strength);

private:
    float timer = 0;  // seconds gone
    float duration;
};
