/*
 * Runs one icon of the effects row: it grows in, slides to a new place and lets its ring follow
 * the effect with the most time left. Update moves both animations and the ring, and all three
 * stand still while the game is paused.
 */
#include "gui/hud/gui_buff.h"

#include <algorithm>

#include "engine/interface/control.h"
#include "gui/front/game_gui_base.h"
#include "rules/game_state.h"

bool GUIBuff::HasConstantEffect() const {
    return std::ranges::any_of(effects, [](const auto& effect) {
        return effect->Kind() == CharacterEffectInfo::EffectKind::Constant;
    });
}

void GUIBuff::Show(Vec3 position) {
    // A slide still under way would pull the icon off the place set here.
    moveAnimation.Stop();
    Object().SetLocalPosition(position);
    showAnimation.Play();
}

void GUIBuff::SetPosition(Vec3 position) {
    moveAnimation.SetValues(Object().LocalPosition(), position);
    moveAnimation.Play(0);
}

void GUIBuff::OnClick() {
    GameGUIBase::ShowBuffInfoWindow(*this);
}

void GUIBuff::Describe(engine::Fields& fields) {
    fields("timedIcon", timedIcon);
    fields("showAnimation", showAnimation);
    fields("moveAnimation", moveAnimation);
}

void GUIBuff::Created() {
    showAnimation.ToStartValue();
    if (auto* const button = Object().Find<engine::Button>())
        button->Clicked().Connect(connections, [this] { OnClick(); });
}

void GUIBuff::Update() {
    if (GameState::IsPaused()) return;
    showAnimation.Update();
    moveAnimation.Update();
    show_remaining_time();
}

void GUIBuff::show_remaining_time() {
    // An empty list gives end, and effects with no time left leave the ring as it was. With 3 and
    // 8 seconds left, the ring follows the second.
    const auto longest = std::ranges::max_element(effects, {}, &CharacterEffectData::RemainSeconds);
    if (timedIcon && longest != effects.end() && (*longest)->RemainSeconds() > 0)
        timedIcon->SetFillAmount((*longest)->TimePercent());
}
