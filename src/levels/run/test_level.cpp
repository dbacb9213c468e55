#include "levels/run/test_level.h"

#include "ai/enemy_lists_manager.h"
#include "characters/player.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"

void TestLevel::Describe(engine::Fields& fields) {
    Level::Describe(fields);
    fields("enemyList", enemyList);
}

void TestLevel::loadInterface() {
    GameGUIBase::ShowHUD();
}

std::uint64_t TestLevel::LevelDifficulty() const {
    const Player* const player = Player::Current();
    return player ? player->CharacterLevel() : 1;
}

EnemyListsManager::Enemy TestLevel::GetNextEnemy(std::string_view enemy_key) {
    const auto* const list = EnemyListsManager::GetEnemyList(enemyList);
    if (!list) return {};
    return list->GetEnemy(enemy_key, GameRandom::Main);
}
