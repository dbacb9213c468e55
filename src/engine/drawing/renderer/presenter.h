#pragma once

#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/drawing/renderer/draw_target.h"

namespace engine {

/// Brings finished pictures to the window from a thread of its own. When the processor draws, the game can
/// begin the next picture while this one is still being painted and copied.
class Presenter {
public:
    Presenter();
    ~Presenter();
    /// Not every driver lets two threads at one window.
    bool IsReady() const { return step != Step::Failed; }

    void Show(const DrawTarget& picture);
    /// Until the picture shown last may be drawn over.
    void AwaitCopy();

private:
    /// What happens to the picture. It must not change while it is `Asked` for.
    enum class Step { Starting, Failed, Idle, Asked, Shown, Over };

    void run();
    void go_to(Step next);
    template <class... Steps>
    void await(std::unique_lock<std::mutex>& lock, Steps... steps);

    void* context;
    GLuint texture = 0;
    glm::ivec2 size{0};
    std::mutex mutex;
    std::condition_variable changed;
    Step step = Step::Starting;
    std::thread thread;
};

}  // namespace engine
