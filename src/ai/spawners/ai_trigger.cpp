#include "ai/spawners/ai_trigger.h"

#include "ai/ai_manager.h"
#include "engine/physics/collider.h"
#include "engine/templates/fields.h"
#include "rules/game_layer.h"

namespace {

using enum AITrigger::AICommandType;

void order_one(const AITrigger::AICommand& command) {
    const std::uint16_t id = command.characterId;
    switch (command.type) {
        case Signal:
            return AIManager::Signal(nullptr, command.signalType, id);
        case ChangeBehaviour:
            return AIManager::SetCharacterBehavior(id, command.behaviourName);
        case ChangeMod:
            return AIManager::SetCharacterBehaviorMod(id, command.modName, command.behModEnabled);
        case ChangeAggressive:
            return AIManager::SetAggressive(id, command.isAggresive);
    }
}

void order_all(const AITrigger::AICommand& command, Vec3 center) {
    const float radius = command.radius;
    switch (command.type) {
        case Signal:
            return AIManager::Signal(nullptr, command.signalType, center, radius);
        case ChangeBehaviour:
            return AIManager::SetCharactersBehavior(command.behaviourName, center, radius);
        case ChangeMod:
            return AIManager::SetCharactersBehaviorMod(command.modName, command.behModEnabled, center,
                                                       radius);
        case ChangeAggressive:
            return AIManager::SetAggressive(command.isAggresive, center, radius);
    }
}

}  // namespace

void AITrigger::AICommand::Describe(engine::Fields& fields) {
    fields("type", type);
    fields("characterId", characterId);
    fields("radius", radius);
    fields("useRadius", useRadius);
    fields("signalType", signalType);
    fields("behaviourName", behaviourName);
    fields("modName", modName);
    fields("behModEnabled", behModEnabled);
    fields("isAggresive", isAggresive);
}

void AITrigger::Describe(engine::Fields& fields) {
    fields("commands", commands);
}

void AITrigger::TriggerEntered(engine::Collider& other) {
    if (other.Object().Layer() != GameLayer::Player) return;
    for (const AICommand& command : commands) {
        if (command.useRadius)
            order_all(command, Object().Position());
        else
            order_one(command);
    }
    Object().SetActive(false);
}
