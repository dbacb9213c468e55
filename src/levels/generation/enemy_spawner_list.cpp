/*
 * Writes one child unit per spawner and reads them back by position, so both directions must walk
 * the spawners in the same order. Switched-off ones are included, which keeps the count
 * independent of what is active.
 */
#include "levels/generation/enemy_spawner_list.h"

#include <utility>

#include "ai/spawners/level_ai_spawner.h"
#include "engine/scene/scene_object.h"

void EnemySpawnerList::saveState(BinaryUnit& unit) {
    const auto spawners = Object().FindAllBelow<LevelAISpawnerBase>(engine::Inactive::Included);
    unit.Stream().WriteInt32(static_cast<std::int32_t>(spawners.size()));
    for (LevelAISpawnerBase* const spawner : spawners)
        spawner->Save(unit.CreateChildUnit(BinaryUnitType::LevelAiSpawner));
}

bool EnemySpawnerList::Load(BinaryUnit& unit) {
    const auto spawners = Object().FindAllBelow<LevelAISpawnerBase>(engine::Inactive::Included);
    if (std::cmp_not_equal(unit.NumChildren(), spawners.size())) return false;
    for (int i = 0; LevelAISpawnerBase* const spawner : spawners) {
        BinaryUnit& child = unit.GetChild(i++);
        child.Stream().Seek(0);
        // A failure stops here, but the spawners before this one have already taken their saved
        // state.
        if (!spawner->Load(child)) return false;
    }
    return true;
}
