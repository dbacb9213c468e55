#pragma once

/// Has purchases checked by the makers' server. Placeholder: there are none.
namespace PurchaseValidationClient {

inline void Init() {}
inline void Update() {}

}  // namespace PurchaseValidationClient
