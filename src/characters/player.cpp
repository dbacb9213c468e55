#include "characters/player.h"

#include "ai/ai_manager.h"
#include "engine/animation/animator.h"

void Player::UpdateAnimatorMode() {
    const Player* const player = Current();
    if (player && player->Animator())
        player->Animator()->SetRealTime(!player->InBattle() && !AIManager::IsAnyEnemyAtScreen());
}
