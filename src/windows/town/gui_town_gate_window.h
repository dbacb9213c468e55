#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/animations/animation_container.h"
#include "engine/interface/canvas.h"
#include "gui/map/gui_map_level.h"
#include "windows/town/gui_map_level_window.h"

/// The world map behind the gate. What has opened since the last visit appears piece by piece; a click on a
/// point shows its level.
class GUITownGateWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show() override;
    /// Not while something appears.
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void onUpdate() override;
    void bind_map_levels();
    void reveal_new_points();
    void on_point_click(GUIMapLevel& entry);
    void show_clicked_level();
    void deselect();

    engine::Ref<engine::CanvasGroup> canvasGroup;  // of the points
    engine::Ref<engine::Text> townTitle;
    std::string townKey;
    engine::Ref<GUITripleStateButton> closeButton;
    std::vector<engine::Ref<GUIMapLevel>> mapLevels;
    engine::Ref<GUIMapLevelWindow> levelWindow;  // the town's front shows and ticks it
    engine::Ref<engine::SceneObject> selection;  // turns around the selected point
    std::unique_ptr<AnimationBase> selectionAnimation;
    float itemsShowDelay = 0.5f;         // seconds between two pieces
    float selectionRotationSpeed = -30;  // degrees a second

    bool is_bound = false;
    AnimationContainer show_animation;
    engine::Ref<GUIMapPoint> selected_point;
    engine::Ref<GUIMapLevel> clicked_map_level;  // waits until everything has appeared
};
