#include "game/components.h"

#include "engine/templates/component_list.h"
#include "game/scenes/fader.h"
#include "game/scenes/scene_loader.h"
#include "game/start/game_system_helper.h"

void AddGameComponents(engine::ComponentList& list) {
    list.Add<GameSystemHelper, SceneLoader, Fader>();
}
