#include "engine/drawing/lights.h"

namespace engine {

const Atmosphere& Atmosphere::Current() {
    static const Atmosphere plain;
    return Active().empty() ? plain : *Active().back();
}

}  // namespace engine
