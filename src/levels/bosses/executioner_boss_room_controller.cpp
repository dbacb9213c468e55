/*
 * Opens the cells of the boss's hall in answer to level actions: one when he calls for minions,
 * all the rest when he dies. An opened cell collects its spawners and sets each enemy on the
 * player once it has appeared, which may take several updates. Update also tells the boss whether
 * he may call again, and that depends on the enemies of last_opened_cell.
 */
#include "levels/bosses/executioner_boss_room_controller.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "ai/ai_manager.h"
#include "ai/controllers/ai_boss_executioner.h"
#include "ai/spawners/level_ai_spawner.h"
#include "characters/player.h"
#include "core/sound/sound_manager.h"
#include "levels/level_events.h"

namespace {

void set_on_player(std::uint16_t character_id) {
    AIManager::SetAggressive(character_id, true);
    AIManager::SetCharacterBehavior(character_id, "take_from_ground");
    AIManager::SetCharacterBehaviorMod(character_id, "see_player", true);
}

}  // namespace

void ExecutionerBossRoomController::Cell::Describe(engine::Fields& fields) {
    fields("enemyGroup", enemyGroup);
    fields("openAnimation", openAnimation);
}

void ExecutionerBossRoomController::Cell::Open() {
    // Opening works once. A second call, such as the one for all cells at the boss's death, would
    // otherwise collect the spawners again.
    if (std::exchange(is_opened, true)) return;
    // Inactive objects are searched too. Spawners that aren't used are left out, so they don't
    // count among the living.
    if (enemyGroup)
        for (auto* spawner : enemyGroup->FindAllBelow<LevelAISpawner>(engine::Inactive::Included))
            if (spawner->IsUsed()) spawners.emplace_back(spawner);
    // This copy shrinks as enemies are released, while the full list stays for AliveEnemies.
    unreleased = spawners;
    // Takes care of enemies that are there already; Update deals with those still to come.
    release_prisoners();
    openAnimation->Play();
}

void ExecutionerBossRoomController::Cell::Update() {
    openAnimation->Update();
    release_prisoners();
}

void ExecutionerBossRoomController::Cell::release_prisoners() {
    // Returning true drops the spawner from the list, so each enemy is set on the player only
    // once.
    std::erase_if(unreleased, [](const LevelAISpawner* spawner) {
        if (!spawner || !spawner->IsAISpawned()) return false;
        set_on_player(spawner->CharacterId());
        return true;
    });
}

int ExecutionerBossRoomController::Cell::AliveEnemies() const {
    return static_cast<int>(std::ranges::count_if(
        spawners, [](const LevelAISpawner* spawner) { return spawner && !spawner->IsSpawnedAIDead(); }));
}

// Defined here because the header only forward-declares the boss and the spawner, and their full
// types are known in this file.
ExecutionerBossRoomController::ExecutionerBossRoomController() = default;
ExecutionerBossRoomController::~ExecutionerBossRoomController() = default;

void ExecutionerBossRoomController::Describe(engine::Fields& fields) {
    fields("cells", cells);
    fields("openSound", openSound);
    fields("bossInfoId", bossInfoId);
}

void ExecutionerBossRoomController::Created() {
    AIManager::EventCharacterCreated().Connect(connections, [this](AIBase* ai) {
        // The cast gives null if a character with this id is of another class, and then the boss
        // is simply not told anything.
        if (ai->InfoId() == bossInfoId) ai_boss = dynamic_cast<AIBossExecutioner*>(ai);
    });
    LevelEvents::EventLevelAction().Connect(connections,
                                            [this](std::string_view name) { on_level_action(name); });
}

void ExecutionerBossRoomController::Update() {
    for (Cell& cell : cells) cell.Update();
    if (ai_boss) ai_boss->SetCanOpenCell(CanOpenCell());
}

bool ExecutionerBossRoomController::CanOpenCell() const {
    // This is also the answer for a hall without cells, as all_of is true for an empty list.
    if (std::ranges::all_of(cells, &Cell::IsOpened)) return false;
    // The first call needs no condition; each later one waits until the cell opened last has no
    // living enemy.
    return !last_opened_cell || last_opened_cell->AliveEnemies() == 0;
}

void ExecutionerBossRoomController::on_level_action(std::string_view name) {
    if (name == LevelTriggerEvents::BossCallMinions) open_nearest_cell();
    // The flag is touched only when the name is BossDie, because the left side is tested first. A
    // repeated death is ignored.
    if (name != LevelTriggerEvents::BossDie || std::exchange(is_boss_dead, true)) return;
    for (Cell& cell : cells) cell.Open();
    // Tells him at once, without waiting for the next Update.
    if (ai_boss) ai_boss->SetCanOpenCell(false);
}

void ExecutionerBossRoomController::open_nearest_cell() {
    const Player* const player = Player::Current();
    if (!player) return;
    const auto distance = [&](const Cell& cell) {
        return glm::distance(cell.Position(), player->Position());
    };
    Cell* nearest = nullptr;
    // At equal distances the cell that comes first in the list is kept.
    for (Cell& cell : cells)
        if (!cell.IsOpened() && (!nearest || distance(cell) < distance(*nearest))) nearest = &cell;
    if (!nearest) return;

    // Points into the vector, so the list of cells must not grow or shrink from here on.
    last_opened_cell = nearest;
    nearest->Open();
    if (openSound) SoundManager::PlaySound3D(nearest->Position(), openSound);
}

void ExecutionerBossRoomController::saveState(BinaryUnit& unit) {
    unit.Stream().WriteBool(is_boss_dead);
    for (const Cell& cell : cells) unit.Stream().WriteBool(cell.IsOpened());
}

bool ExecutionerBossRoomController::Load(BinaryUnit& unit) {
    if (!unit.Stream().ReadBool(is_boss_dead)) return false;
    // If the data end early, the cells opened up to that point stay open.
    for (Cell& cell : cells) {
        bool is_opened;
        if (!unit.Stream().ReadBool(is_opened)) return false;
        if (!is_opened) continue;
        cell.Open();
        // The order of opening isn't stored, so the last open cell in the list takes this role.
        last_opened_cell = &cell;
    }
    return true;
}
