#pragma once

/// Creates the enemies and knows all that live. Placeholder: there are none.
namespace AIManager {

/// A scene goes, and its enemies with it.
inline void OnDestroy() {}

}  // namespace AIManager
