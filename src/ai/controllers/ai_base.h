#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/assets/assets_manager.h"
#include "engine/scene/ref.h"
#include "rules/ai_signal_type.h"

class AIBehaviorMod;
class AIBehaviorTree;
class BinaryUnit;
class CharacterBase;
class CharacterInfo;
class CustomAIBehaviorMod;
class CustomCharacterBehavior;
enum class AICharacterTag : std::int32_t;

/// The mind of one enemy: its behaviours, of which one runs at a time, and the mods and signals that switch
/// between them. `AIManager` owns it; everybody else holds a Ref.
class AIBase : public engine::Tracked {
public:
    using OnCreated = std::function<void(LoadResult, std::shared_ptr<AIBase>)>;

    AIBase();
    ~AIBase() override;

    /// Sets the model's fighter up and gives him a mind: ai_creation.cpp. Reports once, and inside the call
    /// when all trees are loaded already. It fails when the registry is cleared meanwhile.
    static void CreateAIAsync(const CharacterInfo& info, engine::SceneObject& model,
                              std::uint16_t character_id, std::uint64_t level, BinaryUnit* inventory,
                              BinaryUnit* chest, OnCreated callback);

    std::uint16_t InfoId() const { return info_id; }
    std::uint16_t CharacterId() const { return character_id; }
    std::int32_t Tags() const { return tags; }
    bool HasTag(AICharacterTag tag) const { return (tags & static_cast<std::int32_t>(tag)) != 0; }
    /// A peaceful one is deaf to fights around it, and the player does not count it as an enemy.
    bool IsAggressive() const { return is_aggressive; }
    void SetAggressive(bool aggressive) { is_aggressive = aggressive; }
    bool IsSignalsEnabled() const { return signals_enabled; }
    void SetSignalsEnabled(bool enabled) { signals_enabled = enabled; }

    /// Once, when it has all its behaviours.
    virtual void Init() = 0;
    virtual void Update() = 0;
    /// The sender may be null.
    virtual void Signal(CharacterBase* sender, AISignalType signal) = 0;
    /// The registry lets go of it.
    virtual void OnAIDestroy() {}

    /// False when it runs already, or when the current one has a higher priority and there is no force. With
    /// `save_last` the current one is remembered for `ToLastBehaviour`.
    virtual bool SetBehavior(std::string_view name, bool save_last, bool force);
    void SetDefaultBehavior();
    void ToLastBehaviour();
    bool HasBehaviour(std::string_view name) const { return find_behavior(name); }
    bool HasBehaviour(AISignalType signal) const { return find_behavior(signal); }
    /// Empty when none runs.
    std::string_view CurrentBehavior() const;

    void ActivateMod(std::string_view name);
    void DeactivateMod(std::string_view name);

    /// Which child of a node "battle_phase_controller" runs; -1 outside of a battle.
    virtual int CurrentBattlePhase() const { return 0; }
    virtual int NumBattlePhases() const { return 1; }

    /// Null when the fighter is gone, or is not of the kind that this controller is made for.
    virtual CharacterBase* CurrentCharacter() const = 0;
    virtual void SetCurrentCharacter(CharacterBase* fighter) = 0;
    /// Also when the fighter is gone.
    virtual bool IsDead() const = 0;
    virtual std::uint64_t HP() const = 0;
    virtual double HPPercent() const = 0;
    virtual Vec3 Position() const = 0;
    /// Where it belongs.
    virtual Vec3 DefaultPosition() const = 0;
    /// Where it wants to face, and where it does.
    virtual Vec3 Direction() const = 0;
    virtual Vec3 CurrentDirection() const = 0;
    virtual bool IsAttackInProgress() const = 0;
    virtual bool IsTargetVisible(const CharacterBase* target, bool ignore_characters) const = 0;
    virtual void Teleport(Vec3 position, Vec3 look_direction, bool override_default_position) = 0;
    virtual void SetGodModeEnabled(bool enabled) = 0;
    virtual void ForceDie() = 0;
    /// It has been a corpse all along: nobody hears it fall, and its death counts for nothing.
    void LieDead();

    /// Writes its behaviours and active mods into the log.
    virtual void Log() const;

protected:
    /// It has switched to the signal's behaviour.
    virtual void onSignal(AISignalType signal) = 0;

    bool setBehavior(AISignalType signal, bool save_last);
    void updateCurrentTree();
    /// Until one of them asks for its behaviour.
    void checkBehaviorMods();

private:
    struct BehaviorData;
    class Creation;

    /// False, and logged, when its name or one of its signals is taken.
    bool add_behavior(std::shared_ptr<const CustomCharacterBehavior> definition,
                      std::unique_ptr<AIBehaviorTree> tree);
    void add_behaviour_mod(const CustomAIBehaviorMod& definition);
    BehaviorData* find_behavior(std::string_view name) const;
    BehaviorData* find_behavior(AISignalType signal) const;
    AIBehaviorMod* find_mod(std::string_view name) const;
    bool change_behaviour(BehaviorData& behavior, bool save_last, bool force);
    void log_refusal(std::string_view what, std::string_view name) const;

    std::uint16_t info_id = 0, character_id = 0;
    std::int32_t tags = 0;
    bool is_aggressive = false;
    bool signals_enabled = true;

    std::vector<std::unique_ptr<BehaviorData>> behaviors;
    BehaviorData* current_behavior = nullptr;
    BehaviorData* last_behavior = nullptr;  // the one to return to
    std::vector<std::unique_ptr<AIBehaviorMod>> behavior_mods;
    std::vector<AIBehaviorMod*> active_mods;  // by falling priority, then in the order of activation
};
