#include "engine/drawing/drawing.h"

#include <memory>

#include "engine/base/log.h"
#include "engine/drawing/renderer/renderer.h"
#include "engine/drawing/window.h"

#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#include <stb_image_write.h>

namespace engine::Drawing {
namespace {

std::unique_ptr<SceneRenderer> renderer;

}  // namespace

void DrawCameras() {
    if (!Window::IsWatched()) return;
    if (!renderer) renderer = std::make_unique<SceneRenderer>();
    renderer->DrawCameras();
}

void DrawInterface(std::span<const Batch> batches) {
    if (renderer && Window::IsWatched()) renderer->DrawInterface(batches);
}

void Show() {
    if (renderer && Window::IsWatched()) renderer->Show();
}

Picture TakePicture() {
    return renderer ? renderer->ReadPicture() : Picture();
}

bool SavePicture(const std::string& path) {
    const Picture picture = TakePicture();
    if (picture.pixels.empty()) {
        log::Error(path + ": there is no picture to save");
        return false;
    }
    if (stbi_write_png(path.c_str(), picture.width, picture.height, 4, picture.pixels.data(),
                       picture.width * 4))
        return true;
    log::Error(path + ": the picture can't be written");
    return false;
}

void Release() {
    renderer.reset();
}

}  // namespace engine::Drawing
