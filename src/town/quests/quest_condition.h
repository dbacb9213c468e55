#pragma once

#include <memory>
#include <string_view>

#include "core/engine_types.h"

/// What must hold for a quest to be offered.
class QuestCondition {
public:
    /// Null for an unknown type, which is logged.
    static std::unique_ptr<QuestCondition> Create(std::string_view type);
    virtual ~QuestCondition() = default;

    virtual void Load(const XmlNode& element) = 0;
    virtual bool IsTrue() const = 0;
};
