#pragma once

#include <memory>

#include "core/animations/animation_base.h"
#include "engine/interface/text.h"
#include "engine/templates/fields.h"
#include "gui/front/gui_window.h"

/// What the three panels about one item share. They stand beside the list that was clicked, and leave it
/// usable. Most of their buttons only report a choice, which the window manager carries out.
class GUIItemPanel : public GUIWindow {
public:
    void Describe(engine::Fields& fields) override {
        GUIWindow::Describe(fields);
        fields("title", title);
        fields("changeItemAnimation", changeItemAnimation);
    }

protected:
    /// An open panel stays open for the next item; this tells that it is another one.
    void play_change_animation() {
        if (changeItemAnimation) changeItemAnimation->Play();
    }

    engine::Ref<engine::Text> title;

private:
    void onUpdate() override {
        if (changeItemAnimation) changeItemAnimation->Update();
    }

    std::unique_ptr<AnimationBase> changeItemAnimation;
};
