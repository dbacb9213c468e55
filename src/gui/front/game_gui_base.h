#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "engine/drawing/sprite.h"
#include "items/item_data.h"
#include "rules/item_type.h"
#include "rules/reward.h"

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
/// Of an item lying in the level: to take it or to wear it.
inline void ShowItemInfo(const std::shared_ptr<ItemData>&) {}
inline void ShowDroppedWindow(const std::vector<CountedItemData>&) {}

/// White for an unknown quality.
inline Color GetItemQualityColor(ItemQuality) {
    return {1, 1, 1, 1};
}
/// Of the stars that stand for an item's level; grey without star colours.
inline Color GetStarsColor(std::uint64_t /*level*/) {
    return {0.5f, 0.5f, 0.5f, 1};
}
inline std::int32_t NumGemStarsColors() {
    return 0;
}
inline Color GoodColor() {
    return {0, 1, 0, 1};
}
// Of items far below, near and above the player's level.
inline Color LowLevelItemTooltipColor() {
    return {0.5f, 0.5f, 0.5f, 1};
}
inline Color FitLevelItemTooltipColor() {
    return {0, 1, 0, 1};
}
inline Color HighLevelItemTooltipColor() {
    return {1, 0, 0, 1};
}

inline void ShowRateUsWindow(InvitationMode) {}
inline void ShowFacebookWindow(InvitationMode) {}

}  // namespace GameGUIBase
