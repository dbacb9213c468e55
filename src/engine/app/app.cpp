#include "engine/app/app.h"

#include <chrono>
#include <fstream>
#include <sstream>
#include <thread>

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

void SetInBackground(bool now) {
    if (now == in_background) return;
    in_background = now;
    sent_to_background.Run(now);
}

void OpenWindow() {
    Window::Options window{"Cellarborn", options.width, options.height};
    if (options.headless) window.kind = Window::Kind::None;
    // A picture needs no spectator, and a script may run where there is no display.
    if (!options.screenshot.empty()) window.kind = Window::Kind::Hidden;
    if (!Window::Open(window) && window.kind == Window::Kind::OnScreen && script) {
        window.kind = Window::Kind::Hidden;
        Window::Open(window);
    }
}

void ReadScript() {
    std::ostringstream text;
    text << std::ifstream(options.script).rdbuf();
    std::string error;
    script = Script::Parse(text.str(), error);
    if (!script) log::Error(options.script + ", " + error);
}

float WaitForNextFrame(Time::time_point& last) {
    const bool hurries = options.frame_time && !script;
    if (frame_limit > 0 && Window::IsOpen() && !hurries && options.screenshot.empty())
        std::this_thread::sleep_until(last + std::chrono::nanoseconds(1'000'000'000 / frame_limit));
    const auto now = Time::now();
    const float passed = std::chrono::duration<float>(now - std::exchange(last, now)).count();
    if (options.frame_time) return *options.frame_time;
    // Without spectators every frame is as long as one on the screen.
    if (!Window::IsOpen() || !options.screenshot.empty()) return 1.0f / 60;
    return std::min(passed, kLongestFrame);
}

SceneLoad LoadFirstScene() {
    if (options.scene.empty()) return Scenes::Load(0);
    const auto index = ParseNumber<int>(options.scene);
    return index ? Scenes::Load(*index) : Scenes::Load(options.scene);
}

/// Counts only frames that show a scene.
bool IsFinished(const SceneLoad& first_scene, int& frames_shown) {
    if (first_scene.Status() == LoadStatus::Failed) exit_code = 1;
    if (first_scene.Status() == LoadStatus::Running) return false;
    ++frames_shown;
    if (options.frames) return frames_shown >= *options.frames;
    return !options.screenshot.empty() && frames_shown >= kFramesBeforePicture;
}

}  // namespace

void Open(const LaunchOptions& launch) {
    options = launch;
    exit_code.reset();
    if (!options.script.empty()) ReadScript();
    Assets::SetFolder(options.data);
    OpenWindow();
    if (!options.headless && options.screenshot.empty()) Sound::OpenDevice();
}

int Run() {
    const SceneLoad first_scene = LoadFirstScene();
    auto last = Time::now();
    for (int frames_shown = 0; !exit_code;) {
        const DeviceInput::News news = DeviceInput::Collect();
        SetInBackground(news.minimised || news.quit);
        if (news.quit) break;
        const auto pictures = script ? script->Play(Clock::RealTime()) : std::vector<std::string>();
        Interface::SetScreenSize(Vec2(Window::Size()));
        Frame::Step(WaitForNextFrame(last));
        for (const std::string& picture : pictures) Drawing::SavePicture(picture);
        if (IsFinished(first_scene, frames_shown) || (script && script->HasQuit())) break;
    }
    if (!options.screenshot.empty() && !Drawing::SavePicture(options.screenshot)) exit_code = 1;
    SetInBackground(true);
    Scene::Reset();
    Sound::Reset();
    Assets::Reset();
    DeviceInput::Close();
    Window::Close();
    return exit_code.value_or(0);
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
