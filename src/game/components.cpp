#include "game/components.h"

#include "ai/components.h"
#include "characters/components.h"
#include "core/components.h"
#include "engine/components.h"
#include "engine/templates/component_list.h"
#include "game/demos/components.h"
#include "game/scenes/fader.h"
#include "game/scenes/scene_loader.h"
#include "game/start/game_system_helper.h"
#include "gui/components.h"
#include "items/components.h"
#include "levels/components.h"
#include "platform/components.h"
#include "town/components.h"
#include "windows/components.h"

void AddGameplayComponents(engine::ComponentList& list) {
    engine::AddEngineComponents(list);
    platform::AddPlatformComponents(list);
    AddCoreComponents(list);
    AddItemComponents(list);
    AddCharacterComponents(list);
    AddAiComponents(list);
    AddLevelComponents(list);
    AddTownComponents(list);
    AddGuiComponents(list);
    AddWindowComponents(list);
    AddDemoComponents(list);
    list.Add<GameSystemHelper, SceneLoader, Fader>();
}
