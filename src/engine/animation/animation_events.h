#pragma once

#include <concepts>
#include <string_view>

namespace engine {

/// An event of a clip on its way to the component that knows what to do.
class AnimationEvent {
public:
    AnimationEvent(std::string_view event_name, std::string_view event_text)
        : name(event_name), text(event_text) {}

    /// Calls `operation`, with the event's text if it takes one, when the event has this name.
    template <class Operation>
    void operator()(std::string_view operation_name, Operation operation) {
        if (taken || operation_name != name) return;
        taken = true;
        if constexpr (std::invocable<Operation, std::string_view>)
            operation(text);
        else
            operation();
    }

private:
    std::string_view name, text;
    bool taken = false;
};

/// A component beside an Animator that clip events may call. It names each operation once:
///     void Door::OnAnimationEvent(AnimationEvent& event) {
///         event("OnStartInteractionSound", [&] { PlayOpenSounds(); });
///         event("OnPlaySound3D", [&](std::string_view sound) { PlaySound(sound); });
///     }
class AnimationListener {
public:
    virtual void OnAnimationEvent(AnimationEvent& event) = 0;

protected:
    ~AnimationListener() = default;
};

}  // namespace engine
