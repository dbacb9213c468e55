#include "engine/drawing/drawing.h"

#include "engine/base/log.h"

namespace engine::Drawing {

void DrawCameras() {}
void DrawInterface(std::span<const Batch>) {}
void Show() {}

bool SavePicture(const std::string& path) {
    log::Error(path + ": there is no picture to save without a window");
    return false;
}

}  // namespace engine::Drawing
