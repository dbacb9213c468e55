#include "engine/drawing/window.h"

#include <SDL2/SDL.h>

#include <atomic>
#include <string_view>

#include "engine/base/log.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/renderer/gl.h"

namespace engine::Window {
namespace {

SDL_Window* window = nullptr;
std::atomic<SDL_GLContext> context = nullptr;  // workers ask whether there is one
bool driver_held = false;
bool watched = true;
bool slow = false;
glm::ivec2 unseen_size{1280, 720};

bool fail(const std::string& what) {
    const std::string reason = SDL_GetError();
    Close();
    log::Warning(what + (reason.empty() ? "" : " (" + reason + ")") + "; the game runs without a picture");
    return false;
}

bool draws_on_processor() {
    const std::string_view driver = reinterpret_cast<const char*>(gl::GetString(GL_RENDERER));
    return driver.find("llvmpipe") != driver.npos || driver.find("softpipe") != driver.npos;
}

}  // namespace

bool Open(const Options& options) {
    Close();
    unseen_size = glm::max(glm::ivec2(options.width, options.height), 1);
    if (options.kind == Kind::None) return false;
    if (options.kind == Kind::Hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // The driver stays loaded until the program ends: not every one can be unloaded and started again.
    if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return fail("There is no display");
    if (!driver_held) driver_held = SDL_GL_LoadLibrary(nullptr) == 0;

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_FLAGS, SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // the scene is drawn elsewhere first
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (options.full_screen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              unseen_size.x, unseen_size.y, flags);
    if (!window) return fail("No window can be opened");
    context = SDL_GL_CreateContext(window);
    if (!context) return fail("The graphics driver has no OpenGL 3.3");
    if (!gl::FindFunctions()) return fail("The graphics driver is incomplete");
    slow = draws_on_processor() && !IsHidden();
    SetVerticalSync(true);
    return true;
}

void Close() {
    if (context) {
        Drawing::Release();
        SDL_GL_DeleteContext(context);
        context = nullptr;
    }
    if (window) SDL_DestroyWindow(window);
    window = nullptr;
}

bool IsOpen() {
    return context != nullptr;
}

glm::ivec2 Size() {
    if (!window) return unseen_size;
    glm::ivec2 size;
    SDL_GL_GetDrawableSize(window, &size.x, &size.y);
    return glm::max(size, 1);
}

bool IsHidden() {
    const char* const driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) == "offscreen";
}

bool IsSlow() {
    return slow;
}

bool IsMinimised() {
    return window && (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) != 0;
}

void SetWatched(bool on) {
    watched = on;
}

bool IsWatched() {
    return IsOpen() && watched && !IsMinimised();
}

void ToggleFullScreen() {
    if (!window) return;
    const bool is_full = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_SetWindowFullscreen(window, is_full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void SetVerticalSync(bool on) {
    if (context) SDL_GL_SetSwapInterval(on ? 1 : 0);
}

void Swap() {
    if (context) SDL_GL_SwapWindow(window);
}

SDL_Window* Handle() {
    return window;
}

}  // namespace engine::Window
