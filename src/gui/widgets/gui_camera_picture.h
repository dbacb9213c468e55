#pragma once

#include "engine/drawing/camera.h"
#include "engine/interface/image.h"

namespace GUIParts {

/// For each frame: a camera that draws on request is drawn only while its picture is seen. Without one the
/// place stays empty.
inline void ShowCamera(engine::Image* image, engine::Camera* camera) {
    if (!image) return;
    image->SetEnabled(camera != nullptr);
    if (!camera) return;
    image->SetTexture(camera->Target());
    camera->Request();
}

}  // namespace GUIParts
