#pragma once

#include "ai/controllers/ai_character.h"
#include "ai/nodes/composite_nodes.h"
#include "characters/character_base.h"
#include "characters/states/character_state.h"
#include "engine/scene/clock.h"

/// A node that commands an enemy with a body. `Node` says whether it has children.
template <class Node>
class CharacterNode : public Node {
public:
    void SetOwner(AIBase& controller) override {
        Node::SetOwner(controller);
        owner = &dynamic_cast<AICharacter&>(controller);
    }
    void OnStop() override {
        Node::OnStop();
        let_go();
    }
    void Reset() override {
        Node::Reset();
        let_go();
    }

protected:
    /// Whatever it holds its enemy to is over, however the node ends.
    virtual void let_go() {}
    /// Null also when its kind has no such state.
    CharacterBase* body_with(CharacterStateType state) const {
        CharacterBase* const body = owner->CurrentCharacter();
        return body && body->getState(state) ? body : nullptr;
    }

    AICharacter* owner = nullptr;
    /// For what a start or a callback has to tell the next update.
    AIBehaviorStatus status = AIBehaviorStatus::Running;
};

using AICharacterAction = CharacterNode<AIBehaviorNode>;
using AICharacterComposite = CharacterNode<AIBehaviorMultyChildNode>;

/// Does all it has to do in one update.
class AICharacterInstantAction : public AICharacterAction {
private:
    /// False is a failure.
    virtual bool act() = 0;
    AIBehaviorStatus OnUpdate() final { return act() ? Done : Fail; }
};

/// How long a node goes on. A time of 0 or less never ends.
class NodeTimer {
public:
    void Start(float seconds) {
        time = seconds;
        passed = 0;
    }
    /// Counts this frame; true once the time is over.
    bool Tick() {
        passed += engine::Clock::Delta();
        return time > 0 && passed >= time;
    }

private:
    float time = 0, passed = 0;
};
