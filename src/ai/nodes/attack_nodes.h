#pragma once

#include "ai/nodes/character_nodes.h"

/// Orders an attack and runs for as long as that lasts. One that the fighter refuses is done at once.
class AICharacterAttackAction : public AICharacterAction {
protected:
    AIBehaviorStatus OnUpdate() override;

private:
    /// False when it is not to be.
    virtual bool start_attack() = 0;

    void let_go() final { owner->ResetAttack(); }
    void OnStart() final { status = owner->IsBattleReady() && start_attack() ? Running : Fail; }
};

/// "melee_attack": a combo of quick blows.
class AICharacterMeleeAttackAction : public AICharacterAttackAction {
public:
    void Load(const XmlNode& element) override;

private:
    bool start_attack() override;

    std::int32_t num_hits = -1;  // then any number that the fighter knows
};

/// "melee_power": one heavy blow.
class AICharacterMeleePowerAttackAction : public AICharacterAttackAction {
    bool start_attack() override;
};

/// "range_attack": a shot, if nothing stands in its way.
class AICharacterRangeAttackAction : public AICharacterAttackAction {
public:
    void Load(const XmlNode& element) override;

private:
    bool start_attack() override;

    float chance = 1;
    bool check_chance = true;
};

/// "jump_power": the heavy blow from afar, for those who leap with it. It first turns to the target, who may
/// get away meanwhile.
class AICharacterJumpPowerAttackAction : public AICharacterAttackAction {
public:
    void Load(const XmlNode& element) override;

private:
    bool start_attack() override;
    AIBehaviorStatus OnUpdate() override;
    bool can_jump() const;

    RangeFloat distance{1, 2};
    float chance = 1;
    bool has_jumped = false;
};

/// "stomp": the blow that hits all around.
class AICharacterStompAction : public AICharacterAction {
    void OnStart() override { owner->StartStompAttack(); }
    AIBehaviorStatus OnUpdate() override;
};

/// "look_to_target": it stands and keeps facing the target, without a time for ever.
class AICharacterLookToTargetAction : public AICharacterAction {
public:
    void Load(const XmlNode& element) override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;

    RangeFloat time_range{-1, -1};
    NodeTimer timer;
};

/// "flip": a somersault out of the target's reach. It is done when the flip begins.
class AICharacterFlipAction : public AICharacterInstantAction {
public:
    void Load(const XmlNode& element) override;

private:
    bool act() override;

    float chance = 1;
};
