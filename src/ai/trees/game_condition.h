#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "core/engine_types.h"

/// A question about another enemy, on which a behaviour mod can depend.
class GameCondition {
public:
    virtual ~GameCondition() = default;

    /// "character" asks what that enemy does, "ai_status" whether it is dead. Null for other words.
    static std::unique_ptr<GameCondition> Create(std::string_view type_word);

    /// Throws an AssetLoadException.
    virtual void Load(const XmlNode& element) = 0;
    virtual bool GetResult() = 0;
};

class GameConditionContainer {
public:
    /// The children "Condition" of the element. Throws an AssetLoadException.
    void Load(const XmlNode& element);

    /// Whether all hold.
    bool GetResult() const;
    bool IsEmpty() const { return conditions.empty(); }

private:
    std::vector<std::unique_ptr<GameCondition>> conditions;
};
