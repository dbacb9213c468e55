#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "ai/trees/behavior_parameter.h"
#include "rules/ai_signal_type.h"

/// What the data say of one behaviour of a kind of enemy: which tree it runs, and what may start or break it.
class CustomCharacterBehavior {
public:
    /// `None` for an unknown word.
    static AISignalType GetSignal(std::string_view word);

    /// The element "Behavior". Throws an AssetLoadException.
    void Load(const XmlNode& element);

    const std::string& Name() const { return name; }
    const std::string& Address() const { return address; }
    /// Those that switch to it.
    std::span<const AISignalType> Signals() const { return signals; }
    /// Only force switches to a lower one.
    std::uint8_t Priority() const { return priority; }
    /// It is never the one to return to.
    bool NoLast() const { return no_last; }
    const BehaviorParameterContainer& OverrideParameters() const { return parameters; }

private:
    std::string name, address;
    std::vector<AISignalType> signals;
    std::uint8_t priority = 0;
    bool no_last = false;
    BehaviorParameterContainer parameters;
};
