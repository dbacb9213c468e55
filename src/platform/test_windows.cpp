/*
 * Opens a window from a template and turns a button, a key or a run-out countdown into one Outcome
 * for whoever asked. The three free functions differ just in the template's address; open()
 * instantiates it and gives the callback to the TestWindow on it. From then on Update drives the
 * fade, the keys and the countdown, and all ways out lead through end(). While enabled, the window
 * holds the engine's clock and the keys, so it counts its own time by RealDelta.
 */
#include "platform/test_windows.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/interface/canvas.h"
#include "engine/scene/clock.h"
#include "engine/templates/template.h"
#include "platform/texts.h"

namespace platform {
namespace {

// A frame of 0.05 seconds adds 0.25 to alpha, so four such frames make the window opaque.
constexpr float kFadeSeconds = 0.2f;

std::string countdown_text(float seconds) {
    std::string text = Texts::Get("sandbox.ad.countdown", "{0}");
    // Rounded up, so 4.2 seconds show as 5, and 0 shows just when the time is over. Update can
    // hand in a negative rest, which counts as 0.
    const std::string number = std::to_string(static_cast<int>(std::ceil(std::max(seconds, 0.0f))));
    // A translation without the mark is shown as it is.
    if (const auto place = text.find("{0}"); place != std::string::npos) text.replace(place, 3, number);
    return text;
}

void open(std::string_view address, const Answers::Answer& answer) {
    const auto source = engine::Assets::LoadNow<engine::Template>(address);
    if (!source) return answer({Outcome::Failure, {}});
    engine::SceneObject& object = engine::Instantiate(*source);
    object.Survive();
    if (auto* window = object.Find<TestWindow>()) return window->AnswerTo(answer);
    object.Destroy();  // its text is broken, which the log has told
    answer({Outcome::Failure, {}});
}

}  // namespace

void AskWhetherToBuy(const Answers::Answer& answer) {
    open("GUI/TestPurchase", answer);
}
void ShowRewardedAd(const Answers::Answer& answer) {
    open("GUI/TestAdvertisement", answer);
}
void ShowInterstitial(const Answers::Answer& answer) {
    open("GUI/TestInterstitial", answer);
}

void TestWindow::Label::Describe(engine::Fields& fields) {
    fields("key", key);
    fields("text", text);
}

void TestWindow::Describe(engine::Fields& fields) {
    fields.Optional("agreeButton", agreeButton);
    fields.Optional("closeButton", closeButton);
    fields.Optional("countdown", countdown);
    fields.Optional("advice", advice);
    fields("labels", labels);
    fields("advices", advices);
    fields("seconds", seconds);
}

void TestWindow::Created() {
    // What the template says serves as the English for a key without a translation.
    for (const Label& label : labels)
        if (label.text) label.text->SetContent(Texts::Get(label.key, label.text->Content()));
    if (advice && !advices.empty()) {
        // The keys count from 1 and the list from 0: in frame 10 with four advices, 10 % 4 = 2
        // takes advices[2] and the key ending in 3.
        const std::size_t chosen = engine::Clock::FrameCount() % advices.size();
        advice->SetContent(
            Texts::Get("loading_screen.advice." + std::to_string(chosen + 1), advices[chosen]));
    }
    if (agreeButton) agreeButton->Clicked().Connect(connections, [this] { end(Outcome::Success); });
    if (closeButton) closeButton->Clicked().Connect(connections, [this] { end(Outcome::Cancelled); });
}

void TestWindow::Enabled() {
    engine::Clock::Hold();
    // The grab lives from here to Disabled, just as long as the clock is held.
    keys.emplace();
}
void TestWindow::Disabled() {
    engine::Clock::Release();
    keys.reset();
}

void TestWindow::Update() {
    const float passed = engine::Clock::RealDelta();
    alpha = std::min(alpha + passed / kFadeSeconds, 1.0f);
    if (auto* group = Object().Find<engine::CanvasGroup>()) group->SetAlpha(alpha);
    follow_keys();
    // Windows without a time limit stop here, and so does one whose time has already run out, so
    // the countdown ends it just once.
    if (seconds <= 0) return;
    seconds -= passed;
    if (countdown) countdown->SetContent(countdown_text(seconds));
    if (seconds <= 0) end(Outcome::Success);
}

void TestWindow::follow_keys() {
    if (!keys) return;
    const bool is_enter = keys->WentDown(engine::Key::Enter), is_escape = keys->WentDown(engine::Key::Escape);
    // With both buttons present, Enter agrees and never reaches the closing line.
    if (agreeButton && is_enter) return end(Outcome::Success);
    if (closeButton && (is_enter || is_escape)) end(Outcome::Cancelled);
}

void TestWindow::end(Outcome outcome) {
    Object().Destroy();
    // Emptied before the call, so a second end() answers nobody: Escape in the countdown's last
    // frame cancels, and the Success that Update then reports finds no asker.
    if (const auto asker = std::exchange(answer, {})) asker({outcome, {}});
}

}  // namespace platform
