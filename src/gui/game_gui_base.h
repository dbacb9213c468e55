#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/drawing/sprite.h"
#include "items/item_data.h"
#include "levels/reward.h"

namespace GUIRewardMessage {
/// Whether the reward is given with the message or has been given already.
enum class Mode : std::int32_t { AddToInventory, InfoOnly };
}  // namespace GUIRewardMessage

/// An invitation opened by the player, or one that came by itself and can be switched off.
enum class InvitationMode : std::int32_t { Button, PopUp };

/// The interface of the current scene, for whoever has something to show. Without one nothing opens.
/// Placeholder: no scene has an interface.
namespace GameGUIBase {

inline void ShowMenuWindow() {}
inline void UpdatePlayerHP() {}
inline void UpdateExpValue() {}

inline void ShowMessage(std::string_view /*text_key*/, bool /*show_button*/) {}
inline void ShowItemMessage(std::string_view /*text*/, const engine::Asset<engine::Sprite>& /*icon*/) {}
inline void ShowRewardMessage(std::string_view /*text_key*/, std::string_view /*button_text_key*/,
                              const Reward&, GUIRewardMessage::Mode) {}
inline void ShowRewardMessage(std::string_view /*text*/, const Reward&, GUIRewardMessage::Mode) {}
inline void ShowDroppedWindow(const std::vector<CountedItemData>&) {}

inline void ShowRateUsWindow(InvitationMode) {}
inline void ShowFacebookWindow(InvitationMode) {}

}  // namespace GameGUIBase
