#pragma once

#include "ai/enemies/demons/fly_beast_mode.h"
#include "ai/nodes/character_nodes.h"

// These fail under a controller that does not fly.

/// "fly_from_hidden": it comes down from under the ceiling in a spiral round the battle target.
class AIFlyBeastFromHiddenAction : public AICharacterAction {
public:
    void Load(const XmlNode& element) override;
    void OnStop() override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;
    void circle_on();

    float move_distance = 1.5f;  // from the target
    Vec3 target_point{0};
};

/// "fly_beast_set_mode": it takes off or lands.
class AIFlyBeastSetModeNode : public AICharacterInstantAction {
public:
    void Load(const XmlNode& element) override;

private:
    bool act() override;

    FlyBeastMode mode = FlyBeastMode::Fly;
};
