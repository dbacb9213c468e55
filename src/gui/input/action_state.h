#pragma once

#include <memory>
#include <utility>
#include <vector>

namespace GameControls {

/// One source of an action's value: a key, a button, the stick.
class ActionBind {
public:
    virtual ~ActionBind() = default;

    /// Asked once a frame.
    virtual float GetState() = 0;
    virtual void ResetState() {}
};

/// The value of one action: the largest that its sources give.
class ActionState {
public:
    template <class Kind, class... Arguments>
    void Bind(Arguments&&... arguments) {
        binds.push_back(std::make_unique<Kind>(std::forward<Arguments>(arguments)...));
    }
    void Update();

    float GetState() const { return state; }
    float GetDelta() const { return delta; }
    /// Gives the value and uses the press up.
    float ClearState();
    void SetEnabled(bool enabled);
    void ResetState();

private:
    std::vector<std::unique_ptr<ActionBind>> binds;
    float state = 0;
    float delta = 0;
    bool clear = false;  // the press that is still held has been used
    bool is_enabled = true;
};

}  // namespace GameControls
