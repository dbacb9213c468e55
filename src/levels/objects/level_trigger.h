#pragma once

#include <string>

#include "engine/scene/component.h"
#include "levels/level_events.h"
#include "levels/run/i_save_id.h"

/// A volume that tells its name when the player walks in.
class LevelTrigger : public engine::Component, public SavedSwitch {
public:
    static GameEvent::Event<std::string_view>& EventEnter() { return LevelEvents::EventEnter(); }

    const std::string& EventName() const { return eventName; }

    BinaryUnitType UnitType() const override { return BinaryUnitType::LevelTrigger; }

    void Describe(engine::Fields& fields) override;
    void TriggerEntered(engine::Collider& other) override;

private:
    bool isSwitched() const override { return was_triggered; }
    void restoreSwitched() override { was_triggered = true; }

    std::string eventName;
    bool infinite = true;  // each time, or once in a run
    bool was_triggered = false;
};

/// The way back to the town, behind the place where the player has entered.
class StartLevelTrigger : public engine::Component {
public:
    void Update() override;
    void TriggerEntered(engine::Collider& other) override;

private:
    float timer = 0;  // seconds until it asks again
};

/// The exit. It doesn't let him go while an enemy is after him.
class EndLevelTrigger : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Update() override;
    void TriggerEntered(engine::Collider& other) override;
    void TriggerLeft(engine::Collider& other) override;

private:
    float show_message_timer_cooldown = 10;   // seconds
    float timer = 0, show_message_timer = 0;  // until it asks again, and until it warns again
    bool is_player_in_trigger = false;
};
