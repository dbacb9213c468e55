#include "gui/hud/components.h"

#include "engine/templates/component_list.h"
#include "gui/hud/attention_mark_base.h"
#include "gui/hud/combat_buttons.h"
#include "gui/hud/game_gui.h"
#include "gui/hud/gui_buff.h"
#include "gui/hud/gui_buffs_manager.h"
#include "gui/hud/gui_cards_manager.h"
#include "gui/hud/gui_head_message.h"
#include "gui/hud/gui_move_stick.h"
#include "gui/hud/gui_player_camera.h"
#include "gui/hud/gui_popup_message_controller.h"
#include "gui/hud/gui_reward_button.h"
#include "gui/hud/potions/components.h"

void AddHudComponents(engine::ComponentList& list) {
    list.Add<GameGUI, GUIPlayerCamera, GUIRewardButton>();
    list.Add<GUIAttackButton, GUIBlockButton, GUICollectButton, GUIMoveStick, GUITutorialMoveStick>();
    AddPotionComponents(list);
    list.Add<GUIBuff, GUIBuffsManager, GUICardPoint, GUICardsManager>();
    list.Add<GUIHeadMessage, WorldAttentionMark, GuiPopupMessageController, GUIPopupMessageItem>();
}
