#pragma once

#include "characters/character_base.h"
#include "core/save/binary_unit.h"
#include "rules/head_message_mode.h"

class PotionInfo;

/// The hero in the scene. What he keeps between scenes belongs to `GamePlayer`.
/// Placeholder: no scene has him, so nothing ever happens to him.
class Player : public CharacterBase {
public:
    /// Null in the town and in the menus.
    static Player* Instance() { return nullptr; }

    /// Decides anew whether his movements go on while the game is paused. Nothing without a player.
    static void UpdateAnimatorMode() {}

    void SetHeadMessagesMode(HeadMessageMode) {}
    void ShrineHealEffect() {}
    void OnDrinkPotion(const PotionInfo&) {}
    void Resurrect() {}
    /// Back to where the run was saved.
    bool LoadPosition(BinaryUnit&) { return false; }
};
