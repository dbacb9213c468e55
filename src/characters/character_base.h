#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "characters/character_types.h"
#include "characters/combat/after_success_block_effect.h"
#include "characters/combat/character_battle.h"
#include "characters/combat/hit_detection_parameters.h"
#include "characters/i_interactable.h"
#include "characters/movement/character_body.h"
#include "core/texts/ranges.h"
#include "events/event.h"
#include "rules/ai_settings.h"
#include "rules/damage.h"
#include "rules/movement_mode.h"

class AutoMovement;
class BinaryUnit;
class CharacterBattleState;
class CharacterEffectData;
class CharacterEffectsManager;
class CharacterHeadMessagesController;
class CharacterLayerAnimatorController;
class CharacterShadow;
class CharacterState;
class CharacterStats;
class CharacterStun;
class EffectDataList;
class EffectList;
class HitDetection;
class HitInfo;
class ICharacterChest;
class Inventory;
class Weapon;
class WeaponData;
struct AttackSpeeds;
enum class CharacterSoundMaterial : std::int32_t;
enum class HumanSlotType : std::int32_t;
enum class ItemSoundMaterial : std::int32_t;
enum class SoundType : std::int32_t;
namespace AIManager {
enum class FindEnemyMode;
}
namespace engine {
class Animator;
}

/// Whoever fights in a level: the hero, a bandit, a rat. He is in one state at a time; the controls or his
/// mind give him orders, and the events of his clips time his blows. A kind binds its numbers in `onAwake`,
/// adds its states in `Created` and answers the virtual questions in its own way.
///
/// Each group of operations below names the file that holds it.
class CharacterBase : public CharacterBody, public IInteractable {
public:
    CharacterBase();
    ~CharacterBase() override;

    // Who he is: character_base.cpp
    std::uint16_t CharacterId() const { return character_id; }
    void SetCharacterId(std::uint16_t id) { character_id = id; }
    virtual CharacterGroup Group() const { return CharacterGroup::Enemy; }
    CharacterStats& Stats() const { return *stats; }
    std::uint64_t CharacterLevel() const;
    virtual void SetLevel(std::uint64_t level);
    virtual void SetLevelSettings(std::string_view /*level_settings_name*/) {}
    std::uint64_t KillExperience() const;
    virtual std::uint64_t CharacterArmor() const { return 0; }
    bool HasPoisonInvulnerability() const;
    virtual bool IsTired() const { return false; }
    void SetSignalSettings(const CharacterSignalSettings& settings) { signal_settings = settings; }
    GameEvent::Event<>& GetEvent(CharacterCallback type) { return event(type); }

    // What acts on him and what he carries: character_base.cpp
    void AddEffect(const std::shared_ptr<CharacterEffectData>& effect);
    void AddAdditionalEffects(const EffectList& effects);
    void RemoveAdditionalEffects(const EffectList& effects);
    void RemoveLevelEffects();
    void AddAfterBlockEffect(const AfterSuccessBlockEffect& effect) { successBlockEffect.AddEffect(effect); }
    void ClearAfterBlockEffect() { successBlockEffect.Clear(); }
    virtual Inventory* GetInventory() const { return nullptr; }
    virtual void AddInventoryList(std::string_view /*list_name*/, const RangeUlong& /*level_range*/) {}
    virtual void OnInventoryCreated() {}
    virtual void SaveInventory(BinaryUnit&) {}
    virtual void LoadInventory(BinaryUnit&) {}
    void SetChest(ICharacterChest* carried);
    bool HasChest() const { return chest; }
    void SaveChest(BinaryUnit& unit) const;
    void LoadChest(BinaryUnit& unit);

    // Life and death: combat/character_health.cpp
    std::uint64_t HP() const { return current_hp; }
    std::uint64_t MaxHP() const;
    double HPPercent() const { return hp_percent; }  // 1 for all of it
    virtual bool IsDead() const { return current_hp == 0; }
    void SetHP(std::uint64_t hp);
    /// Any share above 0 leaves him alive.
    void SetHPPercent(double percent);
    virtual void AddHP(std::uint64_t value);
    virtual void Heal(std::uint64_t value) { AddHP(value); }
    virtual void ReduceHP(std::uint64_t delta, std::uint64_t min_value);
    /// A god keeps his last point of health.
    virtual bool IsGodMode() const { return false; }
    virtual void SetGodModeState(bool) {}
    void Die();
    /// He lies there at once.
    void ForceDie();
    /// He died before the game was loaded: his fall is not heard, and his death doesn't count again.
    void MarkRestored() { is_restored = true; }
    bool IsRestored() const { return is_restored; }
    /// The caller gives him health first.
    virtual void Resurrect();

    // What he is doing: states/character_states.cpp
    /// Unless forced, the new state waits until the current one has come to its end.
    void setState(CharacterState& state, bool force);
    void setState(CharacterStateType new_state, bool force);
    /// Also begins the current state anew.
    void forceSetState(CharacterStateType new_state);
    /// Null when his kind has no such state.
    template <class T = CharacterState>
    T* getState(CharacterStateType type) const {
        return dynamic_cast<T*>(states[static_cast<std::size_t>(type)].get());
    }
    CharacterState* CurrentState() const { return currentState; }
    bool IsInState(CharacterStateType type) const;
    bool IsStunned() const;
    void Idle(bool force = false);
    virtual void Flip(Vec3 position);
    void StartInCageState() { setState(CharacterStateType::InCage, false); }
    void TakeFromGround() { setState(CharacterStateType::TakeFromGround, false); }
    void CallMinions() { setState(CharacterStateType::CallMinions, false); }
    /// Hidden, he waits until another state is asked for, and comes out before that one begins.
    virtual void SetStartHidden(bool hidden, int variant, bool need_use_teleport_effect,
                                float start_animation_delay);
    bool IsHidden() const { return is_hidden; }
    void SetHidden(bool hidden) { is_hidden = hidden; }
    /// A state holds him.
    bool IsBusy() const { return is_busy; }
    void SetBusy(bool busy) { is_busy = busy; }
    const std::string& TeleportEffect() const { return teleport_effect; }
    void SetTeleportEffect(std::string_view effect) { teleport_effect = effect; }
    virtual void onStunStateEnd();
    virtual void onHiddenStateEnd();

    // Walking: movement/character_movement.cpp. These three are orders for one frame.
    virtual void move(Vec3 direction, MovementMode mode);
    /// Sideways too; his state stays.
    virtual void SetMove(Vec3 direction, Vec3 look_direction, MovementMode mode);
    void MoveBack(Vec3 look_direction, MovementMode mode);
    /// Along a path. A new goal replaces the old one, whose callback hears nothing of it.
    void MoveTo(Vec3 point, OnAutoMovementEnd callback, MovementMode mode);
    void MoveTo(const InteractionSetup& setup, OnAutoMovementEnd callback, MovementMode mode);
    void MoveTo(IInteractable& target, float distance, OnAutoMovementEnd callback, MovementMode mode);
    virtual void StopAutoMovement();
    void CalculatePathLength(Vec3 from, Vec3 to, const OnPathLengthCalculated& callback) const;
    bool IsMoving() const;
    bool IsAutoMoving() const;
    MovementMode MoveMode() const { return movement_mode; }
    bool CanMove() const override;
    void SetCanMove(bool can) { animation_can_move = can; }
    float RotationSpeed() const override;
    /// Whether he turns to where he walks.
    bool IsAutoRotate() const { return is_auto_rotate; }
    void SetAutoRotate(bool on) { is_auto_rotate = on; }
    int MoveAreas() const { return move_areas; }
    void SetMoveAreas(int areas) { move_areas = areas; }

    // Battles and whom he sees: combat/character_targets.cpp
    /// An order for one frame: he moves in his stance, facing his target or the given way.
    void BattleMode(Vec3 direction, MovementMode mode);
    void BattleMode(Vec3 direction, Vec3 look_direction, MovementMode mode);
    virtual void EnableBattleMode(Vec3 direction, Vec3 look_direction, MovementMode mode);
    /// His state stays.
    virtual void DisableBattleMode();
    void OffBattleMode();
    virtual bool IsBattleMode() const { return isBattleMode; }
    bool InBattle() const { return IsBattleMode() || IsStunned(); }
    virtual CharacterBase* AttackTarget() const { return attackTarget; }
    void SetAttackTarget(CharacterBase* target) { attackTarget = target; }
    /// Null outside of battles.
    CharacterBattle* CurrentBattle() const { return currentBattle.Battle(); }
    void SetBattle(CharacterBase& target);
    virtual void OnBattleStart(std::shared_ptr<CharacterBattle> battle);
    virtual void LeaveBattle();
    /// His slot on the ring around his target.
    void UpdateBattlePosition() { currentBattle.UpdatePosition(*this, AttackTarget()); }
    void ResetBattlePosition() { currentBattle.ResetPosition(); }
    bool HasBattlePosition() const { return currentBattle.HasBattlePosition(); }
    Vec3 BattlePosition() const;
    /// Those he sees ahead; ten at most.
    int FindTargets(float distance, std::span<CharacterBase*> visible_targets);
    bool IsTargetVisible(const CharacterBase* target, bool ignore_characters) const;
    float DistanceToTarget(const CharacterBase& target) const;
    HitDetection& Detection() const { return *hitDetection; }

    // Striking: combat/character_attacks.cpp. The callbacks hear `Started` or `Fail` at once.
    virtual void MeleeAttack(CharacterBase* target, int num_hits, bool is_power_attack,
                             const OnActionResult& attack_start_callback = {});
    virtual void StompAttack(CharacterBase* target, const OnActionResult& attack_start_callback = {});
    virtual void RangeAttack(CharacterBase* target, const OnActionResult& attack_start_callback = {});
    bool IsReadyToAttack() const { return is_ready_to_attack; }
    void SetReadyToAttack(bool ready) { is_ready_to_attack = ready; }
    bool IsAttackInProgress() const { return isAttackInProgress; }
    void SetAttackInProgress(bool in_progress) { isAttackInProgress = in_progress; }
    /// Null for nothing. It counts in his reach and his blows, also while its object is still loaded.
    virtual std::shared_ptr<WeaponData> CurrentWeaponData() const { return nullptr; }
    /// Null until it is loaded, too.
    virtual Weapon* CurrentWeapon() const { return nullptr; }
    float AttackDistance() const { return attackDistance + weapon_range(); }
    float MaxAttackDistance() const { return maxAttackDistance + weapon_range(); }
    float AttackDistanceSqr() const { return attack_distance_sqr; }
    Vec3 HitDirection() const;
    virtual ItemSoundMaterial GetWeaponSoundMaterial() const;
    /// The hit's own time counts when one is given.
    float calcStunTime(const HitInfo* hit_info) const;
    /// What his shots do besides the damage. Empties the list first.
    void GetRangeHitEffects(const Damage& damage, EffectDataList& effects_list);
    virtual void onMeleeAttackEnd() { event(CharacterCallback::MeleeAttackEnd).Run(); }
    virtual void onSectorAttackEnd() {}

    // Being struck: combat/character_hits.cpp. `from` is null when the attacker is gone.
    /// His defences change the damage before it is taken.
    void AddBeforeHitEffects(CharacterBase* from, Damage& damage);
    void Hit(CharacterBase* from, const Damage& damage, const EffectDataList& effects);
    /// Of poison, a wound or a trap: only his resistances help, and nobody has killed him.
    virtual void EffectHit(const Damage& damage);
    /// He staggers for some seconds. False when he can't, or does already.
    bool RecieveIdleStun(float time);
    virtual void OnRecieveBleeding() { event(CharacterCallback::BleedingRecieve).Run(); }
    virtual void OnRecieveFracture();
    virtual bool IsBlocking() const { return false; }
    virtual bool IsShieldInHand() const { return false; }
    /// A sign on him, in the form for the side on which the player stands.
    void GenerateVFX(std::string_view right_prefab_name, std::string_view left_prefab_name,
                     bool use_center_position);

    // What his kind can do and how it looks.
    virtual int NumComboHits() const { return 1; }
    virtual bool CanStartRangeAttack() const { return false; }
    virtual bool HasStomp() const { return false; }
    virtual float FlipDistance() const { return 1; }
    virtual int IdleVariantsCount() const { return 1; }
    virtual int DieVariantsCount() const { return 2; }
    virtual bool MoveWithRotationAnimation() const { return false; }
    virtual float AnimationMoveSpeedMultiplier() const { return Speed(); }
    virtual AttackSpeeds AttackAnimationSpeed() const;
    /// Both null when the template has no animator.
    engine::Animator* Animator() const { return animator; }
    CharacterLayerAnimatorController* LayerController() const { return characterAnimatorController.get(); }
    int DieAnimationLayer() const { return dieAnimationLayer; }
    void shadowFadeIn(float from, float to, float duration, float delay);

    // The events of his clips: character_animation_events.cpp
    void OnAttackStart();
    virtual void OnStartAttackSound() {}
    virtual void OnStartRangeAttackSound() {}
    void OnStartMove(std::string_view hit);
    /// Finds whom the blow will reach and what it will do to them.
    void OnCheckAttackBlocked(std::string_view attack_type);
    /// It lands, at the end of this frame.
    virtual void OnAttackHit();
    void OnSimpleAttackHit(std::string_view attack_type);
    virtual void OnAreaHit() {}
    virtual void OnShoot(std::string_view attack_type);
    void OpenComboWindow();
    void CloseBreakWindow();
    void OnAttackComplete();
    void OnStepAnimation();
    virtual void OnRunAnimation();
    void OnFall();
    void OnPlaySound3D(std::string_view sound);
    void OnDeathAnimationComplete();
    void OnEnableCollision() { SetCollisionEnabled(true); }
    void OnMinionsCallStart() { event(CharacterCallback::MinionCallStart).Run(); }
    void OnMinionsCallEnd() { event(CharacterCallback::MinionCallEnd).Run(); }
    void OnStartFlip();
    virtual void OnMegaJumpTakeoff() {}
    virtual void OnTakeFromGround() {}

    // Others can walk up to him, but there is nothing to do with him.
    Vec3 Position() const final { return CharacterBody::Position(); }
    InteractionSetup GetInteractionSetup(const CharacterBase& actor) const override;
    void StartInteraction(GamePlayer*) override {}
    void EndInteraction(GamePlayer*) override {}
    void SetSelected(bool) override {}
    void SetSelectionColor(std::string_view, Color) override {}
    bool IsActive() const override { return true; }
    bool IsSelected() const override { return false; }
    bool NeedShowTooltip() const override { return false; }
    std::string Tooltip() const override { return {}; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Enabled() override;
    void Update() override;
    void LateUpdate() override;
    void Destroyed() override;

protected:
    /// Points `stats` and `effectsManager` at what the kind owns.
    virtual void onAwake() = 0;
    /// Stores it in `characterAnimatorController`.
    virtual void createAnimatorLayerController(engine::Animator& model_animator) = 0;
    /// Only the hero speaks.
    virtual std::unique_ptr<CharacterHeadMessagesController> createHeadMessagesController();
    /// `addState<FlipState>(*this)`. Once for each type: a state lives as long as its fighter.
    template <class State, class... Arguments>
    State& addState(Arguments&&... arguments) {
        auto state = std::make_unique<State>(std::forward<Arguments>(arguments)...);
        State& added = *state;
        add_state(std::move(state));
        return added;
    }
    GameEvent::EventInvoker<>& event(CharacterCallback type) {
        return characterEvents[static_cast<std::size_t>(type)];
    }

    virtual void onChangeMoveMode(MovementMode) {}
    virtual float getFlipTime() const { return 0.5f; }
    virtual void findAttackTarget(float /*radius*/, AIManager::FindEnemyMode) {}

    // The steps of his own blow, in their order.
    virtual void meleeAttack(int num_hits, bool is_power_attack, const OnActionResult& attack_start_callback);
    virtual AttackMove getAttackMove(std::string_view hit) const;
    virtual std::string getChracterAttackType(std::string_view animation_hit_name) const;
    /// Of `lastAttackType`; empty when the data know no such hit.
    std::optional<Damage> calc_damage() const;
    virtual std::optional<Damage> calcMeleeDamage() const;
    virtual std::optional<Damage> calcRangeDamage() const;
    virtual Vec3 getDamagePosition(const Damage&) const { return Position(); }
    /// His weapon's range added, but for blows that sweep. False when he has no such attack.
    bool getHitDetectionParameters(std::string_view attack_type, const Damage& damage,
                                   HitDetectionParameters& parameters) const;
    virtual bool HitOnlyTarget() const { return true; }
    virtual void modifyDamage(Damage&) {}
    virtual float GetAssistCritChanceBonus() const { return 0; }
    virtual void shoot(Vec3 direction);
    virtual void applyIdleStun(CharacterBase& to);
    virtual void onEnemyKill(CharacterBase&) {}
    virtual void onTargetHit() {}
    void updateAttackDistanceSqr() { attack_distance_sqr = AttackDistance() * AttackDistance(); }

    // The steps of a blow that he takes, in their order.
    virtual bool canBlockHit(const CharacterBase* /*from*/, const Damage&) const { return false; }
    virtual void blockDamage(Damage&) {}
    virtual void armorBlockDamage(const CharacterBase* /*from*/, Damage&) {}
    virtual void applyAdaptiveAssist(Damage&) {}
    virtual void dropShield(Vec3 velocity);
    virtual bool needRecieveStun(const CharacterBase* from, const Damage& damage) const;
    virtual void onRecieveHit(CharacterBase* from, const Damage& damage);
    virtual void onDie() = 0;

    // What he holds falls: for good, or only to the eye.
    virtual void dropItem(HumanSlotType, Vec3 /*velocity*/) {}
    virtual void dropItems() {}
    virtual void fakeDropItem(HumanSlotType, Vec3 /*velocity*/) {}
    virtual void fakeDropItems() {}

    // Values of the template. Distances are metres, speeds metres per second.
    CharacterSoundMaterial soundMaterial{};
    float walkSpeed = 1.8f, walkBlockingSpeed = 1.4f, runSpeed = 3;
    float attackDistance = 0.7f, maxAttackDistance = 0.9f;
    float battleOnBlendTime = 0.2f;  // seconds in which stance and guard are taken

    CharacterStats* stats = nullptr;
    CharacterEffectsManager* effectsManager = nullptr;
    std::unique_ptr<CharacterLayerAnimatorController> characterAnimatorController;
    std::unique_ptr<CharacterStun> characterStun;
    BattleInfo currentBattle;
    std::string lastAttackType;  // as the last event of a clip named it
    AfterSuccessBlockEffect successBlockEffect;

private:
    struct HitTarget {
        engine::Ref<CharacterBase> Target;
        ::Damage Damage;
    };

    void check_hit_detection_parameters() const;
    void add_effects(const EffectDataList& effects);
    void onForcedMoveEnd() final;

    void add_state(std::unique_ptr<CharacterState> state);
    void change_state(CharacterState& new_state);
    /// What waits for the end of the current one. It takes the place of what waited before.
    void set_next_state(CharacterState* state);
    void update_state();
    /// Null unless it is the current one.
    CharacterBattleState* battle_state() const;

    void set_speed(float speed, MovementMode mode);
    MovementMode allowed_mode(MovementMode mode) const;
    std::optional<float> speed_of(MovementMode mode) const;
    void start_walking(MovementMode mode, float sign);
    void stand_still();

    float weapon_range() const;
    std::uint64_t roll_weapon_damage(const WeaponData& weapon) const;
    CharacterBattleState* begin_attack(const OnActionResult& attack_start_callback);
    void face_for_attack(const CharacterBase* target);
    void checkHits(Vec3 direction);
    void play_attack_sound(bool is_heavy_blow) const;
    void roll_attack_chances(Damage& damage) const;
    void myHitBlocked();
    void apply_attack();
    void simple_hit(std::string_view attack_type);
    void signal_fight_sound();

    bool canDodge(const Damage& damage) const;
    void apply_resistance(Damage& damage) const;
    void hitEffects(CharacterBase* from, const Damage& damage);
    HitType side_of(const CharacterBase* from, const Damage& damage) const;
    void lose_health(const Damage& damage);
    void show_hit(const std::string& prefab, Vec3 direction);
    void play_ground_sound(SoundType type) const;

    std::unique_ptr<CharacterShadow> shadow;
    engine::Ref<engine::SceneObject> eyePosition;
    engine::LayerMask hitLayers;
    std::vector<HitDetectionParameters> hitDetectionParameters;
    float leaveBattleRadius = 10;
    float attackSoundChance = 0;
    std::string bloodPrefab = "VFX/Blood";
    int dieAnimationLayer = 14;

    std::uint16_t character_id = 0;
    CharacterSignalSettings signal_settings;
    engine::Ref<engine::Animator> animator;
    engine::Ref<ICharacterChest> chest;
    std::unique_ptr<CharacterHeadMessagesController> head_messages_controller;
    std::array<GameEvent::EventInvoker<>, static_cast<std::size_t>(CharacterCallback::Count)> characterEvents;

    std::uint64_t current_hp = 100;
    double hp_percent = 1;
    bool has_died = false;  // `Die` has run, and he has had no health since
    bool is_restored = false;

    std::array<std::unique_ptr<CharacterState>, static_cast<std::size_t>(CharacterStateType::Count)> states;
    CharacterState* currentState = nullptr;
    CharacterState* nextState = nullptr;  // waits for the current one's end
    bool is_busy = false, is_hidden = false;
    std::string teleport_effect;
    Vec3 flip_point{0};

    std::unique_ptr<AutoMovement> auto_movement;
    MovementMode movement_mode = MovementMode::Walk;
    int move_areas = 1;  // of World::MoveAreas
    bool animation_can_move = true, is_moving = false, is_auto_rotate = true;

    std::unique_ptr<HitDetection> hitDetection;
    engine::Ref<CharacterBase> attackTarget;
    bool isBattleMode = false, is_ready_to_attack = false, isAttackInProgress = false;
    float attack_distance_sqr = 1;
    std::vector<HitTarget> last_hit_targets;  // of the last check
    bool need_apply_attack = false;
    std::unique_ptr<EffectDataList> tmp_effects_list;
};
