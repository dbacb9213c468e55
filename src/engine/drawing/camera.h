#pragma once

#include <memory>

#include "engine/drawing/active_list.h"
#include "engine/drawing/texture.h"
#include "engine/scene/layers.h"
#include "engine/scene/scene_object.h"

namespace engine {

struct Ray {
    Vec3 from, direction;  // of length 1
};

/// Shows the scene from where its object stands, looking along the object's forward.
class Camera : public Component, public ActiveList<Camera> {
public:
    float fieldOfView = 60;    // degrees from the lower to the upper edge
    bool straight = false;     // without perspective, as for a map
    float straightHeight = 5;  // metres from the lower to the upper edge
    float nearDistance = 0.1f, farDistance = 100;
    LayerMask layers = kAllLayers;
    int order = 0;  // later ones draw above earlier ones
    Color background{0.02f, 0.02f, 0.03f, 1};
    float flatLight = 0;  // above 0 it sees everything this bright, without lamps, sun and shadows: for a map
    bool keepsPicture = false;  // draws above what earlier cameras have drawn
    bool onRequest = false;     // draws only in frames for which Request was called
    Vec2 targetSize{0, 0};      // pixels; draws into a texture of its own when set

    void Request() { requested = true; }
    /// What it draws into instead of the screen; null for the screen.
    const std::shared_ptr<Texture>& Target() const;
    void SetTarget(std::shared_ptr<Texture> texture) { target = std::move(texture); }

    /// From 0, 0 in the lower left corner to 1, 1; z is the distance in metres, negative behind the camera.
    Vec3 WorldToViewport(Vec3 point) const;
    /// The same in pixels of the screen or target.
    Vec3 WorldToPixel(Vec3 point) const;
    Ray ViewportToRay(Vec2 point) const;
    Ray PixelToRay(Vec2 pixel) const;

    Mat4 View() const;
    Mat4 Projection() const;
    glm::ivec2 PixelSize() const;

    void Describe(Fields& fields) override;
    void Enabled() override { enlist(); }
    void Disabled() override { leave_list(); }

private:
    friend class SceneRenderer;
    mutable std::shared_ptr<Texture> target;
    bool requested = false;
};

}  // namespace engine
