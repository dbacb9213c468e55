#pragma once

/// What the warriors' guild pays every day. Placeholder: nothing.
namespace SalaryManager {

/// For a new game.
inline void SetDefaultData() {}

}  // namespace SalaryManager
