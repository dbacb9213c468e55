#include "levels/objects/level_trigger.h"

#include <utility>

#include "ai/ai_manager.h"
#include "engine/physics/collider.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "rules/game_layer.h"
#include "rules/game_state.h"

namespace {

constexpr float kActivateCooldown = 3;  // seconds

bool is_player_walking(const engine::Collider& collider) {
    return !GameState::IsLeavingScene() && collider.Object().Layer() == GameLayer::Player;
}

void count_down(float& timer) {
    if (timer > 0) timer -= engine::Clock::Delta();
}

}  // namespace

void LevelTrigger::Describe(engine::Fields& fields) {
    fields("eventName", eventName);
    fields("infinite", infinite);
}

void LevelTrigger::TriggerEntered(engine::Collider& other) {
    if (!is_player_walking(other) || (was_triggered && !infinite)) return;
    was_triggered = true;
    LevelEvents::RunEnter(eventName);
}

void WayOutTrigger::Update() {
    count_down(timer);
    if (timer > 0 || GameState::IsPaused() || !std::exchange(is_question_due, false)) return;
    if (ask()) timer = kActivateCooldown;
}

void WayOutTrigger::TriggerEntered(engine::Collider& other) {
    if (!is_player_walking(other) || is_player_in_trigger) return;
    is_player_in_trigger = is_question_due = true;
}

void WayOutTrigger::TriggerLeft(engine::Collider& other) {
    if (is_player_walking(other)) is_player_in_trigger = is_question_due = false;
}

bool StartLevelTrigger::ask() {
    GameGUIBase::ShowBackToTownConfirmation();
    return true;
}

void EndLevelTrigger::Describe(engine::Fields& fields) {
    fields("show_message_timer_cooldown", show_message_timer_cooldown);
}

void EndLevelTrigger::Update() {
    count_down(show_message_timer);
    WayOutTrigger::Update();
}

bool EndLevelTrigger::ask() {
    if (!AIManager::IsAnyAiAttackingPlayer()) {
        GameGUIBase::ShowEndLevelConfirmation();
        return true;
    }
    if (show_message_timer <= 0) {
        GameGUIBase::ShowMessage("enemy_at_screen.end_level", false);
        show_message_timer = show_message_timer_cooldown;
    }
    return false;
}
