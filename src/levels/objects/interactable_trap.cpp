#include "levels/objects/interactable_trap.h"

#include "characters/game_player.h"
#include "characters/player.h"
#include "engine/templates/fields.h"
#include "gui/input/object_selector.h"
#include "levels/objects/trap.h"

void InteractableTrap::Describe(engine::Fields& fields) {
    InteractableObject::Describe(fields);
    fields.Optional("onObjects", onObjects);
    fields.Optional("offObjects", offObjects);
}

void InteractableTrap::StartInteraction(GamePlayer* player) {
    press();
    ObjectSelector::EnableSelection();
    if (auto* trap = Object().Find<TrapBase>(); trap && player) trap->Trigger(player->Player());
}

void InteractableTrap::press() {
    is_activated = true;
    setAnimationVariable(true);
    ::SetActive(onObjects, true);
    ::SetActive(offObjects, false);
}

void InteractableTrap::restoreSwitched() {
    mute();
    press();
}
