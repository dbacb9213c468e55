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

/// A way out of the level. It asks the player when he walks in, but neither again at once nor over a window:
/// whoever soon comes back, or opens his bags as he comes, is asked when that is over.
class WayOutTrigger : public engine::Component {
public:
    void Update() override;
    void TriggerEntered(engine::Collider& other) override;
    void TriggerLeft(engine::Collider& other) override;

private:
    /// False when he can't leave now.
    virtual bool ask() = 0;

    float timer = 0;  // seconds until it asks again
    bool is_player_in_trigger = false, is_question_due = false;
};

/// Back to the town, behind the place where the player has entered.
class StartLevelTrigger : public WayOutTrigger {
    bool ask() override;
};

/// The exit. It doesn't let him go while an enemy is after him.
class EndLevelTrigger : public WayOutTrigger {
public:
    void Describe(engine::Fields& fields) override;
    void Update() override;

private:
    bool ask() override;

    float show_message_timer_cooldown = 10;  // seconds
    float show_message_timer = 0;            // until it warns again
};
