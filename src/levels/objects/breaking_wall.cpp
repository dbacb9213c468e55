#include "levels/objects/breaking_wall.h"

#include "engine/templates/fields.h"

void BreakingWall::Describe(engine::Fields& fields) {
    fields.Optional("deactivateIfBroken", deactivateIfBroken);
    fields.Optional("activateIfBroken", activateIfBroken);
    fields("checkBrokenObject", checkBrokenObject);
}

void BreakingWall::restoreSwitched() {
    SetActive(deactivateIfBroken, false);
    SetActive(activateIfBroken, true);
}
