#pragma once

#include <memory>
#include <string>
#include <vector>

#include "characters/human.h"
#include "characters/player_head_messages_controller.h"
#include "engine/sound/sound.h"
#include "rules/character_lights_mode.h"

class AdaptiveAssist;
class PlayerBlock;
class PlayerResurrection;
class PlayerStats;
class PotionInfo;

/// The hero in the scene: he follows the controls, picks his targets and tires. What he keeps between scenes
/// belongs to `GamePlayer`. His own rules of the fight are in combat/player_combat.cpp.
class Player : public Human {
public:
    Player();
    ~Player() override;

    /// Null in the town and in the menus.
    static Player* Current() { return instance; }
    /// When the game is paused: he goes on breathing, unless that would move a fight on.
    static void UpdateAnimatorMode();

    // When a blow costs him stamina.
    GameEvent::Event<>& EventFastAttack() { return event_fast_attack; }
    GameEvent::Event<>& EventPowerAttack() { return event_power_attack; }
    AdaptiveAssist& Assist() const { return *assist_controller; }

    void SetCharacterLightsMode(CharacterLightsMode mode);
    void SetHeadMessagesMode(HeadMessageMode mode);
    /// One of his lines, by its key.
    void Think(std::string_view text_key);
    void OnDetectShrine();
    void ShrineHealEffect();
    void OnDrinkPotion(const PotionInfo& potion);

    /// Where he stands and faces, and his health.
    void Save(BinaryUnit& unit) const;
    /// False, and nothing changes, when the unit makes no sense.
    bool LoadPosition(BinaryUnit& unit);

    CharacterGroup Group() const override { return CharacterGroup::Player; }
    std::uint64_t CharacterArmor() const override;
    bool IsTired() const override;
    bool IsGodMode() const override { return is_god_mode; }
    void SetGodModeState(bool enabled) override { is_god_mode = enabled; }
    void AddHP(std::uint64_t value) override;
    void Heal(std::uint64_t value) override;
    void ReduceHP(std::uint64_t delta, std::uint64_t min_value) override;
    /// At the last place where he was safe.
    void Resurrect() override;
    void EffectHit(const Damage& damage) override;
    void DisableBattleMode() override;
    AttackSpeeds AttackAnimationSpeed() const override;
    void OnAttackHit() override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;
    void Destroyed() override;

protected:
    void onAwake() override;
    std::unique_ptr<CharacterHeadMessagesController> createHeadMessagesController() override;
    int DressedItemLayer() const override;
    void findAttackTarget(float radius, AIManager::FindEnemyMode find_mode) override;

    std::string getChracterAttackType(std::string_view animation_hit_name) const override;
    std::optional<Damage> calcMeleeDamage() const override;
    bool HitOnlyTarget() const override { return false; }
    void modifyDamage(Damage& damage) override;
    float GetAssistCritChanceBonus() const override;
    void applyIdleStun(CharacterBase& to) override;
    void onEnemyKill(CharacterBase& enemy) override;
    void onTargetHit() override;

    void blockDamage(Damage& damage) override;
    void applyAdaptiveAssist(Damage& damage) override;
    void dropShield(Vec3 velocity) override;
    void forbideBlockAfterShieldDrop() override {}
    bool needRecieveStun(const CharacterBase* from, const Damage& damage) const override;
    void onRecieveHit(CharacterBase* from, const Damage& damage) override;
    void onDie() override;

private:
    void play_queued_effects();
    void follow_controls();
    void fight_on(Vec3 way, MovementMode mode);
    void roam(Vec3 way, MovementMode mode);
    bool is_weapon_weightless() const;
    bool is_attack(std::string_view name_part) const;

    static inline engine::Ref<Player> instance;

    float autoFocusRadius = 4;     // he takes his stance against an enemy this near
    float checkTargetTime = 0.5f;  // seconds for which he keeps a target
    std::vector<engine::Ref<engine::SceneObject>> dungeonLights, dayLights;
    CharacterSignalSettings signalSettings;
    HeadMessageKeys headMessageKeys;
    engine::SoundId potionDrinkSound;
    std::string healSound, healVFX;

    GamePlayer* game_player = nullptr;
    PlayerStats* player_stats = nullptr;
    std::unique_ptr<PlayerBlock> player_block;
    std::unique_ptr<PlayerResurrection> player_resurrection;
    std::unique_ptr<AdaptiveAssist> assist_controller;
    PlayerHeadMessagesController* player_head_messages_controller = nullptr;
    float check_target_timer = 0;
    bool is_god_mode = false;
    std::string sound_to_play, vfx_to_play;  // wait until the game runs again
    GameEvent::EventInvoker<> event_fast_attack, event_power_attack;
};
