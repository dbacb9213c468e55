#include "game/components.h"

#include "engine/templates/component_list.h"
#include "game/fader.h"
#include "game/game_system_helper.h"
#include "game/scene_loader.h"

void AddGameComponents(engine::ComponentList& list) {
    list.Add<GameSystemHelper, SceneLoader, Fader>();
}
