#include "ai/spawners/level_ai_spawner_base.h"

#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "ai/enemy_lists_manager.h"
#include "core/save/binary_unit.h"
#include "engine/templates/fields.h"
#include "levels/level.h"
#include "rules/game_state.h"

bool LevelAISpawnerBase::CanSpawn(const EnemyListsManager::EnemyList& list) const {
    return is_used && list.HasEnemy(enemyKey);
}

bool LevelAISpawnerBase::IsSpawnedAIDead() const {
    return is_dead || (spawned_ai && spawned_ai->IsDead());
}

bool LevelAISpawnerBase::create() {
    Level* const level = Level::Instance();
    if (!level) return false;
    if (autoCharacterId) characterId = AIManager::GenerateId();
    const auto [info_id, level_offset] = level->GetNextEnemy(enemyKey);
    SpawnSettings settings;
    if (!getSpawnSettings(info_id, settings)) return false;

    const auto arrive = [self = engine::Ref(this), settings](LoadResult result, AIBase* ai) {
        if (!ai) {
            if (self) self->onAISpawnFailed(result);
            return;
        }
        ai->Teleport(settings.Position, settings.Direction, true);
        if (self) {
            self->spawned_ai = ai;
            self->onAISpawned(*ai);
        }
        ai->Update();
    };
    AIManager::CreateCharacterAsync(info_id, characterId,
                                    EnemyListsManager::SpawnLevel(level->LevelDifficulty(), level_offset),
                                    nullptr, nullptr, arrive);
    if (disabledAfterSpawn) Object().SetActive(false);
    return true;
}

void LevelAISpawnerBase::Save(BinaryUnit& unit) {
    unit.Stream().WriteBool(IsSpawnedAIDead());
}

bool LevelAISpawnerBase::Load(BinaryUnit& unit) {
    unit.Stream().Seek(0);
    bool was_dead = false;
    if (!unit.Stream().ReadBool(was_dead)) return false;
    if (was_dead) SetDead();
    Object().SetActive(!was_dead);
    SetEnabled(!was_dead);
    return true;
}

void LevelAISpawnerBase::Describe(engine::Fields& fields) {
    fields("enemyKey", enemyKey);
    fields("autoCharacterId", autoCharacterId);
    fields("characterId", characterId);
    fields("disabledAfterSpawn", disabledAfterSpawn);
    fields("triggerCounts", triggerCounts);
}

void LevelAISpawnerBase::Created() {
    if (!autoCharacterId) AIManager::ReserveId(characterId);
}

bool LevelAISpawnerBase::is_game_loaded() {
    return GameState::IsDataLoaded() && GameState::IsSaveLoaded();
}
