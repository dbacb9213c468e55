#pragma once

#include <span>
#include <string>

#include "engine/drawing/batch.h"

/// Shows the scene: what its cameras see, the interface above it, and the finished picture in the window.
/// Without a window every call does nothing and costs nothing.
namespace engine::Drawing {

/// Draws what each camera sees. A frame calls it before the interface and the overlays.
void DrawCameras();
void DrawInterface(std::span<const Batch> batches);
/// Puts the finished frame on the screen.
void Show();

/// Writes the current frame as a PNG file; false after a failure, which is logged.
bool SavePicture(const std::string& path);

}  // namespace engine::Drawing
