/*
 * Shows three pictures through a presenter, draws a fourth over the same target without showing
 * it, and reads from the window which one arrived last.
 */
#include "engine/drawing/renderer/presenter.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/drawing/room.h"

namespace engine {
namespace {

TEST(PresenterTest, PicturesReachTheWindowInTurnThoughTheNextOneIsDrawnOverThem) {
    HiddenWindow window;
    SDL_Window* const another = SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    SDL_GL_MakeCurrent(another, SDL_GL_GetCurrentContext());  // here, two threads can't have the same one
    const DrawTarget picture({160, 90}, GL_RGBA8);
    {
        Presenter presenter;
        ASSERT_TRUE(presenter.IsReady());
        for (const float red : {0.0f, 0.5f, 1.0f}) {
            // The target is used again for each picture, so the last copy must be done before it
            // is drawn over.
            presenter.AwaitCopy();
            picture.DrawInto();
            gl::ClearColor(red, 0, 1 - red, 1);
            gl::Clear(GL_COLOR_BUFFER_BIT);
            presenter.Show(picture);
        }
        presenter.AwaitCopy();
        picture.DrawInto();
        gl::ClearColor(0, 1, 0, 1);
        gl::Clear(GL_COLOR_BUFFER_BIT);
    }
    // The presenter is gone by now, so the context can return to the window that is read.
    SDL_GL_MakeCurrent(Window::Handle(), SDL_GL_GetCurrentContext());
    SDL_DestroyWindow(another);
    gl::BindFramebuffer(GL_FRAMEBUFFER, 0);
    std::uint8_t pixel[4] = {};
    gl::ReadPixels(80, 45, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    // The last one shown was pure red, while the one never shown is green.
    EXPECT_EQ(pixel[0], 255);
    EXPECT_EQ(pixel[1], 0);
}

}  // namespace
}  // namespace engine
