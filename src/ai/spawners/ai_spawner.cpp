#include "ai/spawners/ai_spawner.h"

#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "ai/enemy_lists_manager.h"
#include "ai/spawners/spawn_place.h"
#include "engine/templates/fields.h"
#include "levels/level.h"
#include "rules/game_state.h"

void AISpawner::Spawn() {
    if (spawnMode != SpawnMode::Manual) SetEnabled(false);
    create();
}

void AISpawner::Describe(engine::Fields& fields) {
    fields("spawnMode", spawnMode);
    fields("isDead", isDead);
    fields("randomDirection", randomDirection);
    fields("characterLevelModifier", characterLevelModifier);
    fields("infos", infos);
    fields("autoCharacterId", autoCharacterId);
    fields("characterId", characterId);
}

void AISpawner::Created() {
    if (!autoCharacterId) AIManager::ReserveId(characterId);
}

void AISpawner::Update() {
    if (GameState::IsDataLoaded() && is_due()) Spawn();
}

bool AISpawner::is_due() const {
    switch (spawnMode) {
        case SpawnMode::OnLevelLoad:
            return true;
        case SpawnMode::InRadius:
            return SpawnPlace::IsPlayerNear(Object());
        case SpawnMode::OnTriggerEnter:
            return is_trigger_entered;
        case SpawnMode::Manual:
            break;
    }
    return false;
}

void AISpawner::create() {
    if (infos.empty()) return;
    const std::uint16_t id = autoCharacterId ? AIManager::GenerateId() : characterId;
    const std::int32_t drawn = GameRandom::Rand(0, static_cast<std::int32_t>(infos.size()), GameRandom::Main);
    const std::uint64_t difficulty = Level::Instance() ? Level::Instance()->LevelDifficulty() : 1;
    const std::uint64_t level = EnemyListsManager::SpawnLevel(difficulty, characterLevelModifier.Rand());
    const Vec3 position = SpawnPlace::OnGround(Object());
    const Vec3 direction = randomDirection ? SpawnPlace::RandomDirection() : Object().Forward();

    const auto arrive = [self = engine::Ref(this), position, direction, is_dead = isDead](LoadResult,
                                                                                          AIBase* ai) {
        if (!ai) return;
        ai->Teleport(position, direction, true);
        if (is_dead)
            ai->LieDead();
        else
            ai->Update();
        if (self && self->spawnMode != SpawnMode::Manual) self->Object().Destroy();
    };
    AIManager::CreateCharacterAsync(infos[static_cast<std::size_t>(drawn)], id, level, nullptr, nullptr,
                                    arrive);
}
