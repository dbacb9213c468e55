#include "engine/app/app.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <thread>
#include <utility>

#include "engine/app/device_input.h"
#include "engine/app/script.h"
#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/window.h"
#include "engine/interface/interface.h"
#include "engine/scene/clock.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/sound/sound.h"
#include "engine/templates/scenes.h"

namespace engine::App {
namespace {

using Time = std::chrono::steady_clock;

/// A scene that a picture is asked of may settle for so long first.
constexpr int kFramesBeforePicture = 60;
/// A longer frame was no frame of the game: the machine slept, or somebody moved the window.
constexpr float kLongestFrame = 0.25f;

LaunchOptions options;
std::optional<Script> script;
GameEvent::EventInvoker<bool> sent_to_background;
bool in_background = false;
std::optional<int> exit_code;
int frame_limit = 60;
std::atomic<bool> is_running = false;

void open_window(const std::string& title) {
    Window::Options window{title, options.width, options.height, options.full_screen};
    if (options.headless) window.kind = Window::Kind::None;
    if (!options.screenshot.empty()) window.kind = Window::Kind::Hidden;  // a picture needs no spectator
    Window::Open(window);
}

/// A window that the player can see; the others are not drawn but for pictures and wait for nobody.
bool has_spectator() {
    return Window::IsOpen() && !Window::IsHidden();
}

/// Often nobody but the script would end the run, so without it there is none.
void read_script() {
    std::ifstream file(options.script);
    std::ostringstream text;
    std::string error = "it can't be read";
    if (file) {
        text << file.rdbuf();
        script = Script::Parse(text.str(), error);
    }
    if (script) return;
    log::Error(options.script + ": " + error);
    Quit(1);
}

float wait_for_next_frame(Time::time_point& last) {
    if (!has_spectator()) return options.frame_time.value_or(1.0f / 60);
    auto now = Time::now();
    if (frame_limit > 0) {
        const auto due = last + std::chrono::nanoseconds(1'000'000'000 / frame_limit);
        std::this_thread::sleep_until(due);
        now = Time::now();
        // Nobody wakes up quite in time. Added up, that would cost a picture every few seconds.
        if (now - due < std::chrono::milliseconds(1)) now = due;
    }
    const float passed = std::chrono::duration<float>(now - std::exchange(last, now)).count();
    return options.frame_time.value_or(std::min(passed, kLongestFrame));
}

SceneLoad load_first_scene() {
    if (options.scene.empty()) return Scenes::Load(0);
    const auto index = ParseNumber<int>(options.scene);
    return index ? Scenes::Load(*index) : Scenes::Load(options.scene);
}

void tell_listeners(bool is_in_background) {
    log::Guarded("App::SentToBackground", [&] { sent_to_background.Run(is_in_background); });
}

/// How many frames of the first scene to show; nothing when the player or his script decides.
std::optional<int> frames_to_show() {
    if (options.frames || options.screenshot.empty() || (script && script->WillQuit())) return options.frames;
    return kFramesBeforePicture;
}

/// When the display goes away, its library ends the program from within, on whichever thread. Cleaning up
/// would wait there for other threads, for ever, and keep the player from starting again.
void leave_at_once_if_running() {
    if (!is_running) return;
    std::fflush(nullptr);
    std::_Exit(EXIT_FAILURE);
}

}  // namespace

void Open(const LaunchOptions& launch, const std::string& title) {
    options = launch;
    exit_code.reset();
    script.reset();
    if (options.date) Clock::SetUtcNow(Clock::UtcOf(*options.date + std::chrono::hours(12)));
    if (!options.script.empty()) read_script();
    Assets::SetFolder(options.data);
    open_window(title);
    if (!options.headless && options.screenshot.empty()) Sound::OpenDevice();
}

int Run(void (*after_frame)()) {
    std::atexit(leave_at_once_if_running);
    is_running = true;
    const SceneLoad first_scene = load_first_scene();
    const std::optional<int> last_frame = frames_to_show();
    auto last = Time::now();
    double scene_began = 0;
    for (int frames_shown = 0; !exit_code && frames_shown != last_frame;) {
        const DeviceInput::News news = DeviceInput::Collect();
        if (news.quit) break;
        FollowWindow(news.minimised);
        if (frames_shown == 0) scene_began = Clock::RealTime();
        const auto pictures =
            script ? script->Play(Clock::RealTime() - scene_began) : std::vector<std::string>();
        const bool leaves = frames_shown + 1 == last_frame || (script && script->HasQuit());
        const bool picture_due = !pictures.empty() || (leaves && !options.screenshot.empty());
        Window::SetWatched(has_spectator() || picture_due);
        Interface::SetScreenSize(Vec2(Window::Size()));
        if (!has_spectator()) Assets::FinishAll();  // the same run every time, however slow the disk
        Frame::Step(wait_for_next_frame(last));
        if (after_frame) after_frame();
        for (const std::string& picture : pictures)
            if (!Drawing::SavePicture(picture)) exit_code = 1;
        if (script && script->HasQuit()) break;
        if (first_scene.Status() == LoadStatus::Failed) exit_code = 1;
        if (first_scene.Status() == LoadStatus::Done) ++frames_shown;
    }
    if (!options.screenshot.empty() && !Drawing::SavePicture(options.screenshot)) exit_code = 1;
    tell_listeners(true);
    Scene::Reset();
    Sound::Reset();
    Assets::Reset();
    DeviceInput::Close();
    Window::Close();
    is_running = false;
    return exit_code.value_or(0);
}

void FollowWindow(bool is_minimised) {
    const bool now = is_minimised || !Input::HasFocus();
    if (std::exchange(in_background, now) != now) tell_listeners(now);
}

void Quit(int code) {
    exit_code = code;
}
GameEvent::Event<bool>& SentToBackground() {
    return sent_to_background;
}
void SetFrameLimit(int frames_per_second) {
    frame_limit = frames_per_second;
}

}  // namespace engine::App
