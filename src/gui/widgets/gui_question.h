#pragma once

#include <functional>
#include <utility>

#include "events/event.h"
#include "rules/window_types.h"

/// Waits for the answer in a window that serves many. It is over with the answer, not with the window's
/// fading: the next yes belongs to somebody else.
class GUIQuestion {
public:
    /// In place of an earlier one that is still open.
    void Await(WindowEvent& window, std::function<void()> on_yes, std::function<void()> otherwise = {}) {
        Forget();
        window.Connect(connection, [this, on_yes = std::move(on_yes),
                                    otherwise = std::move(otherwise)](WindowAction action) {
            using enum WindowAction;
            if (action != YesClicked && action != NoClicked && action != Closed) return;
            Forget();
            if (action == YesClicked)
                on_yes();
            else if (otherwise)
                otherwise();
        });
    }
    bool IsOpen() const { return !connection.Empty(); }
    void Forget() { connection.DisconnectAll(); }

private:
    GameEvent::EventConnections connection;
};
