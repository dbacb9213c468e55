#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "rules/ai_signal_type.h"

/// Gives enemies orders when the player walks in, once.
class AITrigger : public engine::Component {
public:
    enum class AICommandType { Signal, ChangeBehaviour, ChangeMod, ChangeAggressive };

    struct AICommand {
        void Describe(engine::Fields& fields);

        AICommandType type = AICommandType::Signal;
        std::uint16_t characterId = 0;
        float radius = 0;
        bool useRadius = false;  // for all around the trigger instead of the one with that id
        AISignalType signalType = AISignalType::None;
        std::string behaviourName;
        std::string modName;
        bool behModEnabled = false;
        bool isAggresive = false;
    };

    void Describe(engine::Fields& fields) override;
    void TriggerEntered(engine::Collider& other) override;

private:
    std::vector<AICommand> commands;
};
