#include "characters/head_messages_controller.h"

#include "gui/front/hud_front.h"

int CharacterHeadMessagesController::show(std::string_view message, Color color, float duration) const {
    return HudFront::ShowHeadMessage(character, message, color, duration);
}

void CharacterHeadMessagesController::hide(int handle) {
    if (handle > 0) HudFront::HideHeadMessage(handle);
}

bool CharacterHeadMessagesController::is_shown(int handle) {
    return handle > 0 && HudFront::IsHeadMessageShown(handle);
}

void SimpleHeadMessagesController::ShowMessage(std::string_view message, Color color, float duration) {
    hide(currentHandle);
    if (!is_shown(currentHandle)) currentHandle = show(message, color, duration);
}

void SimpleHeadMessagesController::Clear() {
    hide(currentHandle);
    currentHandle = 0;
}
