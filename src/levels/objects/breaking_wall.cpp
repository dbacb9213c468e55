#include "levels/objects/breaking_wall.h"

#include "engine/templates/fields.h"

void BreakingWall::Describe(engine::Fields& fields) {
    fields.Optional("deactivateIfBroken", deactivateIfBroken);
    fields.Optional("activateIfBroken", activateIfBroken);
    fields("checkBrokenObject", checkBrokenObject);
}

bool BreakingWall::Load(BinaryUnit& unit) {
    bool is_broken;
    if (!unit.Stream().ReadBool(is_broken)) return false;
    if (is_broken) set_broken();
    return true;
}

void BreakingWall::set_broken() {
    SetActive(deactivateIfBroken, false);
    SetActive(activateIfBroken, true);
}
