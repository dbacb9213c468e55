#include "engine/drawing/renderer/presenter.h"

#include <SDL2/SDL.h>

#include "engine/drawing/window.h"

namespace engine {

Presenter::Presenter() {
    SDL_Window* const main_window = SDL_GL_GetCurrentWindow();
    const SDL_GLContext main_context = SDL_GL_GetCurrentContext();
    SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
    context = SDL_GL_CreateContext(Window::Handle());
    SDL_GL_MakeCurrent(main_window, main_context);
    thread = std::thread([this] {
        run();
        SDL_TLSCleanup();  // for a thread that isn't SDL's, nobody else does
    });
    std::unique_lock lock(mutex);
    await(lock, Step::Idle, Step::Failed);
}

Presenter::~Presenter() {
    {
        std::unique_lock lock(mutex);
        await(lock, Step::Idle, Step::Failed);
        go_to(Step::Over);
    }
    thread.join();
    if (context) SDL_GL_DeleteContext(context);
}

void Presenter::Show(const DrawTarget& picture) {
    gl::Flush();  // what the other context reads must be on its way
    std::unique_lock lock(mutex);
    await(lock, Step::Idle);
    texture = picture.color.Name();
    size = picture.size;
    go_to(Step::Asked);
}

void Presenter::AwaitCopy() {
    std::unique_lock lock(mutex);
    await(lock, Step::Idle, Step::Shown);
}

void Presenter::run() {
    std::unique_lock lock(mutex);
    if (!context || SDL_GL_MakeCurrent(Window::Handle(), context) != 0) return go_to(Step::Failed);
    gl::Framebuffer source;
    for (go_to(Step::Idle);;) {
        await(lock, Step::Asked, Step::Over);
        if (step == Step::Over) break;
        gl::BindFramebuffer(GL_FRAMEBUFFER, source.Name());
        gl::FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        CopyPicture(source.Name(), 0, size);
        gl::Flush();
        go_to(Step::Shown);
        lock.unlock();
        Window::Swap();
        lock.lock();
        go_to(Step::Idle);
    }
    source.Release();
    SDL_GL_MakeCurrent(nullptr, nullptr);
}

void Presenter::go_to(Step next) {
    step = next;
    changed.notify_all();
}

template <class... Steps>
void Presenter::await(std::unique_lock<std::mutex>& lock, Steps... steps) {
    changed.wait(lock, [&] { return ((step == steps) || ...); });
}

}  // namespace engine
