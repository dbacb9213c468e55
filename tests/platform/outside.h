#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/assets/assets.h"
#include "engine/interface/components.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/scene/clock.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/component_list.h"
#include "platform/answers.h"
#include "platform/components.h"
#include "platform/services.h"
#include "temporary_folder.h"

namespace platform {

/// The local services in a new folder of their own, with the game's windows.
struct OutsideTest : testing::Test {
    OutsideTest() {
        engine::Components::Register(engine::AddInterfaceComponents);
        engine::Components::Register(AddPlatformComponents);
        engine::Interface::SetScreenSize(engine::Vec2(1280, 720));
        Restart();
    }
    ~OutsideTest() override {
        engine::Scene::Reset();
        Answers::Reset();
        Outside() = {};
    }

    /// As if the player had ended the game and begun again.
    void Restart() const {
        engine::Scene::Reset();
        StartLocalServices(PlayersFolder());
    }
    std::string PlayersFolder() const { return (folder.path / "player").string(); }

    static void Frames(int count = 1) {
        for (int i = 0; i < count; ++i) engine::Frame::Step(0.1f);
    }
    /// Presses a button by its object's name; false when there is none to be seen.
    static bool Press(std::string_view name) {
        const engine::SceneObject* object = engine::Scene::FindNamed(name);
        if (!object) return false;
        engine::Interface::Arrange();
        const engine::Vec2 middle = engine::Rectangle::Of(*object)->ScreenRect().Middle();
        engine::Interface::SendPointer({0, middle, engine::TouchPhase::Began});
        engine::Interface::SendPointer({0, middle, engine::TouchPhase::Ended});
        return true;
    }

    TemporaryFolder folder;
};

}  // namespace platform
