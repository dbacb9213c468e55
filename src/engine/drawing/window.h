#pragma once

#include <string>

#include "engine/base/math.h"

struct SDL_Window;

/// The window in which the game is seen, or a hidden place to draw into on a machine without a display.
namespace engine::Window {

enum class Kind {
    OnScreen,
    Hidden,  // for pictures and tests; needs no display
    None     // nothing is drawn; only the size counts
};

struct Options {
    std::string title = "Game";
    int width = 1280, height = 720;
    bool full_screen = false;
    Kind kind = Kind::OnScreen;
};

/// False when nothing can be drawn. A missing display or graphics driver is logged; the game then runs
/// unseen.
bool Open(const Options& options);
void Close();
/// May be asked on any thread.
bool IsOpen();
/// Whether nobody can see it: asked for so, or for want of a display.
bool IsHidden();
/// Whether somebody watches a picture that the driver draws on the processor. It is then made smaller and
/// plainer; pictures in a hidden window have all the time they need.
bool IsSlow();

/// In pixels, at least 1 by 1. Without a window it is the size that was asked for.
glm::ivec2 Size();
bool IsMinimised();
/// Frames that nobody looks at need not be drawn: a hidden window is watched only when a picture is due.
void SetWatched(bool on);
/// Open, not minimised, and watched.
bool IsWatched();
void ToggleFullScreen();
void SetVerticalSync(bool on);

/// Shows what was drawn.
void Swap();

/// For the input; null without a window.
SDL_Window* Handle();

}  // namespace engine::Window
