#pragma once

#include "characters/effects/kinds/timed_effect.h"

class CharacterBase;

/// Common to effects that act again and again until they run out.
class PeriodicCharacterEffectInfo : public TimedCharacterEffectInfo {
public:
    static constexpr float kUsualPeriod = 5;

    /// A period must be above 0; any other is logged, and the usual one is taken.
    PeriodicCharacterEffectInfo(EffectSource source, ::EffectType type, float seconds);

    void Load(const XmlNode& element) override;

    float Period() const { return period; }

private:
    float period;
};

class PeriodicCharacterEffectData : public TimedCharacterEffectData {
public:
    PeriodicCharacterEffectData(const PeriodicCharacterEffectInfo& info, EffectMagicType magic)
        : TimedCharacterEffectData(info, magic), period(info.Period()) {}

    /// At most one tick a frame.
    void Update() override;
    /// The first time it only takes hold of its victim and shows that; afterwards it is a tick.
    void ApplyEffect(CharacterStats& victim, const Inventory* worn) override;

protected:
    virtual void onTick(CharacterStats& victim) = 0;
    virtual void onPeriodicEffectEnd(CharacterStats&) {}

    float effectPeriod() const { return period; }
    /// The wait for the next tick begins anew.
    void setEffectPeriod(float seconds);

private:
    void show(CharacterBase& victim) const;

    float period;
    float period_timer = 0;
    CharacterStats* stats = nullptr;  // they outlive the manager that keeps this effect
    const Inventory* inventory = nullptr;
};

/// A poisoning, or the loss of blood from a wound. What the ticks have left of its total comes at its end.
class PeriodicDamageEffectInfo : public PeriodicCharacterEffectInfo {
public:
    PeriodicDamageEffectInfo(EffectSource source, ::EffectType type, GUIBuffType buff,
                             float seconds = kUsualPeriod)
        : PeriodicCharacterEffectInfo(source, type, seconds), buff_type(buff) {}

    void Load(const XmlNode& element) override;

    CharacterParameterType ParameterType() const override { return CharacterParameterType::Unknown; }
    GUIBuffType GUIType() const override { return buff_type; }
    std::uint64_t TotalDamage() const { return total_damage; }
    std::uint64_t Damage() const { return damage; }  // of a tick at level 1
    void SetDamage(std::uint64_t total, std::uint64_t per_tick);

    /// Each level above the first adds a twentieth, except for the wounds that a manager makes.
    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;

private:
    std::uint64_t total_damage = 1, damage = 1;
    GUIBuffType buff_type;
};

class PeriodicDamageEffectData : public PeriodicCharacterEffectData {
public:
    PeriodicDamageEffectData(const PeriodicDamageEffectInfo& info, std::int64_t level, EffectMagicType magic,
                             CharacterGroup group);

    /// Not a poison on somebody who is immune.
    bool CanApply(const CharacterStats& victim, const Inventory* worn) const override;
    bool CanStack() const override { return GUIType() != GUIBuffType::Unknown; }
    bool Stack(const CharacterEffectData& newcomer) override;
    std::string Description() const override;

private:
    void onTick(CharacterStats& victim) override { hit(victim, damage); }
    void onPeriodicEffectEnd(CharacterStats& victim) override;
    void hit(CharacterStats& victim, std::uint64_t amount);
    float damage_a_second() const { return static_cast<float>(damage) / effectPeriod(); }

    std::uint64_t total_damage, damage;
    std::uint64_t current_damage = 0;  // dealt so far
    CharacterGroup character_group;    // the attacker's
};
