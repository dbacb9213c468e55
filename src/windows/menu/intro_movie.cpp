/*
 * Plays a slide show from one running time, out of which the picture, its caption and the black
 * cover are worked out anew at each step. Update moves it on once the save is loaded. Running out
 * of pictures and skipping both end in ToLevel.
 */
#include "windows/menu/intro_movie.h"

#include <algorithm>
#include <cmath>

#include "core/sound/sound_manager.h"
#include "engine/base/numbers.h"
#include "engine/drawing/camera.h"
#include "engine/input/input.h"
#include "engine/scene/clock.h"
#include "gui/widgets/gui_parts.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"

void IntroMovie::Picture::Describe(engine::Fields& fields) {
    fields("stage", stage);
    fields("textKey", textKey);
}

void IntroMovie::Describe(engine::Fields& fields) {
    fields("background", background);
    fields("skipButton", skipButton);
    fields("skipShowAnimation", skipShowAnimation);
    fields.Each("Picture", pictures);
    fields("caption", caption);
    fields("cover", cover);
    fields("pictureDuration", pictureDuration);
    fields("fadeDuration", fadeDuration);
    fields("cameraSpeed", cameraSpeed);
    fields("ambientSound", ambientSound);
}

void IntroMovie::ToLevel() {
    // Skipping and the end of the pictures can both arrive here, but the level is to be loaded
    // once.
    if (has_ended) return;
    has_ended = true;
    GameFlow::LoadIntroLevel();
}

void IntroMovie::Created() {
    if (background) background->Clicked().Connect(connections, [this] { on_tap(); });
    if (skipButton) skipButton->EventClick().Connect(connections, [this] { ToLevel(); });
    GUIParts::SetDisabled(true, skipButton);
    GUIParts::SetShown(skipButton, false);
    GameState::OnSceneLoad(SceneLoadType::IntroMovie);
}

void IntroMovie::Update() {
    skipShowAnimation.Update();
    // The first Escape acts as a tap and brings up the skip button; with the button shown, the
    // next one skips.
    if (engine::Input::WentDown(engine::Key::Escape))
        skipButton && skipButton->IsShown() ? ToLevel() : on_tap();
    // As the program's first scene it waits for its texts.
    if (GameState::IsSaveLoaded() && !has_ended) play();
}

void IntroMovie::on_tap() {
    // Until the save is loaded a tap does nothing, so the skip button stays hidden.
    if (!GameState::IsSaveLoaded()) return;
    if (!skipShowAnimation.IsEnded()) skipShowAnimation.Play(0);
    GUIParts::SetDisabled(false, skipButton);
    GUIParts::SetShown(skipButton, true);
}

void IntroMovie::play() {
    // The time is still zero on the first step, which is when the ambient sound starts.
    if (time == 0) SoundManager::PlayAmbient(ambientSound);
    time += engine::Clock::Delta();
    // At 12 seconds with 5 for each picture, 2.4 gives the picture at index 2. A quotient that
    // does not convert counts as past the end.
    const std::size_t current =
        engine::ToInteger<std::size_t>(time / pictureDuration).value_or(pictures.size());
    if (current >= pictures.size()) return ToLevel();

    for (std::size_t i = 0; i < pictures.size(); ++i) GUIParts::SetActive(pictures[i].stage, i == current);
    const Picture& picture = pictures[current];
    GUIParts::SetTextKey(caption, picture.textKey);
    if (auto* camera = picture.stage ? picture.stage->FindBelow<engine::Camera>() : nullptr) {
        engine::SceneObject& eye = camera->Object();
        // Scaled by the frame time, so the speed does not depend on the frame rate: 0.08 over 5
        // seconds moves the camera 0.4.
        eye.SetPosition(eye.Position() + eye.Forward() * cameraSpeed * engine::Clock::Delta());
    }
    const float shown_for = std::fmod(time, pictureDuration);
    // Time to the nearer end of the picture. At 4.65 of 5 seconds it is 0.35, and with a fade of
    // 0.7 the cover is half opaque.
    const float from_cut = std::min(shown_for, pictureDuration - shown_for);
    if (cover) cover->SetAlpha(1 - std::clamp(from_cut / fadeDuration, 0.f, 1.f));
}
