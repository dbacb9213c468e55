#pragma once

#include <span>
#include <vector>

#include "ai/controllers/ai_base.h"
#include "characters/character_types.h"
#include "characters/i_interactable.h"
#include "core/texts/ranges.h"
#include "events/event.h"
#include "rules/movement_mode.h"

/// The mind of an enemy with a body. It remembers whom the enemy fights and where it is going, and turns the
/// words of the tree's nodes into orders for the fighter. Without a fighter, orders do nothing.
class AICharacter : public AIBase {
public:
    enum class MoveState { Unknown, Ready, Moving, Wait, Done };
    enum class ActionState { Unknown, Ready, Start, Doing, Done };

    void Init() override;
    /// The tree, then the mods, then the minions.
    void Update() override;
    void Signal(CharacterBase* sender, AISignalType signal) override;
    void OnAIDestroy() override { connections.DisconnectAll(); }

    // The fighter.
    CharacterBase* CurrentCharacter() const override;
    void SetCurrentCharacter(CharacterBase* fighter) override;
    bool IsDead() const override;
    std::uint64_t HP() const override;
    double HPPercent() const override;
    Vec3 Position() const override;
    Vec3 Direction() const override;
    Vec3 CurrentDirection() const override;
    bool IsHidden() const;
    float WallRadius() const;
    float AttackDistance() const;
    float AttackDistanceSqr() const;
    float MaxAttackDistance() const;
    virtual int MaxComboHits() const;
    bool IsTargetVisible(const CharacterBase* target, bool ignore_characters) const override;
    int FindTargets(float distance, std::span<CharacterBase*> targets);
    float DistanceToTarget(const CharacterBase& target) const;

    void Teleport(Vec3 position, Vec3 look_direction, bool override_default_position) override;
    void SetDirection(Vec3 direction);
    void SetStartHidden(bool hidden, int variant = 0, bool use_teleport_effect = false,
                        float start_delay = 0);
    void Idle();
    void ForceDie() override;

    // Its post, and how near counts as there.
    Vec3 DefaultPosition() const override { return default_position; }
    void SetDefaultPosition(Vec3 position) { default_position = position; }
    float DefaultPositionDistance() const { return default_position_distance; }
    void SetDefaultPositionDistance(float distance);

    // What it deals with: ai_character_moves.cpp
    /// Who sent the last signal that it followed.
    CharacterBase* InteractedCharacter() const;
    virtual IInteractable* Interactable() const { return interactable; }
    void SetInteractable(IInteractable* target) { interactable = target; }
    void ClearInteractable() { interactable = nullptr; }
    /// Makes it the goal of the next move and action too.
    virtual void SetInteraction(IInteractable& target);
    void SetAction(IInteractable* target) { actionData = {ActionState::Ready, target}; }
    void onAction(ActionResult result);
    void ResetAction();

    // Where it goes: ai_character_moves.cpp. Callbacks may come inside the call.
    /// The goal of the next move. The target may be null.
    void SetInteractionSetup(IInteractable* target, const InteractionSetup& setup);
    const InteractionSetup& GetInteractionSetup() const { return move_data.Setup; }
    IInteractable* GetInteractionTarget() const { return move_data.InteractableTarget; }
    MoveState moveState() const { return move_data.State; }
    /// It has a goal for which it has not set out yet.
    bool IsMoveReady() const { return moveState() == MoveState::Ready || moveState() == MoveState::Wait; }
    /// After the target, or without one to the setup's position. The callback of a move that this one
    /// replaces hears `Stop`.
    void MoveTo(IInteractable* target, InteractionSetup setup, MovementMode mode, OnAutoMovementEnd callback);
    /// Leaves the goal and the move state alone.
    void MoveTo(Vec3 point, OnAutoMovementEnd callback, MovementMode mode);
    void SetMove(Vec3 move_direction, Vec3 look_direction, MovementMode mode);
    void WaitMove();
    void ResumeMove();
    /// It stops and forgets its goal.
    void ResetMove();
    void CalculatePathLength(Vec3 from, Vec3 to, const OnPathLengthCalculated& callback) const;

    // Whom it fights: ai_character_battle.cpp
    CharacterBase* BattleTarget() const;
    /// Zero without a target.
    Vec3 BattleTargetPosition() const;
    bool IsBattleTargetArePlayer() const;
    bool IsBattleReady() const { return is_battle_ready; }
    /// Null only ends the readiness: the target stays.
    void SetBattleTarget(CharacterBase* target);
    /// Makes the target the goal of the next move.
    void SetBattleMove();
    void ClearBattleTarget();
    virtual void EndBattle();

    /// It joins the target's battle, and leaves it.
    void SetBattle();
    void LeaveBattle();
    /// It takes its stance, and drops it.
    virtual void StartBattle(Vec3 move_direction, Vec3 look_direction);
    virtual void OffBattleMode();
    /// One frame's step in its stance.
    void BattleMove(Vec3 move_direction);
    void BattleMove(Vec3 move_direction, Vec3 look_direction);
    void BattleLookToTarget();
    /// Its slot on the ring around the target.
    void UpdateBattlePosition();
    void ResetBattlePosition();
    bool HasBattlePosition() const;
    Vec3 BattlePosition() const;

    void StartMeleeAttack(int num_hits, bool is_power_attack);
    void StartStompAttack();
    /// False when it has nothing to shoot, or at nobody.
    bool StartRangeAttack();
    /// From the order on: a beast first turns to its target.
    bool IsAttackInProgress() const override { return is_attack_in_progress; }
    void ResetAttack() { is_attack_in_progress = false; }
    /// Only humans have a guard.
    virtual void StartBlock() {}
    virtual void EndBlock() {}

    // Its helpers: ai_character_minions.cpp
    /// The gesture. Whether anybody comes is up to the kind of controller.
    void CallMinions();
    int LiveMinions() const { return static_cast<int>(live_minions.size()); }

protected:
    void onSignal(AISignalType signal) override;
    /// False without a battle target.
    bool is_target_within(float distance) const;

    /// In a ring: the first in the next step, the others each after a delay.
    void instantiateMinionsAround(int count, engine::SceneObject& target, Vec3 target_look_direction,
                                  RangeFloat distance, RangeFloat delay);
    /// None comes where the player could not walk.
    void instantiateMinion(Vec3 position, Vec3 look_at);

    engine::Ref<CharacterBase> character;
    GameEvent::EventConnections connections;

private:
    struct MoveData {
        MoveState State = MoveState::Unknown;
        InteractionSetup Setup;
        engine::Ref<IInteractable> InteractableTarget;
        OnAutoMovementEnd Callback;
    };
    struct ActionData {
        ActionState State = ActionState::Unknown;
        engine::Ref<IInteractable> Interactable;
    };
    struct MinionSpawnData {
        Vec3 Position{0};
        engine::Ref<engine::SceneObject> LookTarget;
        float Delay = 0;  // seconds left
    };

    void on_move_end(AutoMovementResult result);
    OnActionResult on_attack_start();
    void update_minions();

    Vec3 default_position{0};
    float default_position_distance = 0.1f;
    engine::Ref<IInteractable> interactable;
    engine::Ref<CharacterBase> interactedCharacter;
    MoveData move_data;
    ActionData actionData;

    engine::Ref<CharacterBase> battle_target;
    bool is_battle_ready = false;
    bool is_attack_in_progress = false;

    std::vector<MinionSpawnData> minion_spawn_data;
    std::vector<engine::Ref<AIBase>> live_minions;
};
