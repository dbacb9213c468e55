#include "levels/objects/components.h"

#include "engine/templates/component_list.h"
#include "levels/objects/breaking_wall.h"
#include "levels/objects/character_level_chest.h"
#include "levels/objects/chest.h"
#include "levels/objects/door.h"
#include "levels/objects/interactable_trap.h"
#include "levels/objects/level_action.h"
#include "levels/objects/level_trigger.h"
#include "levels/objects/player_start_point.h"
#include "levels/objects/shrine.h"
#include "levels/objects/trap.h"

void AddLevelObjectComponents(engine::ComponentList& list) {
    list.Add<InteractableObject, InteractableObjectAnimationEventsReciever>();
    list.Add<Chest, CharacterLevelChest, Door, BreakingWall, Shrine, InteractableTrap, ChestPoisonTrap>();
    list.Add<PlayerStartPoint, LevelTrigger, StartLevelTrigger, EndLevelTrigger, OnLevelAction,
             OnPlayerEvent>();
}
