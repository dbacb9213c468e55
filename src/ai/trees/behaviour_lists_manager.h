#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ai/trees/ai_behavior_mod.h"
#include "ai/trees/custom_character_behavior.h"

using BehaviorDefinitions = std::vector<std::shared_ptr<const CustomCharacterBehavior>>;
using BehaviorModDefinitions = std::vector<std::shared_ptr<const CustomAIBehaviorMod>>;

/// Behaviours and mods that several kinds of enemy share.
class BehaviourList {
public:
    /// Throws an AssetLoadException.
    void Load(const XmlNode& element);

    const std::string& Name() const { return name; }
    const BehaviorDefinitions& Behaviours() const { return behaviours; }
    const BehaviorModDefinitions& BehaviourMods() const { return behaviour_mods; }

private:
    void load_behaviour(const XmlNode& element);
    void load_mod(const XmlNode& element);

    std::string name;
    BehaviorDefinitions behaviours;
    BehaviorModDefinitions behaviour_mods;
};

namespace BehaviourListsManager {

void Reset();
void Load(const XmlNode& root);

/// Null when no list has this name; the miss is logged.
const BehaviourList* GetBehaviourList(std::string_view name);

}  // namespace BehaviourListsManager
