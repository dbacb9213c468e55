#include "gui/front/hud_front.h"

#include "gui/hud/game_gui.h"
#include "gui/hud/gui_buffs_manager.h"
#include "gui/hud/gui_cards_manager.h"
#include "gui/hud/gui_head_message.h"
#include "gui/hud/gui_popup_message_controller.h"

namespace HudFront {

void SetStamina(float value) {
    GameGUI::SetPlayerStaminaValue(value);
}
void FlashHit() {
    GameGUI::PlayHitAnimation();
}
void FlashPoison() {
    GameGUI::PlayPoisonedAnimation();
}
void FlashHeal() {
    GameGUI::PlayHealAnimation();
}
void FlashPotion() {
    GameGUI::PlayDrinkPotionAnimation();
}
void AddBuff(const std::shared_ptr<CharacterEffectData>& effect) {
    GUIBuffsManager::AddEffect(effect);
}
void RemoveBuff(const std::shared_ptr<CharacterEffectData>& effect) {
    GUIBuffsManager::RemoveEffect(effect);
}
void UpdateCards() {
    GUICardsManager::UpdateCards();
}
void ShowNotice(std::string_view text_key, float seconds) {
    GuiPopupMessageController::Show(text_key, seconds);
}

std::int32_t ShowHeadMessage(CharacterBase& character, std::string_view text, Color color, float seconds) {
    return GUIHeadMessage::Show(character, text, color, seconds);
}
void HideHeadMessage(std::int32_t id) {
    GUIHeadMessage::Hide(id);
}
bool IsHeadMessageShown(std::int32_t id) {
    return GUIHeadMessage::IsShown({id});
}

}  // namespace HudFront
