#pragma once

#include "characters/states/character_battle_state.h"
#include "characters/states/stun_states.h"

class BeastAI;

/// A beast lies on the ground, and is free when it has got up.
class BeastKnockdownState : public StunState {
public:
    explicit BeastKnockdownState(BeastAI& owner);

    bool IsOnHisFeet() const override;

protected:
    engine::AnimatorKey stateVarId() const override;

private:
    int stun_animator_layer;
};

/// What the stances of all beasts tell the animator. Variant k of a combo strikes k + 1 times.
class BeastStanceState : public CharacterBattleState {
public:
    BeastStanceState(BeastAI& owner, engine::SceneObject* bone);

    void Start() override;

protected:
    bool can_act() const;
    void show_steps();
    void flinch(HitType hit_type) const;

    BeastAI& beast;
};

/// The stance of those who stand upright. They strike at once, turn while they do, and no blow stops theirs.
class BeastBattleState : public BeastStanceState {
public:
    using BeastStanceState::BeastStanceState;

    void ComboHit(int num_hits) override;
    void PowerAttack() override { ComboHit(3); }
    void RecieveHit(CharacterBase* from, HitType hit_type) override;

    /// At once, also in the middle of a blow.
    void End() override;
    void Update() override;

private:
    void turn(Vec3 direction);
};

/// The stance of those who bite: they turn to their target first, and then strike straight ahead. A blow that
/// comes early enough stops theirs.
class TurnAndAttackState : public BeastStanceState {
public:
    explicit TurnAndAttackState(BeastAI& owner) : BeastStanceState(owner, nullptr) {}

    void ComboHit(int num_hits) override { order_attack(num_hits - 1); }
    void RecieveHit(CharacterBase* from, HitType hit_type) override;

    void Start() override;
    void End() override;
    void Update() override;

protected:
    /// Nothing while another attack runs.
    void order_attack(int animation_variant);
    /// Of the attack that was ordered last.
    int variant() const { return ordered_variant; }

    /// Whether it follows its target during this attack.
    virtual bool turns_in_attack() const { return true; }
    /// Where it turns before an attack.
    virtual Vec3 aim() const;
    /// It faces its target.
    virtual void begin_blow();
    virtual void show_hit(HitType hit_type) { flinch(hit_type); }

private:
    int ordered_variant = 0;
    bool is_attack_after_turn = false;
};
