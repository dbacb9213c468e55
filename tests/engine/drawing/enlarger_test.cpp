#include <gtest/gtest.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/drawing/renderer/film.h"
#include "engine/drawing/room.h"

namespace engine {
namespace {

constexpr glm::ivec2 kSmall{36, 36}, kLarge{80, 80};

/// Where the slanted edge of something white lies, as a share of the picture.
float EdgeAt(float height, float moved) {
    return 0.3f + moved + 0.37f * height;
}

/// A film sees the edge through this view, pixel by pixel.
void Expose(Film& film, const Mat4& view) {
    film.Expose();
    gl::ClearColor(0, 0, 0, 1);
    gl::Clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    const Mat4 back = glm::inverse(film.GetEnlarger()->Shifted(view));
    gl::Enable(GL_SCISSOR_TEST);
    gl::ClearColor(1, 1, 1, 1);
    for (int y = 0; y < kSmall.y; ++y)
        for (int x = 0; x < kSmall.x; ++x) {
            const Vec2 pixel = (Vec2(x, y) + 0.5f) / Vec2(kSmall) * 2.0f - 1.0f;
            const Vec2 place = Vec2(back * Vec4(pixel, 1, 1)) * 0.5f + 0.5f;
            if (place.x < EdgeAt(place.y, 0)) continue;
            gl::Scissor(x, y, kSmall.x - x, 1);
            gl::Clear(GL_COLOR_BUFFER_BIT);
            break;
        }
    gl::Disable(GL_SCISSOR_TEST);
}

/// How far the edge in the picture is from the true one, in its pixels: in the worst row.
float WorstError(float moved) {
    float worst = 0;
    for (int y = 8; y < kLarge.y - 8; ++y) {
        std::uint8_t row[kLarge.x * 4];
        gl::ReadPixels(0, y, kLarge.x, 1, GL_RGBA, GL_UNSIGNED_BYTE, row);
        float dark = 0;
        for (int x = 0; x < kLarge.x; ++x) dark += 1 - static_cast<float>(row[x * 4]) / row[kLarge.x * 4 - 4];
        const float height = (static_cast<float>(y) + 0.5f) / kLarge.y;
        worst = std::max(worst, std::abs(dark - EdgeAt(height, moved) * kLarge.x));
    }
    return worst;
}

TEST(EnlargerTest, SmallPicturesAddUpToOneWithStraightEdgesThatKeepUpWithTheCamera) {
    HiddenWindow window;
    Atmosphere& air = Scene::Create("Air").Add<Atmosphere>();
    air.bloom = air.vignette = air.cornerShade = 0;
    FilmShaders shaders;
    Film film(kSmall, kLarge);
    const DrawTarget picture(kLarge, GL_RGBA8);
    const auto error_after = [&](int pictures, float step, float& moved) {
        for (int i = 0; i < pictures; ++i) {
            moved += step;
            const Mat4 view = glm::translate(Mat4(1), Vec3(2 * moved, 0, 0));
            Expose(film, view);
            film.Develop(shaders, air, {.view = Vec2(0), .nearest = 0.1f, .farthest = 10, .sight = view},
                         true, picture);
        }
        gl::BindFramebuffer(GL_FRAMEBUFFER, picture.framebuffer.Name());
        return WorstError(moved);
    };
    float moved = 0;
    EXPECT_GT(error_after(1, 0, moved), 0.7f) << "one alone has no detail";
    EXPECT_LT(error_after(47, 0, moved), 0.5f);
    EXPECT_LT(error_after(10, 0.011f, moved), 0.7f);
}

}  // namespace
}  // namespace engine
