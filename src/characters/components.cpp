/*
 * Registers the player and the handler of animation events in the caller's component list.
 */
#include "characters/components.h"

#include "characters/character_animation_events_handler.h"
#include "characters/player.h"
#include "engine/templates/component_list.h"

void AddCharacterComponents(engine::ComponentList& list) {
    list.Add<Player, CharacterAnimationEventsHandler>();
}
