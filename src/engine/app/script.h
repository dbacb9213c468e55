#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/input/input.h"

namespace engine {

/// A player made of text, for demonstrations and checks. Each line is a time in seconds and what happens
/// then:
///     0.5 down W
///     2   up W
///     2.1 press 640 360      the finger goes down, in pixels from the lower left
///     2.2 move 700 360
///     2.3 lift
///     2.5 click 640 360      press and lift
///     3   wheel -1
///     3.5 picture walk.png
///     4   quit
/// Empty lines and those that begin with # are passed over.
class Script {
public:
    static std::optional<Script> Parse(std::string_view text, std::string& error);

    /// Feeds the input with everything due up to now. Gives the pictures to take after this frame.
    std::vector<std::string> Play(double seconds);
    bool HasQuit() const { return quit; }
    /// Whether one of its steps ends the run.
    bool WillQuit() const;

private:
    enum class Act { Down, Up, Press, Move, Lift, Click, Wheel, Picture, Quit };
    struct Step {
        double time = 0;
        Act act = Act::Quit;
        Key key = Key::None;
        Vec2 position{0};
        float notches = 0;
        std::string file;
    };
    static bool parse_step(std::string_view line, Step& step);

    std::vector<Step> steps;
    std::size_t next = 0;
    Vec2 finger{0};
    bool quit = false;
};

}  // namespace engine
