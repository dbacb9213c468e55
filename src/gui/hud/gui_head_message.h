#pragma once

/// Short lines over the heads of fighters. Placeholder: nobody speaks.
namespace GUIHeadMessage {

/// Prepares as many as are seen at once.
inline void Init() {}

}  // namespace GUIHeadMessage
