#pragma once

#include <string>
#include <vector>

#include "engine/interface/control.h"
#include "engine/scene/component.h"
#include "events/event.h"
#include "rules/scene_load_type.h"

/// Placeholder for the interface of a scene: tells that the scene can be seen, and leads on to other scenes.
class SceneEntry : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Started() override;

private:
    struct Exit {
        engine::Ref<engine::Button> button;
        std::string textKey;
        SceneLoadType to = SceneLoadType::MainMenu;

        void Describe(engine::Fields& fields);
    };

    void open();

    SceneLoadType type = SceneLoadType::Town;
    std::string ambientSound;  // music
    std::vector<Exit> exits;
    GameEvent::EventConnections save_loaded_connection;
};
