#pragma once

#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"
#include "events/event.h"

/// A button that its window can show and hide.
class GUIButtonBase : public engine::Component {
public:
    virtual void Show();
    virtual void Hide();
    bool IsShown() const { return is_shown; }

    virtual GameEvent::Event<>& EventClick() = 0;

    void Describe(engine::Fields& fields) override;

private:
    void set_shown(bool shown);

    engine::Ref<engine::SceneObject> rootObject;  // what comes and goes; without one, its own object
    bool is_shown = true;
};
