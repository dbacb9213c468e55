#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "core/engine_types.h"

class CharacterBase;
class CharacterEffectData;

/// All that fighters and levels tell the HUD. In a scene without one nothing shows.
namespace HudFront {

/// From 0 to 1.
void SetStamina(float value);

// Flashes at the screen's edge.
void FlashHit();
void FlashPoison();
void FlashHeal();
void FlashPotion();

void AddBuff(const std::shared_ptr<CharacterEffectData>& effect);
void RemoveBuff(const std::shared_ptr<CharacterEffectData>& effect);
/// The cards of the run have changed.
void UpdateCards();
/// A line at the top of the screen.
void ShowNotice(std::string_view text_key, float seconds);

/// Gives its number; 0 when it can't be shown.
std::int32_t ShowHeadMessage(CharacterBase& character, std::string_view text, Color color, float seconds);
void HideHeadMessage(std::int32_t id);
bool IsHeadMessageShown(std::int32_t id);

}  // namespace HudFront
