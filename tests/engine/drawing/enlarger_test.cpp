/*
 * Feeds small pictures of 36 x 36 pixels to a film or straight to its enlarger and reads back the
 * 80 x 80 pictures built up from them. The first test draws a slanted edge with Expose, develops
 * it and lets WorstError compare the result with EdgeAt, so that drawing and measuring share one
 * formula. The other two look at how soon old brightness fades and which poses are remembered.
 */
#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/drawing/renderer/film.h"
#include "engine/drawing/room.h"

namespace engine {
namespace {

constexpr glm::ivec2 kSmall{36, 36}, kLarge{80, 80};

/// Where the slanted edge of something white lies, as a share of the picture.
float EdgeAt(float height, float moved) {
    // The slope lets the edge cross the pixels at another fraction from row to row. At half height
    // and unmoved it lies at 0.3 + 0.185 = 0.485, or 38.8 of 80 pixels.
    return 0.3f + moved + 0.37f * height;
}

void Clear(GLenum kind, GLint picture, Vec4 value) {
    // Looked up once, at the first call, so a GL context must be current by then.
    static const auto clear =
        reinterpret_cast<PFNGLCLEARBUFFERFVPROC>(SDL_GL_GetProcAddress("glClearBufferfv"));
    clear(kind, picture, &value.x);
}

/// Why everything in the picture moves.
enum class Cause { Camera, CameraBeforeSprites, Itself };

/// A film sees the edge through this view, pixel by pixel. All of it has gone so far since the last one.
void Expose(Film& film, const Mat4& view, float gone, Cause cause) {
    film.Expose();
    // Doubled because clip space is 2 wide, and negative because it points back to where things
    // were.
    const Vec2 way = -2.0f * (Vec2(gone, 0) + film.GetEnlarger()->Shift() / Vec2(kSmall));
    Clear(GL_DEPTH, 0, Vec4(cause == Cause::Itself ? 0.5f : 1));
    Clear(GL_COLOR, 1, cause == Cause::CameraBeforeSprites ? Vec4(5, 0.5f, 0, 0) : Vec4(way, 0, 0));
    Clear(GL_COLOR, 0, {0, 0, 0, 1});
    const Mat4 back = glm::inverse(film.GetEnlarger()->Shifted(view));
    // The scissor limits glClearBufferfv too, so one clear per row whitens all from the first
    // pixel beyond the edge. Pixels are either black or white, and finer detail can come only from
    // the shifts between pictures.
    gl::Enable(GL_SCISSOR_TEST);
    for (int y = 0; y < kSmall.y; ++y)
        for (int x = 0; x < kSmall.x; ++x) {
            const Vec2 pixel = (Vec2(x, y) + 0.5f) / Vec2(kSmall) * 2.0f - 1.0f;
            const Vec2 place = Vec2(back * Vec4(pixel, 1, 1)) * 0.5f + 0.5f;
            if (place.x < EdgeAt(place.y, 0)) continue;
            gl::Scissor(x, y, kSmall.x - x, 1);
            Clear(GL_COLOR, 0, Vec4(1));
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
        // Summing the darkness gives the edge's place in fractions of a pixel: 30 black pixels and
        // a half grey one make 30.5. The last pixel must be bright, as the others are divided by
        // it.
        for (int x = 0; x < kLarge.x; ++x) dark += 1 - static_cast<float>(row[x * 4]) / row[kLarge.x * 4 - 4];
        const float height = (static_cast<float>(y) + 0.5f) / kLarge.y;
        worst = std::max(worst, std::abs(dark - EdgeAt(height, moved) * kLarge.x));
    }
    return worst;
}

TEST(EnlargerTest, SmallPicturesAddUpToOneWithStraightEdgesWhateverMoves) {
    HiddenWindow window;
    Atmosphere& air = Scene::Create("Air").Add<Atmosphere>();
    air.bloom = air.vignette = air.cornerShade = 0;
    FilmShaders shaders;
    Film film(kSmall, kLarge);
    const DrawTarget picture(kLarge, GL_RGBA8);
    float moved = 0;
    Mat4 sight(1);
    const auto error_after = [&](int pictures, float step, Cause cause) {
        for (int i = 0; i < pictures; ++i) {
            moved += step;
            // Column 3 moves everything, while column 2 is multiplied by z, so that the two cancel
            // at z = 1.
            if (cause == Cause::Camera) sight[3].x += 2 * step;
            // What is far away stays where it is.
            if (cause == Cause::CameraBeforeSprites) sight[3].x += 2 * step, sight[2].x -= 2 * step;
            Expose(film, glm::translate(Mat4(1), Vec3(2 * moved, 0, 0)), step, cause);
            film.Develop(shaders, air, {.view = Vec2(0), .nearest = 0.1f, .farthest = 10, .sight = sight},
                         true, picture);
        }
        gl::BindFramebuffer(GL_FRAMEBUFFER, picture.framebuffer.Name());
        return WorstError(moved);
    };
    // A small pixel is 80 / 36 = 2.2 large ones wide, so a hard edge can be 1.1 off.
    EXPECT_GT(error_after(1, 0, Cause::Camera), 0.7f) << "one alone has no detail";
    EXPECT_LT(error_after(47, 0, Cause::Camera), 0.5f);
    EXPECT_LT(error_after(10, 0.011f, Cause::Camera), 0.7f);
    EXPECT_LT(error_after(10, -0.011f, Cause::Itself), 0.7f);
    EXPECT_LT(error_after(10, 0.011f, Cause::CameraBeforeSprites), 0.7f);
}

TEST(EnlargerTest, WhatHasGoneLeavesNotEvenAFaintTrace) {
    HiddenWindow window;
    const EnlargerShader shader;
    Enlarger enlarger(kSmall, kLarge);
    const DrawTarget small(kSmall, GL_RGBA8), ways(kSmall, GL_RGBA8), picture(kLarge, GL_RGBA8);
    // Core profiles refuse to draw without a bound vertex array, even an empty one.
    const gl::VertexArray nothing;
    gl::BindVertexArray(nothing.Name());
    ways.DrawInto();
    Clear(GL_COLOR, 0, Vec4(128, 0, 128, 0) / 255.0f);  // nothing moves
    const auto show = [&](int pictures, float brightness) {
        for (int i = 0; i < pictures; ++i) {
            small.DrawInto();
            Clear(GL_COLOR, 0, {Vec3(brightness), 0});
            enlarger.Enlarge(shader, small.color, ways.color, Mat4(1), picture.color);
        }
        std::uint8_t pixel[4];
        gl::BindFramebuffer(GL_FRAMEBUFFER, picture.framebuffer.Name());
        gl::ReadPixels(kLarge.x / 2, kLarge.y / 2, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
        return static_cast<float>(pixel[0]) / 255;
    };
    EXPECT_NEAR(show(20, 0.5f), 0.5f, 0.005f);
    // Of the step of 0.03, at least two thirds must show after three pictures.
    EXPECT_NEAR(show(3, 0.53f), 0.53f, 0.01f);
}

TEST(EnlargerTest, ShapesAreFollowedFromOnePictureToTheNext) {
    HiddenWindow window;
    const EnlargerShader shader;
    Enlarger enlarger(kSmall, kLarge);
    const DrawTarget small(kSmall, GL_RGBA8), picture(kLarge, GL_RGBA8);
    const Shape shape;
    const std::vector<Vec4> here(3, Vec4(1)), there(3, Vec4(2));
    const auto last_poses = [&](const std::vector<Vec4>& poses) {
        const std::vector<Vec4> last = enlarger.Remember(&shape, poses);
        // Enlarging ends a picture: what was remembered before it counts as last from then on.
        enlarger.Enlarge(shader, small.color, small.color, Mat4(1), picture.color);
        return last;
    };
    EXPECT_EQ(last_poses(here), here) << "new, it comes from nowhere";
    EXPECT_EQ(last_poses(there), here);
    EXPECT_EQ(last_poses(there), there);
    // A picture without the shape makes the enlarger forget it, or this would return "there".
    enlarger.Enlarge(shader, small.color, small.color, Mat4(1), picture.color);
    EXPECT_EQ(last_poses(here), here) << "out of view in between";
}

}  // namespace
}  // namespace engine
