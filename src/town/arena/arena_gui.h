#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "events/event.h"

class GUIArenaStart;
class GUIArenaWarriorsWindow;

/// What the arena shows before and after a fight. This is the level's front to it; the work is done in
/// windows/arena/. In a scene without one nothing happens, and the event never runs.
class ArenaGUI : public engine::Component {
public:
    ArenaGUI();
    ~ArenaGUI() override;

    /// Begins the countdown.
    static void StartFight();
    /// The countdown has ended.
    static GameEvent::Event<>& EventStartFight();
    /// Pauses the game until the window has closed.
    static void ShowWarriorsWindow();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;
    void LateUpdate() override;

private:
    static inline engine::Ref<ArenaGUI> instance;

    engine::Ref<GUIArenaWarriorsWindow> warriorsWindow;
    const std::unique_ptr<GUIArenaStart> arenaStart;
};
