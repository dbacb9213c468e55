#include "engine/drawing/camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/drawing/window.h"
#include "engine/templates/fields.h"

namespace engine {

void Camera::Describe(Fields& fields) {
    fields("fieldOfView", fieldOfView);
    fields("straight", straight);
    fields("straightHeight", straightHeight);
    fields("nearDistance", nearDistance);
    fields("farDistance", farDistance);
    fields("layers", layers);
    fields("order", order);
    fields("background", background);
    fields("flatLight", flatLight);
    fields("keepsPicture", keepsPicture);
    fields("onRequest", onRequest);
    fields("targetSize", targetSize);
}

const std::shared_ptr<Texture>& Camera::Target() const {
    if (!target && targetSize.x >= 1 && targetSize.y >= 1)
        target = std::make_shared<Texture>(static_cast<int>(targetSize.x), static_cast<int>(targetSize.y),
                                           Texture::Kind::Target);
    return target;
}

glm::ivec2 Camera::PixelSize() const {
    if (const auto& texture = Target()) return {texture->Width(), texture->Height()};
    return Window::Size();
}

Mat4 Camera::View() const {
    const Vec3 eye = Object().Position();
    return glm::lookAtLH(eye, eye + Object().Forward(), Object().Up());
}

Mat4 Camera::Projection() const {
    const Vec2 size = PixelSize();
    const float aspect = size.x / size.y;
    if (!straight) return glm::perspectiveLH_NO(glm::radians(fieldOfView), aspect, nearDistance, farDistance);
    const float up = straightHeight / 2, side = up * aspect;
    return glm::orthoLH_NO(-side, side, -up, up, nearDistance, farDistance);
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
    const Vec4 seen = View() * Vec4(point, 1);
    const Vec4 clip = Projection() * seen;
    const float w = clip.w == 0 ? 1e-6f : clip.w;
    return {clip.x / w / 2 + 0.5f, clip.y / w / 2 + 0.5f, seen.z};
}

Vec3 Camera::WorldToPixel(Vec3 point) const {
    return WorldToViewport(point) * Vec3(Vec2(PixelSize()), 1);
}

Ray Camera::ViewportToRay(Vec2 point) const {
    const Mat4 back = glm::inverse(Projection() * View());
    const Vec4 begin = back * Vec4(point * 2.0f - 1.0f, -1, 1), end = back * Vec4(point * 2.0f - 1.0f, 1, 1);
    const Vec3 from = Vec3(begin) / begin.w;
    return {from, glm::normalize(Vec3(end) / end.w - from)};
}

Ray Camera::PixelToRay(Vec2 pixel) const {
    return ViewportToRay(pixel / Vec2(PixelSize()));
}

}  // namespace engine
