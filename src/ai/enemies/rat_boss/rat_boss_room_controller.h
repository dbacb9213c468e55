#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"

class AIBase;
class AIBossRat;
class CharacterBase;
class RatBossAI;

/// The rat boss's hall. It starts the fight when the player enters, with the boss leaping to the door, and
/// calls it off when the player dies. When the boss dies, his rats lie down and the music falls silent.
/// A level has one such hall at most.
class RatBossRoomController : public engine::Component {
public:
    static bool IsFightActive() { return is_fight_active; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;

private:
    void on_character_created(AIBase& ai);
    void start_fight();
    void set_boss_fighting(bool on);
    void try_entry_jump();
    void reset_fight();
    void make_rats_cower();
    void update_silence();

    static inline bool is_fight_active = false;

    std::string enterEventName;
    engine::Ref<engine::SceneObject> bossEntryJumpPoint;
    bool useBossInfoId = false;  // otherwise any rat boss is taken for this hall's
    std::uint16_t bossInfoId = 0;
    bool triggerEntryJumpOnce = true;
    bool setPlayerAsAttackTarget = true;
    engine::Ref<engine::SceneObject> agroSignalCenter;  // may be left out
    float agroSignalRadius = 12;
    // Once he lies on the ground:
    float silence = 2;         // seconds, then
    std::string lastThought;   // the hero's: key of a text
    std::string victoryMusic;  // and a track

    engine::Ref<RatBossAI> boss;
    engine::Ref<AIBossRat> boss_ai;
    std::vector<engine::Ref<CharacterBase>> rats;
    std::optional<float> silence_left;
    bool was_entered = false;
    bool was_entry_jump_started = false;
    bool need_try_entry_jump_next_frame = false;
};
