#pragma once

#include <cstdint>

namespace StoresManager {

/// The trader's and the smith's store, and the two that stand in for them during the first visit. The words
/// are data keys, and saved.
enum class StoreType : std::int32_t {
    Ordinary,
    Blacksmith,
    BlacksmithTutorial,
    OrdinaryTutorial,
    Count,
    Unknown
};

}  // namespace StoresManager
