/*
 * Shows one floating text for whatever is selected at the moment. Each update compares the
 * selection with the previous one and starts the fade in or out only on a change. While the text
 * is shown it is turned to the camera and then lowered if it would cover the hero's face.
 */
#include "items/objects/item_tooltip.h"

#include <algorithm>
#include <cmath>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/animations/alpha_animations.h"
#include "gui/input/object_selector.h"
#include "items/vfx/vfx_fading_effect.h"
#include "save/game_settings.h"

namespace {

// Metres, as the camera sees it.
constexpr float kFaceHeight = 1.55f;
constexpr float kBelowFace = 0.6f;                     // two lines find room there
constexpr float kBesideFace = 1.3f, kWayAside = 0.4f;  // the text comes back up along this way

}  // namespace

ItemTooltip::ItemTooltip() : showAnimation(std::make_unique<TextAlphaAnimation>()) {}

void ItemTooltip::Describe(engine::Fields& fields) {
    fields("rotateObject", rotateObject);
    fields("showAnimation", showAnimation);
}

void ItemTooltip::Started() {
    tooltip_text = Object().FindBelow<engine::WorldText>();
    if (tooltip_text) text_place = tooltip_text->Object().LocalPosition();
}

void ItemTooltip::Update() {
    // Runs even while nothing is selected, so that a fade out can finish.
    showAnimation->Update();
    IInteractable* const current = GameSettings::NeedShowItemNames() ? ObjectSelector::Current() : nullptr;
    if (!current || !current->NeedShowTooltip())
        hide();
    else if (current != last_interactable.Get())
        show(*current);
    // Null is remembered too, so selecting the same thing again after a pause shows its name anew.
    last_interactable = current;
    if (!is_shown || !rotateObject) return;
    FaceCamera(*rotateObject);
    keep_off_his_face();
}

void ItemTooltip::show(const IInteractable& interactable) {
    Object().SetPosition(interactable.Position());
    if (tooltip_text) tooltip_text->SetContent(interactable.Tooltip());
    showAnimation->Play();
    is_shown = true;
}

void ItemTooltip::keep_off_his_face() {
    const Player* const hero = GamePlayer::Player();
    if (!hero || !tooltip_text) return;
    // Needs the rotation just set by FaceCamera: only then does x run sideways and y upwards as
    // the camera sees it.
    const Vec3 face = rotateObject->ToLocal(hero->Position() + kFaceHeight * engine::kUp);
    // Sideways distance sets the share of the drop: all of it up to 0.9, half at 1.1, none from
    // 1.3 on, so the text slides and doesn't jump.
    const float in_the_way = std::clamp((kBesideFace - std::abs(face.x)) / kWayAside, 0.0f, 1.0f);
    // With the text at height 2 and the face at 1.8, the text should be at 1.2, so the drop is
    // 0.8; at half share it moves down 0.4. Text that is already low enough stays, as the drop
    // can't be negative.
    const float drop = std::max(text_place.y - (face.y - kBelowFace), 0.0f);
    tooltip_text->Object().SetLocalPosition(text_place - in_the_way * drop * engine::kUp);
}

void ItemTooltip::hide() {
    if (!is_shown) return;
    showAnimation->PlayReverse();
    is_shown = false;
}
