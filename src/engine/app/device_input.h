#pragma once

/// Carries the news of the window, the mouse, the keyboard and the game pad to the input.
namespace engine::DeviceInput {

struct News {
    bool quit = false;
    bool minimised = false;  // as it stands now
};

/// Everything since the last call. Without a window there is no news.
News Collect();

/// Lets the game pad go.
void Close();

}  // namespace engine::DeviceInput
