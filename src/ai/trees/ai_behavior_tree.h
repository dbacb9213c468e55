#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "ai/trees/ai_behavior_node.h"
#include "ai/trees/behavior_parameter.h"
#include "core/assets/assets_manager.h"

class CustomCharacterBehavior;

/// What one enemy does in one of its behaviours. The document in data/AI is parsed once; each enemy builds
/// its own nodes from it.
class AIBehaviorTree {
public:
    using OnCreated = std::function<void(LoadResult, std::unique_ptr<AIBehaviorTree>)>;

    /// Reports once, perhaps inside the call. After a broken document has been reported, an
    /// AssetLoadException says what is wrong with it.
    static void CreateAsync(std::shared_ptr<const CustomCharacterBehavior> behavior, OnCreated callback);

    /// They win over the document's own, and are only read by `Load`. May be null.
    void SetOverrideParameters(const BehaviorParameterContainer* container) {
        override_parameters = container;
    }
    /// The element "BehaviorTree". Throws an AssetLoadException.
    void Load(const XmlNode& document);
    void SetRoot(std::unique_ptr<AIBehaviorNode> node) { root = std::move(node); }
    void SetOwner(AIBase& controller);

    /// Nothing happens without a root or an owner.
    void Update();
    void Reset();

    // For the nodes, while they load.
    /// Null when there is none; the miss is logged.
    const BehaviorParameter* GetParameter(std::string_view name) const;
    /// Null when the element's type is unknown.
    std::unique_ptr<AIBehaviorNode> LoadNode(const XmlNode& element) const;

private:
    std::unique_ptr<AIBehaviorNode> root;
    AIBase* owner = nullptr;
    BehaviorParameterContainer parameters;
    const BehaviorParameterContainer* override_parameters = nullptr;
};
