#include "ai/ai_manager.h"

namespace AIManager {

void Reset() {}
void OnDestroy() {}

}  // namespace AIManager
