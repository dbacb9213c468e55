#pragma once

#include <gtest/gtest.h>

#include "engine/drawing/shape.h"
#include "engine/drawing/window.h"
#include "engine/scene/scene.h"

namespace engine {

/// A place of 160 by 90 pixels to draw into, without a display.
class HiddenWindow {
public:
    explicit HiddenWindow(int width = 160, int height = 90) {
        EXPECT_TRUE(Window::Open({.width = width, .height = height, .kind = Window::Kind::Hidden}));
    }
    ~HiddenWindow() {
        Scene::Reset();
        Window::Close();
    }
};

/// A plain box of one colour around the origin.
inline Asset<Model> MakeTestBox(Vec3 size, std::uint32_t color) {
    auto model = std::make_shared<Model>();
    ModelPart& part = model->parts.emplace_back();
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-1.0f, 1.0f}) {
            Vec3 normal(0), u(0), v(0);
            normal[axis] = side;
            u[(axis + 1) % 3] = side;  // mirrored with the side, so that both wind clockwise
            v[(axis + 2) % 3] = 1;
            const auto first = static_cast<std::uint32_t>(part.vertices.size());
            for (const Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)})
                part.vertices.push_back(
                    {(normal + u * corner.x + v * corner.y) * size * 0.5f, normal, color});
            for (const std::uint32_t i : {0u, 1u, 2u, 0u, 2u, 3u}) part.indices.push_back(first + i);
        }
    model->bounds = {Vec3(0), size * 0.5f};
    return model;
}

inline SceneObject& AddTestBox(Vec3 place, Vec3 size, std::uint32_t color) {
    SceneObject& object = Scene::Create("Box");
    object.SetPosition(place);
    object.Add<Shape>().SetModel(MakeTestBox(size, color));
    return object;
}

}  // namespace engine
