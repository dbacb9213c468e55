#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/drawing/batch.h"

namespace engine {

class SceneObject;

struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;  // red, green, blue, alpha; the highest row first
};

}  // namespace engine

/// Shows the scene: what its cameras see, the interface above it, and the finished picture in the window.
/// Without a window every call does nothing and costs nothing.
namespace engine::Drawing {

/// Draws what each camera sees. A frame calls it before the interface and the overlays.
void DrawCameras();
void DrawInterface(std::span<const Batch> batches);
/// Puts the finished frame on the screen.
void Show();

/// The current frame; 0 by 0 without a window.
Picture TakePicture();
/// Writes the current frame as a PNG file; false after a failure, which is logged.
bool SavePicture(const std::string& path);

/// Gives back all that is on the graphics card; the window calls it before it closes.
void Release();

}  // namespace engine::Drawing
