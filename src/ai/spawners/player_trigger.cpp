#include "ai/spawners/player_trigger.h"

#include "engine/physics/collider.h"
#include "engine/scene/scene_object.h"
#include "rules/game_layer.h"

void PlayerTrigger::TriggerEntered(engine::Collider& other) {
    if (other.Object().Layer() != GameLayer::Player) return;
    if (auto* target = Object().FindAbove<TriggeredObject>()) target->OnTrigger();
}
