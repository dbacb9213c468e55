#include <vector>

#include "ai/ai_manager.h"
#include "ai/controllers/ai_character.h"
#include "ai/enemy_lists_manager.h"
#include "ai/spawners/spawn_place.h"
#include "characters/character_base.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "engine/scene/clock.h"
#include "levels/level.h"

void AICharacter::CallMinions() {
    if (character) character->CallMinions();
}

void AICharacter::instantiateMinionsAround(int count, engine::SceneObject& target, Vec3 target_look_direction,
                                           RangeFloat distance, RangeFloat delay) {
    const float first_angle = GameRandom::Rand(45.f, 135.f, GameRandom::Main);
    for (int i = 0; i < count; ++i) {
        const float angle = first_angle + 360.f / static_cast<float>(count) * static_cast<float>(i);
        const Vec3 position =
            target.Position() - UtilsMath::Turned(target_look_direction, angle) * distance.Rand();
        minion_spawn_data.push_back({position, target, i == 0 ? 0 : delay.Rand()});
    }
}

void AICharacter::update_minions() {
    std::erase_if(live_minions, [](const auto& minion) { return !minion || minion->IsDead(); });
    for (MinionSpawnData& waiting : minion_spawn_data) {
        waiting.Delay -= engine::Clock::Delta();
        if (waiting.Delay <= 0 && waiting.LookTarget)
            instantiateMinion(waiting.Position, waiting.LookTarget->Position());
    }
    std::erase_if(minion_spawn_data, [](const MinionSpawnData& waiting) { return waiting.Delay <= 0; });
}

void AICharacter::instantiateMinion(Vec3 position, Vec3 look_at) {
    Level* const level = Level::Instance();
    if (!level) return;
    const std::uint16_t id = AIManager::GenerateId();
    const auto [minion_info_id, level_offset] = level->GetNextEnemy("enemy_minions");
    const std::uint64_t minion_level =
        std::max<std::uint64_t>(EnemyListsManager::SpawnLevel(level->LevelDifficulty(), level_offset), 1);
    const auto place = SpawnPlace::WithinPlayersReach(position, minion_info_id);
    if (!place) return;

    const auto arrive = [self = engine::Ref(this), place, look_at](LoadResult, AIBase* minion) {
        if (!minion) return;
        minion->Teleport(*place, UtilsMath::Normalized(look_at - *place), true);
        if (self) self->live_minions.emplace_back(minion);
        if (Level::Instance()) Level::Instance()->IncTotalEnemyCount();
        minion->Update();
    };
    AIManager::CreateCharacterAsync(minion_info_id, id, minion_level, nullptr, nullptr, arrive);
}
