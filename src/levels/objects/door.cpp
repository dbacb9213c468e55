#include "levels/objects/door.h"

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/input/object_selector.h"
#include "rules/game_layer.h"

void Door::Describe(engine::Fields& fields) {
    InteractableObject::Describe(fields);
    fields("key", key);
    fields.Optional("openedOnObjects", openedOnObjects);
    fields.Optional("openedOffObjects", openedOffObjects);
    fields.Optional("doorCollider", doorCollider);
}

void Door::Created() {
    InteractableObject::Created();
    if (!is_leaf(doorCollider)) doorCollider = find_leaf();
}

bool Door::is_leaf(const engine::Collider* collider) const {
    return collider && !collider->IsTrigger() && collider->Object().Layer() == GameLayer::Door &&
           collider->Object().IsBelow(Object());
}

/// The widest that could be one.
engine::Collider* Door::find_leaf() const {
    engine::Collider* widest = nullptr;
    float largest = -1;
    for (auto* collider : Object().FindAllBelow<engine::Collider>(engine::Inactive::Included)) {
        const Vec3 extents = collider->WorldBounds().extents;
        const float width = extents.x * extents.x + extents.z * extents.z;
        if (!is_leaf(collider) || width <= largest) continue;
        widest = collider;
        largest = width;
    }
    return widest;
}

void Door::StartInteraction(GamePlayer* player) {
    if (key != KeyInfo::KeyType::None && !(player && player->UseKey(key))) return;
    open();
    ObjectSelector::EnableSelection();
    event_door_opened.Run(this);
}

void Door::open() {
    is_opened = true;
    setAnimationVariable(true);
    ::SetActive(openedOnObjects, true);
    ::SetActive(openedOffObjects, false);
}

void Door::restoreSwitched() {
    mute();
    open();
}
