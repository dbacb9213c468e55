/*
 * Adds the six message window classes to a component list in a single call, so that the caller
 * needs none of their headers.
 */
#include "windows/messages/components.h"

#include "engine/templates/component_list.h"
#include "windows/messages/gui_help_message_window.h"
#include "windows/messages/gui_item_message.h"
#include "windows/messages/gui_message_window.h"
#include "windows/messages/gui_reward_message.h"
#include "windows/messages/gui_system_message.h"

void AddMessageComponents(engine::ComponentList& list) {
    list.Add<GUIMessageWindow, GUIBigMessageWindow, GUISystemMessage, GUIHelpMessageWindow, GUIItemMessage,
             GUIRewardMessage>();
}
