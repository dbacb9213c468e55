#pragma once

#include "engine/app/launch_options.h"
#include "events/event.h"

/// The program around the frames: opens window and sound, steps the game until the player leaves, and takes
/// the pictures that were asked for.
namespace engine::App {

/// Opens what the options ask for and starts the assets. A machine without display or sound is no error.
void Open(const LaunchOptions& options, const std::string& title);
/// Loads the first scene and steps frames until somebody quits; then closes what Open has opened.
/// The result is the program's exit code.
int Run(void (*after_frame)() = nullptr);

/// Ends the run after this frame.
void Quit(int exit_code = 0);

/// True when the window is minimised or about to close, false when it comes back.
GameEvent::Event<bool>& SentToBackground();
/// Before each frame. While another program has the keys, the game is in the background too.
void FollowWindow(bool is_minimised);

/// At most so many frames a second; 0 for no limit.
void SetFrameLimit(int frames_per_second);

}  // namespace engine::App
