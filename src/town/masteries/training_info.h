#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "rules/price.h"

/// What the training of each level of a mastery costs, and how long it takes.
class TrainingInfo {
public:
    struct TrainingRequirements {
        ::Price Price{500};
        float Duration = 600;  // seconds

        bool operator==(const TrainingRequirements&) const = default;
    };

    void Load(const XmlNode& element);

    /// For reaching this level, from 1 on; beyond the last level those of the last.
    const TrainingRequirements& GetRequirements(std::int32_t level) const;

private:
    std::vector<TrainingRequirements> requirements{1};  // never empty
};

/// The tables by their names. Each mastery names its own.
namespace TrainingInfoManager {

void Reset();
void Load(const XmlNode& root);

/// Null when no table has this name; the miss is logged.
const TrainingInfo* GetTrainingInfo(std::string_view type);

}  // namespace TrainingInfoManager
