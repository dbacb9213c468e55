#pragma once

#include <functional>

/// How outside services and other threads reach the game: what they post runs at the start of the next frame.
namespace engine::MainThread {

/// Forgets what has not run yet.
void Reset();

/// From any thread.
void Post(std::function<void()> call);

/// Called by the frame. What is posted meanwhile waits for the next one.
void RunPosted();

}  // namespace engine::MainThread
