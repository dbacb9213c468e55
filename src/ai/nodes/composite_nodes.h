#pragma once

#include <cstddef>
#include <vector>

#include "ai/trees/ai_behavior_node.h"

/// A node with children. They get its owner, its stops and its resets.
class AIBehaviorMultyChildNode : public AIBehaviorNode {
public:
    /// Every element "Node" below it becomes a child.
    void Load(const XmlNode& element) override;
    void SetOwner(AIBase& owner) override;
    void OnStop() override;
    void Reset() override;

    /// Gives the node back; null adds nothing.
    AIBehaviorNode* AddChild(NodePtr node);

protected:
    /// Adds the node inside each child element of this name, and gives the last of them; null without any.
    AIBehaviorNode* add_wrapped(const XmlNode& element, std::string_view wrapper_name);

    std::vector<NodePtr> childs;
};

/// "decoration": does what its one child does. It can carry attributes that the child would take for its own.
class AIBehaviorDecorationNode : public AIBehaviorMultyChildNode {
public:
    void Load(const XmlNode& element) override;
    void SetChild(NodePtr node);

private:
    AIBehaviorStatus OnUpdate() override { return childs.empty() ? Fail : childs.front()->Update(); }
};

/// "sequence": one child after the other, until one fails. In one frame it makes one pass at most.
class AIBehaviorSequenceNode : public AIBehaviorMultyChildNode {
public:
    void Load(const XmlNode& element) override;
    void Reset() override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;

    std::int32_t loop_count = 1;  // 0 or less: without end
    std::int32_t current_loop = 0;
    std::size_t current = 0;
    bool break_loop = false;  // a child has switched the behaviour
};

/// "random_child": one of its children, drawn by their weights.
class AIBehaviorRandomChildNode : public AIBehaviorMultyChildNode {
public:
    void Load(const XmlNode& element) override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;

    std::vector<float> node_chances;  // also of elements that gave no child
    std::size_t node_index = 0;
};

/// "try_catch": its first child, and the second if that fails.
class AIBehaviorTryCatchNode : public AIBehaviorMultyChildNode {
public:
    void Load(const XmlNode& element) override;
    void Reset() override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;

    AIBehaviorNode* try_node = nullptr;
    AIBehaviorNode* catch_node = nullptr;
    AIBehaviorStatus try_status = Running;
    bool break_loop = false;  // the try has switched the behaviour
};

/// "resolve": one child decides, by being done or failing, which of two others runs from the next frame on.
class AIBehaviorResolveNode : public AIBehaviorMultyChildNode {
public:
    void Load(const XmlNode& element) override;
    /// Its children have stopped by themselves.
    void OnStop() override { AIBehaviorNode::OnStop(); }

private:
    void OnStart() override { solve_status = Running; }
    AIBehaviorStatus OnUpdate() override;

    AIBehaviorNode* solve_node = nullptr;
    AIBehaviorNode* done_node = nullptr;
    AIBehaviorNode* fail_node = nullptr;
    AIBehaviorStatus solve_status = Running;
};
