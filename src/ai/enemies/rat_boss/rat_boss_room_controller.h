#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/scene_object.h"

class AIBase;
class AIBossRat;
class RatBossAI;

/// The rat boss's hall. It starts the fight when the player enters, with the boss leaping to the door, and
/// calls it off when the player dies. A level has one such hall at most.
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

    static inline bool is_fight_active = false;

    std::string enterEventName;
    engine::Ref<engine::SceneObject> bossEntryJumpPoint;
    bool useBossInfoId = false;  // otherwise any rat boss is taken for this hall's
    std::uint16_t bossInfoId = 0;
    bool triggerEntryJumpOnce = true;
    bool setPlayerAsAttackTarget = true;
    engine::Ref<engine::SceneObject> agroSignalCenter;  // may be left out
    float agroSignalRadius = 12;

    engine::Ref<RatBossAI> boss;
    engine::Ref<AIBossRat> boss_ai;
    bool was_entered = false;
    bool was_entry_jump_started = false;
    bool need_try_entry_jump_next_frame = false;
};
