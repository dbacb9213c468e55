#pragma once

#include <string>

#include "ai/nodes/character_nodes.h"

/// "change_behaviour": asks for another behaviour. It is done also when that is refused.
class AICharacterChangeBehaviourAction : public AICharacterInstantAction {
public:
    void Load(const XmlNode& element) override;

private:
    bool act() override;

    std::string new_behaviour;
    bool save_last = true, force = false;
};

/// "to_last_behaviour": back to what it did before.
class AICharacterToLastBehaviourAction : public AICharacterInstantAction {
    bool act() override;
};

/// "behavior_mod_state": switches one of its mods on or off.
class AIBehaviorModeStateNode : public AICharacterInstantAction {
public:
    void Load(const XmlNode& element) override;

private:
    bool act() override;

    std::string mod_name;
    bool enabled = true;
};

/// "signal": to all enemies around it.
class AICharacterSignalAction : public AICharacterInstantAction {
public:
    void Load(const XmlNode& element) override;

private:
    bool act() override;

    AISignalType signal_type = AISignalType::None;
    float radius = 1;
};

/// "play_sound"
class AICharacterPlaySound : public AICharacterInstantAction {
public:
    void Load(const XmlNode& element) override;

private:
    enum class PlayMode { Mode2D, Mode3D };

    bool act() override;

    PlayMode mode = PlayMode::Mode2D;
    std::string sound_name;
    float chance = 1;
};

/// "start_hidden": it lies in wait, until another behaviour brings it out.
class AICharacterStartHiddenAction : public AICharacterAction {
public:
    void Load(const XmlNode& element) override;

private:
    void OnStart() override {
        owner->SetStartHidden(true, variant, use_teleport_effect, start_animation_delay);
    }
    AIBehaviorStatus OnUpdate() override { return Running; }

    std::int32_t variant = 0;
    bool use_teleport_effect = false;
    float start_animation_delay = 0;
};

/// "in_cage": it rattles at its bars, until another behaviour lets it out.
class AICharacterInCageAction : public AICharacterAction {
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override { return status; }
};

/// "take_from_ground": it stoops for its weapon. The node does not wait for that.
class AICharacterTakeFromGroundAction : public AICharacterInstantAction {
    bool act() override;
};

/// "call_minions": the gesture, to its end.
class AICharacterCallMinionsAction : public AICharacterAction {
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override { return status; }
    void let_go() override { call_end.DisconnectAll(); }

    GameEvent::EventConnections call_end;
};
