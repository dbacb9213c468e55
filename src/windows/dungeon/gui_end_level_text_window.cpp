#include "windows/dungeon/gui_end_level_text_window.h"

#include <utility>

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "levels/level.h"
#include "levels/map/current_level.h"
#include "rules/game_flow.h"
#include "save/save_blocks.h"

using enum AnimationContainer::PlayMode;
using enum AnimationContainer::PlaySequence;

namespace {

bool is_lost() {
    return Level::Instance() && Level::Instance()->State() == Level::LevelState::Lose;
}

}  // namespace

void GUIEndLevelTextWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("text", text);
    fields("expText", expText);
    fields("goldText", goldText);
    fields("diamondsText", diamondsText);
    fields("infoObject", infoObject);
    fields("deathDecor", deathDecor);
    fields("winDecor", winDecor);
    fields("deathTextColor", deathTextColor);
    fields("winTextColor", winTextColor);
    fields("deathTextLocalizationKey", deathTextLocalizationKey);
    fields("winTextLocalizationKey", winTextLocalizationKey);
    fields("winSound", winSound);
    fields("textShowDelay", textShowDelay);
    fields("textOutDelay", textOutDelay);
    fields("textOutFadeDelay", textOutFadeDelay);
    fields("backgroundAnimation", backgroundAnimation);
    fields("textInFadeAnimation", textInFadeAnimation);
    fields("textInScaleAnimation", textInScaleAnimation);
    fields("textOutScaleAnimation", textOutScaleAnimation);
    fields("textOutFadeAnimation", textOutFadeAnimation);
    fields("infoFadeAnimation", infoFadeAnimation);
}

void GUIEndLevelTextWindow::Init() {
    GUIWindow::Init();
    show_animation.AddAnimation(backgroundAnimation, Forward, Parallel);
    show_animation.AddAnimation(textInFadeAnimation, Forward, Parallel, textShowDelay);
    show_animation.AddAnimation(textInScaleAnimation, Forward, Parallel, textShowDelay);

    text_wait.SetDuration(textOutDelay);
    hide_text_animation.AddAnimation(text_wait, Forward, Parallel);
    hide_text_animation.AddAnimation(textOutScaleAnimation, Forward, InSeries);
    hide_text_animation.AddAnimation(textOutFadeAnimation, Forward, Parallel, textOutFadeDelay);

    info_wait.SetDuration(textOutDelay);
    info_hide_animation.AddAnimation(info_wait, Forward, Parallel);
    info_hide_animation.AddAnimation(infoFadeAnimation, Reverse, InSeries);

    show_animation.EventComplete().Connect(connections, [this] { on_text_shown(); });
    hide_text_animation.EventComplete().Connect(connections, [this] { on_text_hidden(); });
    backgroundAnimation.EventAction().Connect(connections, [this](AnimationBase::AnimationAction action) {
        if (action == AnimationBase::AnimationAction::Ended && std::exchange(is_hiding, false)) Hide();
    });
}

void GUIEndLevelTextWindow::Show() {
    GUIWindow::Show();
    is_hiding = false;
    const Level* const level = Level::Instance();
    if (!level) return;
    GameGUIBase::HideHUD();

    const bool lost = is_lost();
    GUIParts::SetText(text, GUIParts::Translated(lost ? deathTextLocalizationKey : winTextLocalizationKey),
                      lost ? deathTextColor : winTextColor);
    GUIParts::SetActive(deathDecor, lost);
    GUIParts::SetActive(winDecor, !lost);
    if (!lost && winSound) SoundManager::PlaySound(winSound, 1, textShowDelay);

    const HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    GUIParts::SetText(expText, "+" + std::to_string(level->Experience()));
    GUIParts::SetText(goldText, "+" + std::to_string(inventory.NewGold()));
    GUIParts::SetText(diamondsText, "+" + std::to_string(inventory.NewDiamonds()));
    GUIParts::SetActive(infoObject, !CurrentLevel::IsIntro());

    infoFadeAnimation.ToStartValue();
    hide_text_animation.Stop();
    info_hide_animation.Stop();
    show_animation.Play();
}

void GUIEndLevelTextWindow::onUpdate() {
    if (is_hiding) backgroundAnimation.Update();
    show_animation.Update();
    hide_text_animation.Update();
    infoFadeAnimation.Update();
    info_hide_animation.Update();
}

void GUIEndLevelTextWindow::on_text_shown() {
    hide_text_animation.Play();
    info_hide_animation.Play();
    infoFadeAnimation.Play();  // last: its container has just set it to its end
}

void GUIEndLevelTextWindow::on_text_hidden() {
    is_hiding = true;
    backgroundAnimation.PlayReverse();

    if (is_lost() && CurrentLevel::IsIntro())
        GameFlow::LoadIntroLevel();
    else if (is_lost() && PlayerProfile::ResurrectionAttempts() > 0)
        GameGUIBase::ShowResurrectionWindow();
    else
        GameGUIBase::ShowLevelLootWindow();
}
