#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "ai/trees/game_condition.h"

class AIBase;
class AIBehaviorMod;

/// What the data say of a behaviour mod: a rule that is tried in every frame and switches its enemy to a
/// behaviour, such as "fight when you see the player".
class CustomAIBehaviorMod : public std::enable_shared_from_this<CustomAIBehaviorMod> {
public:
    virtual ~CustomAIBehaviorMod() = default;

    /// Null for an unknown word. The kinds are in behavior_mod_kinds.cpp.
    static std::shared_ptr<CustomAIBehaviorMod> Create(std::string_view type_word);

    /// The element "BehaviorMod". Throws an AssetLoadException.
    virtual void Load(const XmlNode& element);
    /// The mod of one enemy.
    virtual std::unique_ptr<AIBehaviorMod> CreateMode(AIBase& owner) const = 0;

    const std::string& Name() const { return name; }
    const std::string& Behavior() const { return behavior; }
    const std::string& DialogName() const { return dialog_name; }
    /// Higher ones are tried first.
    std::uint8_t Priority() const { return priority; }
    bool IsStartActive() const { return is_start_active; }
    const GameConditionContainer& Conditions() const { return conditions; }

private:
    std::string name, behavior, dialog_name;
    std::uint8_t priority = 0;
    bool is_start_active = false;
    GameConditionContainer conditions;
};

/// The mod of one enemy.
class AIBehaviorMod {
public:
    AIBehaviorMod(const CustomAIBehaviorMod& custom, AIBase& controller)
        : definition(custom.shared_from_this()), owner(controller) {}
    virtual ~AIBehaviorMod() = default;

    /// True when it has asked for its behaviour, also in vain.
    bool DoCheck();

    AIBase& Owner() const { return owner; }
    const std::string& Name() const { return definition->Name(); }
    std::uint8_t Priority() const { return definition->Priority(); }
    bool IsActive() const { return is_active; }
    /// For the owner, who keeps the list of the active ones.
    void SetActive(bool on) { is_active = on; }

private:
    virtual bool check() = 0;

    std::shared_ptr<const CustomAIBehaviorMod> definition;
    AIBase& owner;
    bool is_active = false;
};
