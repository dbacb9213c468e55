#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "core/texts/ranges.h"
#include "rules/movement_mode.h"

class AIBase;
class AIBehaviorTree;

enum class AIBehaviorStatus { Running, Done, Fail };

/// One node of a behaviour tree. Each enemy has nodes of its own, so they keep its state in their fields.
///
/// A node starts with its first update and stops when it is done or has failed; the next update starts it
/// afresh. Nodes with children pass `OnStop` and `Reset` on to all of them, so these come also to nodes that
/// never ran, and often twice. A node may switch the behaviour: its tree is then reset under it.
class AIBehaviorNode {
public:
    virtual ~AIBehaviorNode() = default;

    /// By its word in the data; null when there is none, and the miss is logged. The words are listed in
    /// ai/nodes/node_words.cpp.
    static std::unique_ptr<AIBehaviorNode> Create(std::string_view type_word);

    void SetTree(const AIBehaviorTree& own_tree) { tree = &own_tree; }
    /// Throws an AssetLoadException.
    virtual void Load(const XmlNode&) {}
    virtual void SetOwner(AIBase&) {}

    AIBehaviorStatus Update();
    virtual void OnStop() { is_started = false; }
    /// The enemy has left the behaviour.
    virtual void Reset() { is_started = false; }

protected:
    using enum AIBehaviorStatus;
    using NodePtr = std::unique_ptr<AIBehaviorNode>;

    virtual void OnStart() {}
    virtual AIBehaviorStatus OnUpdate() = 0;

    /// The node that this element describes; null when its type is unknown.
    NodePtr load_node(const XmlNode& element) const;
    /// The node that an element like "TryNode" holds as its first element; null when it holds none.
    NodePtr load_wrapped_node(const XmlNode& wrapper) const;

    // An attribute is a value, or "#p:" and the name of a parameter. What is missing or unreadable gives the
    // fallback.
    bool parseParameterBool(const XmlNode& element, std::string_view name, bool fallback) const;
    std::int32_t parseParameterInt(const XmlNode& element, std::string_view name,
                                   std::int32_t fallback) const;
    RangeInt parseParameterRangeInt(const XmlNode& element, std::string_view name, RangeInt fallback) const;
    float parseParameterFloat(const XmlNode& element, std::string_view name, float fallback) const;
    RangeFloat parseParameterRangeFloat(const XmlNode& element, std::string_view name,
                                        RangeFloat fallback) const;
    Vec3 parseParameterVector3(const XmlNode& element, std::string_view name, Vec3 fallback) const;
    std::string parseParameterString(const XmlNode& element, std::string_view name,
                                     std::string fallback = {}) const;
    MovementMode parseParameterMovementMode(const XmlNode& element, std::string_view name,
                                            MovementMode fallback) const;

private:
    /// False when the attribute refers to no parameter. Otherwise `value` gets what a usable one holds.
    template <class T>
    bool read_parameter(const XmlNode& element, std::string_view name, std::string_view reader,
                        T& value) const;

    const AIBehaviorTree* tree = nullptr;
    bool is_started = false;
};
