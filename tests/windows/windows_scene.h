#pragma once

#include <gtest/gtest.h>

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "characters/game_player.h"
#include "engine/scene/scene.h"
#include "gui/front/game_gui_base.h"
#include "items/items_manager.h"
#include "rules/game_state.h"
#include "support/game_test.h"
#include "support/screen.h"
#include "windows/manager/game_windows_manager.h"

/// The shipped town with its windows.
struct InTown : GameTest {
    using Key = engine::Key;

    InTown() : GameTest("Scenes/Town") { Run(1); }
};

constexpr Vec2 kBesideTheWindow{4, 400};

inline GameWindowsManager& Windows() {
    return *engine::Scene::FindAll<GameWindowsManager>().at(0);
}

inline HumanInventory& Bags() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

inline std::shared_ptr<ItemData> NewItem(std::uint16_t id) {
    const ItemInfo& info = *ItemsManager::GetInfo(id);
    return info.CreateData(1, info.Quality());
}

/// A click, and the time that windows take to fade.
inline void Use(std::string_view names) {
    Screen::Click(names);
    Screen::Settle();
}

/// All that a window reports while this lives.
struct Reports : std::vector<WindowAction> {
    explicit Reports(WindowEvent& event) {
        event.Connect(connections, [this](WindowAction action) { push_back(action); });
    }
    std::vector<WindowAction> Take() { return std::exchange<std::vector<WindowAction>>(*this, {}); }

    GameEvent::EventConnections connections;
};
