#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "core/animations/fade_canvas_group_animation.h"
#include "engine/scene/scene_object.h"
#include "engine/templates/scenes.h"
#include "events/event.h"
#include "windows/dungeon/gui_advice_screen.h"

/// Hides each change of scene behind a cover. The first one in the program stays for ever. While it covers
/// the old scene, time stands still.
class SceneLoader : public engine::Component {
public:
    static constexpr int kRank = -2999;  // right behind GameSystemHelper

    /// A request is ignored while the old scene is being covered. Without a loader there is no cover.
    static void LoadScene(int build_index);
    static void LoadScene(std::string_view name);
    static bool IsLoading() { return instance && instance->is_loading; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;
    void Destroyed() override;

private:
    using Action = AnimationBase::AnimationAction;

    void set_loading(bool loading);
    void cover();
    void on_animation(Action action, int build_index);
    void on_engine_scene_loaded();
    void uncover() { showAnimation->PlayReverse(); }
    void hide();

    engine::Ref<engine::SceneObject> guiObject;  // the cover
    engine::Ref<GUIAdviceScreen> adviceScreen;   // for the time until a dungeon is built
    // Forwards it covers, backwards it uncovers.
    std::unique_ptr<FadeCanvasGroupAnimation> showAnimation = std::make_unique<FadeCanvasGroupAnimation>();
    std::optional<engine::SceneLoad> running_load;
    bool is_loading = false;
    bool need_show_advice_screen = false;
    bool uncovers_next_frame = false;
    GameEvent::EventConnection animation_action_connection;

    static inline engine::Ref<SceneLoader> instance;
};
