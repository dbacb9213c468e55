#include <gtest/gtest.h>

#include <utility>
#include <vector>

#include "engine/interface/canvas.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/gui_window.h"

namespace {

using enum WindowAction;
using Actions = std::vector<WindowAction>;

struct Window {
    explicit Window(bool fades) {
        engine::SceneObject& object = engine::Scene::Create("Window");
        object.SetActive(false);
        if (fades) object.Add<engine::CanvasGroup>();
        window = object.Add<GUIWindow>();
        window->Init();
        window->EventWindowAction().Connect(connections,
                                            [this](WindowAction action) { heard.push_back(action); });
    }
    GUIWindow* operator->() const { return window; }
    /// What it has reported by then, since the last call.
    Actions After(float seconds) {
        engine::Clock::Advance(seconds);
        window->Tick();
        return std::exchange(heard, {});
    }

    engine::Ref<GUIWindow> window;
    Actions heard;
    GameEvent::EventConnections connections;
};

TEST(WindowBase, ReportsItsOpeningAndClosingWhenTheFadingEnds) {
    engine::Clock::SetTimeScale(0);
    Window window(true);
    window->Show();
    EXPECT_EQ(window.After(0.1f), Actions{});
    EXPECT_TRUE(window->IsShowing());
    EXPECT_EQ(window.After(0.15f), Actions{Opened});
    window->Show();
    EXPECT_EQ(window.After(0.25f), Actions{});

    window->Hide();
    EXPECT_EQ(window.After(0.1f), Actions{});
    EXPECT_TRUE(window->IsHiding() && window->IsDisabled());
    window->Show();
    EXPECT_EQ(window.After(0.25f), Actions{Opened});
    window->Hide(Closed);
    EXPECT_EQ(window.After(0.25f), Actions{Closed});
    EXPECT_FALSE(window->Object().IsActive());

    window->Show();
    window.After(0.1f);
    window->Hide();
    EXPECT_EQ(window.After(0.15f), Actions{Closed});
}

TEST(WindowBase, AnswersOnceUntilItIsShownAgain) {
    Window window(true);
    for (int round = 0; round < 2; ++round) {
        window->Show();
        window.After(0.25f);
        window->Hide(YesClicked);
        window->Hide(YesClicked);
        window->Hide(NoClicked);
        EXPECT_EQ(window.After(0.25f), (Actions{YesClicked, Closed}));
    }
}

TEST(WindowBase, KnowsItsParentsUntilItHasReportedItsClosing) {
    Window bottom(false), middle(false), top(false);
    bottom->Show();
    middle->Show(bottom.window);
    top->Show(middle.window);
    top->SetParetsDisabled(true);
    EXPECT_TRUE(bottom->IsDisabled() && middle->IsDisabled() && !top->IsDisabled());

    top->EventWindowAction().Connect(top.connections, [&top] { top->SetParetsDisabled(false); });
    top->Hide();
    EXPECT_FALSE(bottom->IsDisabled() || middle->IsDisabled());
    top->SetParetsDisabled(true);
    EXPECT_FALSE(middle->IsDisabled());
}

TEST(Front, IsHarmlessWithoutAnInterface) {
    bool has_run = false;
    const auto connection = GameGUIBase::EventInventoryOpen().Connect([&has_run] { has_run = true; });
    GameGUIBase::ShowInventory();
    GameGUIBase::ShowMessage("key", "ok_button");
    GameGUIBase::ShowHelpMessage("key", 3, true);
    GameGUIBase::ShowHUD();
    EXPECT_FALSE(has_run);
    EXPECT_FALSE(GameGUIBase::IsHudShown());
    EXPECT_EQ(GameGUIBase::InventoryTab(), GUIInventoryTabType::Unknown);
    EXPECT_EQ(GameGUIBase::GetItemQualityColor(ItemQuality::Rare), (Color{1, 1, 1, 1}));
    EXPECT_EQ(GameGUIBase::NumGemStarsColors(), 0);

    GameGUIBase::EventInventoryOpen();
    EXPECT_FALSE(connection.IsValid()) << "it must not pass for a connection to a window";
}

}  // namespace
