#include "gui/hud/game_gui.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <string>
#include <vector>

#include "characters/game_player.h"
#include "core/animations/fade_canvas_group_animation.h"
#include "core/animations/image_animations.h"
#include "engine/interface/text.h"
#include "gui/hud/combat_buttons.h"
#include "gui/hud/gui_move_stick.h"
#include "gui/hud/vignette.h"
#include "gui/input/game_controls.h"
#include "gui/map/game_map.h"
#include "gui/widgets/gui_attention_mark.h"
#include "gui/widgets/gui_slider.h"
#include "items/inventory/potion_slot_manager.h"
#include "levels/level.h"
#include "save/game_lock.h"
#include "save/save_blocks.h"
#include "town/tutorials/tutorial_manager.h"

namespace {

using GameLock::Feature;
using GameLock::IsLocked;

/// A part of the HUD that fades in and out. Hidden, it is disabled and lets the pointer through.
struct FadingPart {
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }
    void SetShown(bool shown) {
        if (!shown)
            animation.PlayReverse();
        else if (!animation.IsEnded())
            animation.Play();
        if (engine::CanvasGroup* const group = animation.Group()) {
            group->SetInteractable(shown);
            group->SetBlocksPointer(shown);
        }
    }

    FadeCanvasGroupAnimation animation;
};

/// Points the way to one side.
struct Arrow {
    ScaleAnimation show;
    ImageAlphaAnimation pulse;
};

bool is_lesson_running() {
    return std::ranges::any_of(std::array{TutorialType::Intro, TutorialType::Level, TutorialType::Potion},
                               TutorialManager::IsTutorialInProgress);
}

}  // namespace

struct GameGUI::Parts {
    void Describe(engine::Fields& fields);
    void ShowUnlockedButtons();
    void ToggleMap();
    void UpdateLessonSigns();
    std::array<FadingPart*, 7> Fading() {
        return {&hud,           &map_frame,   &map_button, &collect_button, &potion_buttons,
                &attack_button, &block_button};
    }

    FadingPart hud, map_frame;
    FadingPart map_button, collect_button, potion_buttons, attack_button, block_button;
    GUISlider hpSlider, inventoryHpSlider, staminaSlider;
    engine::Ref<engine::Text> hpText, inventoryHpText;
    engine::Ref<engine::SceneObject> staminaObject;
    ImageColorAnimation hpSliderPoisonedAnimation;
    Vignette vignette;
    engine::Ref<GUIMoveStick> moveStick;
    engine::Ref<GameMap> map;
    engine::Ref<engine::Button> mapButton, blockButton;
    engine::Ref<GUICollectButton> collectButton;
    ScaleAnimation mapButtonPressAnimation;
    Arrow right_arrow, left_arrow;
    engine::Ref<engine::SceneObject> arrows;
    std::vector<engine::Ref<GUIAttentionMark>> marks;
    SwitchAnimation pulseAnimation;

    GameEvent::EventInvoker<> event_collect_click, event_block_click;
};

void GameGUI::Parts::Describe(engine::Fields& fields) {
    fields("hpSlider", hpSlider);
    fields("hpText", hpText);
    fields.Optional("inventoryHpSlider", inventoryHpSlider);
    fields.Optional("inventoryHpText", inventoryHpText);
    fields("hpSliderPoisonedAnimation", hpSliderPoisonedAnimation);
    fields("staminaSlider", staminaSlider);
    fields("staminaObject", staminaObject);
    fields("vignette", vignette);
    fields("moveStick", moveStick);
    fields("map", map);

    fields("mapButton", mapButton);
    fields("collectButton", collectButton);
    fields("blockButton", blockButton);
    fields("mapButtonPressAnimation", mapButtonPressAnimation);
    fields("hudShowAnimation", hud.animation);
    fields("mapShowAnimation", map_frame.animation);
    fields("mapButtonShowAnimation", map_button.animation);
    fields("collectButtonShowAnimation", collect_button.animation);
    fields("potionButtonShowAnimation", potion_buttons.animation);
    fields("attackButtonShowAnimation", attack_button.animation);
    fields("blockButtonShowAnimation", block_button.animation);

    fields("rightArrowShowAnimation", right_arrow.show);
    fields("rightArrowPulseAnimation", right_arrow.pulse);
    fields("leftArrowShowAnimation", left_arrow.show);
    fields("leftArrowPulseAnimation", left_arrow.pulse);
    fields("arrows", arrows);
    fields("marks", marks);
    fields("pulseAnimation", pulseAnimation);
}

void GameGUI::Parts::ShowUnlockedButtons() {
    map_button.SetShown(!Level::IsArena() && !IsLocked(Feature::Minimap));
    collect_button.SetShown(!IsLocked(Feature::Collect));
    potion_buttons.SetShown(!Level::IsArena() && !IsLocked(Feature::PotionButton));
    attack_button.SetShown(!IsLocked(Feature::Attack));
    block_button.SetShown(!IsLocked(Feature::Block));
}

void GameGUI::Parts::ToggleMap() {
    if (map) map->IsShown() ? map->Hide() : map->Show();
    mapButtonPressAnimation.Play();
    PlayWindowSound();
}

void GameGUI::Parts::UpdateLessonSigns() {
    pulseAnimation.Update();
    for (const auto& mark : marks)
        if (mark) mark->SetAnimationValue(pulseAnimation.Value());
    for (Arrow* arrow : {&right_arrow, &left_arrow}) {
        arrow->show.Update();
        arrow->pulse.Update();
    }
}

GameGUI::GameGUI() : parts(std::make_unique<Parts>()) {}
GameGUI::~GameGUI() = default;

GameGUI::Parts* GameGUI::current() {
    const auto* const gui = dynamic_cast<GameGUI*>(Instance());
    return gui ? gui->parts.get() : nullptr;
}

void GameGUI::SetPlayerStaminaValue(float value) {
    Parts* const hud = current();
    if (!hud) return;
    hud->staminaSlider.SetValue(value);
    if (hud->staminaObject) hud->staminaObject->SetActive(1 - value > std::numeric_limits<float>::epsilon());
}

void GameGUI::PlayHitAnimation() {
    if (Parts* const hud = current()) hud->vignette.OnHit();
}
void GameGUI::PlayPoisonedAnimation() {
    Parts* const hud = current();
    if (!hud) return;
    hud->hpSliderPoisonedAnimation.Play();
    hud->vignette.OnPoisonHit();
}
void GameGUI::PlayHealAnimation() {
    if (Parts* const hud = current()) hud->vignette.OnHeal();
}
void GameGUI::PlayDrinkPotionAnimation() {
    if (Parts* const hud = current()) hud->vignette.OnDrinkPotion();
}

void GameGUI::ShowMapButton() {
    if (Parts* const hud = current()) hud->map_button.Show();
}
void GameGUI::HideMapButton() {
    if (Parts* const hud = current()) hud->map_button.Hide();
}
void GameGUI::ShowCollectButton() {
    if (Parts* const hud = current()) hud->collect_button.Show();
}
void GameGUI::HideCollectButton() {
    if (Parts* const hud = current()) hud->collect_button.Hide();
}
void GameGUI::ShowAttackButton() {
    if (Parts* const hud = current()) hud->attack_button.Show();
}
void GameGUI::HideAttackButton() {
    if (Parts* const hud = current()) hud->attack_button.Hide();
}
void GameGUI::ShowBlockButton() {
    if (Parts* const hud = current()) hud->block_button.Show();
}
void GameGUI::HideBlockButton() {
    if (Parts* const hud = current()) hud->block_button.Hide();
}
void GameGUI::ShowPotionButton() {
    if (Parts* const hud = current()) hud->potion_buttons.Show();
}
void GameGUI::HidePotionButton() {
    if (Parts* const hud = current()) hud->potion_buttons.Hide();
}
void GameGUI::SetHUDInteractable(bool interactable) {
    Parts* const hud = current();
    if (hud && hud->hud.animation.Group()) hud->hud.animation.Group()->SetInteractable(interactable);
}

void GameGUI::ShowMoveStick(Vec2 position) {
    if (Parts* const hud = current(); hud && hud->moveStick) hud->moveStick->Show(position);
}
void GameGUI::HideMoveStick() {
    if (Parts* const hud = current(); hud && hud->moveStick) hud->moveStick->Hide();
}
void GameGUI::SetMoveStickPosition(Vec2 position) {
    if (Parts* const hud = current(); hud && hud->moveStick) hud->moveStick->SetPosition(position);
}
void GameGUI::SetMoveStickNormalizedPosition(Vec2 position) {
    if (Parts* const hud = current(); hud && hud->moveStick) hud->moveStick->SetNormalizedPosition(position);
}
bool GameGUI::MoveStickInMaxCircle() {
    const Parts* const hud = current();
    return hud && hud->moveStick && hud->moveStick->StickInMaxCircle();
}
float GameGUI::MoveStickMaxCircleRadius() {
    const Parts* const hud = current();
    return hud && hud->moveStick ? hud->moveStick->MaxCircleRadius() : 0;
}

void GameGUI::ShowButtonHelpMessage(std::string_view text_key, HelpMessageMode mode, bool show_button) {
    if (current()) ShowHelpMessage(text_key, static_cast<int>(mode), show_button);
}
void GameGUI::HideHelpMessageAttentionMark(HelpMessageMode mode) {
    if (current()) GameGUIBase::HideHelpMessageAttentionMark(static_cast<int>(mode));
}
void GameGUI::ShowRightArrow() {
    if (Parts* const hud = current()) hud->right_arrow.show.Play();
}
void GameGUI::HideRightArrow() {
    if (Parts* const hud = current()) hud->right_arrow.show.PlayReverse();
}
void GameGUI::ShowLeftArrow() {
    if (Parts* const hud = current()) hud->left_arrow.show.Play();
}
void GameGUI::HideLeftArrow() {
    if (Parts* const hud = current()) hud->left_arrow.show.PlayReverse();
}
void GameGUI::AimArrows(Vec2 direction) {
    Parts* const hud = current();
    if (!hud || !hud->arrows) return;
    hud->arrows->SetLocalRotation(glm::angleAxis(std::atan2(direction.y, direction.x), engine::kForward));
}
GameEvent::Event<>* GameGUI::EventCollectButtonClick() {
    return current() ? &current()->event_collect_click : nullptr;
}
GameEvent::Event<>* GameGUI::EventBlockButtonClick() {
    return current() ? &current()->event_block_click : nullptr;
}

void GameGUI::Describe(engine::Fields& fields) {
    GameGUIBase::Describe(fields);
    parts->Describe(fields);
}

void GameGUI::Created() {
    // Before the windows add theirs, which have no keys.
    for (const auto& mark : parts->marks)
        if (mark) mark->Init();
    GameGUIBase::Created();
    updatePlayerHP();
    SetPlayerStaminaValue(GamePlayer::Player() ? PlayerProfile::GamePlayer().PlayerStats().StaminaPercent()
                                               : 1);
    parts->vignette.Init();

    if (parts->mapButton) parts->mapButton->Clicked().Connect(connections, [this] { parts->ToggleMap(); });
    if (parts->collectButton)
        parts->collectButton->EventUsed().Connect(connections, [this] { parts->event_collect_click.Run(); });
    if (parts->blockButton)
        parts->blockButton->Clicked().Connect(connections, [this] { parts->event_block_click.Run(); });
    EventInventoryClosed().Connect(connections, [] {
        if (PotionSlotManager::IsDirty()) PlayerProfile::SavePotionSlots(true);
    });

    for (AnimationBase* pulse : std::initializer_list<AnimationBase*>{
             &parts->pulseAnimation, &parts->right_arrow.pulse, &parts->left_arrow.pulse}) {
        pulse->SetLooped(true);
        pulse->Play();
    }
}

void GameGUI::Started() {
    if (!Level::IsArena()) return ShowInventoryButton();
    HideInventoryButton();
    for (FadingPart* part : {&parts->map_button, &parts->collect_button, &parts->potion_buttons})
        part->Hide();
}

void GameGUI::Update() {
    GameGUIBase::Update();
    for (FadingPart* part : parts->Fading()) part->animation.Update();
    parts->mapButtonPressAnimation.Update();
    parts->hpSliderPoisonedAnimation.Update();
    parts->vignette.Update(static_cast<float>(PlayerProfile::GamePlayer().HPPercent()));
    if (is_lesson_running()) parts->UpdateLessonSigns();
}

void GameGUI::showHud() {
    if (Level::IsDungeon() && Level::Instance()->State() == Level::LevelState::Lose) return;
    if (Level::IsArena() && !GameControls::IsEnabled()) return;  // before the gong and after the end
    GameGUIBase::showHud();
    parts->hud.Show();
    parts->map_frame.Show();
    parts->ShowUnlockedButtons();
}

void GameGUI::hideHud() {
    GameGUIBase::hideHud();
    for (FadingPart* part : parts->Fading()) part->Hide();
}

void GameGUI::addAttentionMark(GUIAttentionMark& mark) {
    parts->marks.emplace_back(mark);
}

void GameGUI::removeAttentionMark(GUIAttentionMark& mark) {
    const auto found = std::ranges::find(parts->marks, &mark, &engine::Ref<GUIAttentionMark>::Get);
    if (found != parts->marks.end()) parts->marks.erase(found);
}

void GameGUI::updatePlayerHP() {
    GamePlayer& player = PlayerProfile::GamePlayer();
    const std::string text =
        std::to_string(player.HP()) + "/" +
        std::to_string(player.PlayerStats().GetTotalUlongParameterValue(CharacterParameterType::Health));
    for (GUISlider* bar : {&parts->hpSlider, &parts->inventoryHpSlider})
        bar->SetValue(static_cast<float>(player.HPPercent()));
    for (engine::Text* label : {parts->hpText.Get(), parts->inventoryHpText.Get()})
        if (label) label->SetContent(text);
}
