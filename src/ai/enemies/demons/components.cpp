/*
 * Registers the demon kinds, along with the handler that passes landing events from animation
 * clips to flying beasts.
 */
#include "ai/enemies/demons/components.h"

#include "ai/enemies/demons/demon_ai.h"
#include "ai/enemies/demons/demon_bat_ai.h"
#include "ai/enemies/demons/demon_minion_ai.h"
#include "ai/enemies/demons/hell_dog_ai.h"
#include "engine/templates/component_list.h"

void AddDemonComponents(engine::ComponentList& list) {
    list.Add<HellDogAI, DemonAI, DemonMinionAI, DemonBatAI, FlyBeastAnimationEventsHandler>();
}
