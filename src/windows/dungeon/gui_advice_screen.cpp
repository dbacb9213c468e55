#include "windows/dungeon/gui_advice_screen.h"

#include "core/math/game_random.h"
#include "core/texts/colored.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "levels/level.h"
#include "levels/map/current_level.h"
#include "levels/map/level_info.h"
#include "rules/game_state.h"

namespace {

constexpr std::string_view kAdviceKey = "loading_screen.advice", kTitleKey = "loading_screen.text.advice";
constexpr float kShowDelay = 1;  // seconds of black, in which the frames that build the dungeon go unseen

}  // namespace

void GUIAdviceScreen::Describe(engine::Fields& fields) {
    fields("elementsContainer", elementsContainer);
    fields("backgroundImage", backgroundImage);
    fields("blackImage", blackImage);
    fields("text", text);
    fields("levelTitle", levelTitle);
    fields("adviceTitleColor", adviceTitleColor);
    fields("leftButton", leftButton);
    fields("rightButton", rightButton);
    fields("toDungeonButton", toDungeonButton);
    fields("blackAnimation", blackAnimation);
    fields("backgroundImageAnimation", backgroundImageAnimation);
    fields("toDungeonButtonShowAnimation", toDungeonButtonShowAnimation);
}

void GUIAdviceScreen::Created() {
    blackAnimation.EventAction().Connect(
        connections, [this](AnimationBase::AnimationAction action) { on_black_image_animation(action); });
    leftButton->EventClick().Connect(connections, [this] { change_advice(-1); });
    rightButton->EventClick().Connect(connections, [this] { change_advice(1); });
    toDungeonButton->EventClick().Connect(connections, [this] { on_dungeon_button_click(); });
}

void GUIAdviceScreen::Show() {
    if (!Level::Instance()) return;
    level = Level::Instance();
    GameState::SetPaused(true);
    if (const LevelInfo* const info = CurrentLevel::Info()) {
        GUIParts::SetSprite(backgroundImage, info->Icon());
        GUIParts::SetText(levelTitle, info->Title());
    }

    // Not earlier: this screen is made before the texts have loaded.
    if (advice_keys.empty()) Localization::FindKeys(kAdviceKey, advice_keys);
    current_advice = GameRandom::Rand(0, static_cast<std::int32_t>(advice_keys.size()), GameRandom::Main);
    change_advice(0);

    leftButton->Show();
    rightButton->Show();
    toDungeonButton->Show();
    toDungeonButton->SetDisabled(true);
    toDungeonButtonShowAnimation.ToStartValue();

    state = State::StartUnfade;
    elementsContainer->SetActive(true);
    blackImage->Object().SetActive(true);
    blackAnimation.ToEndValue();
    backgroundImageAnimation.Stop();
    backgroundImageAnimation.ToStartValue();
    show_delay_timer = kShowDelay;

    level_generation_complete_connection.DisconnectAll();
    if (level->IsGenerationComplete()) return on_level_ready();
    level->EventGenerationComplete().Connect(level_generation_complete_connection,
                                             [this] { on_level_ready(); });
}

void GUIAdviceScreen::Update() {
    // A dungeon that can't be built leads to another scene, and its button would never wake.
    if (!level && state != State::EndUnfade) put_away();

    if (show_delay_timer > 0) {
        show_delay_timer -= engine::Clock::RealDelta();
        if (show_delay_timer > 0) return;
        blackAnimation.PlayReverse();
    }
    blackAnimation.Update();
    backgroundImageAnimation.Update();
    toDungeonButtonShowAnimation.Update();
}

void GUIAdviceScreen::change_advice(int direction) {
    std::string advice;
    if (const auto count = static_cast<int>(advice_keys.size()); count > 0) {
        current_advice = (current_advice + direction + count) % count;
        advice = GUIParts::Translated(advice_keys[static_cast<std::size_t>(current_advice)]);
    }
    GUIParts::SetText(text, Colored(adviceTitleColor, GUIParts::Translated(kTitleKey) + ": ") + advice);
}

void GUIAdviceScreen::on_level_ready() {
    level_generation_complete_connection.DisconnectAll();
    toDungeonButton->SetDisabled(false);
    toDungeonButtonShowAnimation.Play();
}

void GUIAdviceScreen::on_dungeon_button_click() {
    state = State::EndFade;
    blackImage->Object().SetActive(true);
    blackAnimation.Play();
}

void GUIAdviceScreen::on_black_image_animation(AnimationBase::AnimationAction action) {
    if (action != AnimationBase::AnimationAction::Ended) return;
    if (state == State::EndFade) return put_away();
    blackImage->Object().SetActive(false);
    if (state == State::StartUnfade) backgroundImageAnimation.Play();
}

void GUIAdviceScreen::put_away() {
    state = State::EndUnfade;
    elementsContainer->SetActive(false);
    blackAnimation.PlayReverse();
    // A lesson may have opened its bubble meanwhile.
    const GameGUIBase* const front = GameGUIBase::Instance();
    if (!front || !front->IsSomeWindowShown()) GameState::SetPaused(false);
}
