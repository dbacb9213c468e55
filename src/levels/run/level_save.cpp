// How a level writes its run into the save game and comes back from it. Of the layout only the seed is kept;
// each object that may have changed has a child unit.

#include <algorithm>
#include <span>
#include <string>

#include "ai/ai_manager.h"
#include "characters/player.h"
#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/save/saved_values.h"
#include "gui/map/game_map.h"
#include "items/items_manager.h"
#include "items/objects/item.h"
#include "levels/aids/adaptive_assist.h"
#include "levels/level.h"
#include "levels/map/current_level.h"
#include "levels/map/levels_manager.h"
#include "levels/run/i_save_id.h"
#include "levels/run/saved_run.h"

namespace {

using Type = BinaryUnitType;

bool load_save_id_object(BinaryUnit& unit, std::span<ISaveId* const> objects) {
    std::int32_t game_id;
    if (!unit.Stream().ReadInt32(game_id)) return false;
    // After a change of the content the id may be that of another kind of object.
    const auto found = std::ranges::find_if(objects, [&](const ISaveId* object) {
        return object->GameId() == game_id && object->UnitType() == unit.Type();
    });
    return found != objects.end() && (*found)->Load(unit);
}

bool load_level_reward(BinaryUnit& unit) {
    if (LevelData* const level = CurrentLevel::Data()) return level->LoadReward(unit);
    GameLog::Error("Level::load_level_reward: GameSystem.CurrentLevel is null");
    return false;
}

bool load_assist(BinaryUnit& unit) {
    Player* const player = Player::Current();
    return player && player->Assist().Load(unit);
}

}  // namespace

void Level::Save(BinaryUnit& unit) const {
    DataStream& stream = unit.Stream();
    if (levelState != LevelState::InProgress) return stream.WriteByte(static_cast<std::uint8_t>(levelState));

    SavedRun{levelState, GenerationSeed(), CurrentLevel::Id(), dead_enemy_count}.List(SaveWriter(stream));
    saveOwnValues(stream);
    save_level_objects(unit);
}

void Level::save_level_objects(BinaryUnit& unit) const {
    Player* const player = Player::Current();
    if (const LevelData* const level = CurrentLevel::Data())
        level->SaveReward(unit.CreateChildUnit(Type::LevelReward));
    if (player) player->Save(unit.CreateChildUnit(Type::PlayerPosition));
    for (const Item* const item : dropped_items) {
        if (!item || !item->Data()) continue;
        BinaryUnit& child = unit.CreateChildUnit(Type::Item);
        child.Stream().WriteInt16(item->Data()->Info().Id());
        item->Save(child);
    }
    for (const BinaryUnit* const item : awaited_items) unit.AddChildUnit(BinaryUnit(*item));
    AIManager::SaveDeadAIs(unit);
    GameMap::Save(unit.CreateChildUnit(Type::GameMap));
    for (ISaveId* const object : Object().FindAllBelow<ISaveId>())
        object->Save(unit.CreateChildUnit(object->UnitType()));
    if (player) player->Assist().Save(unit.CreateChildUnit(Type::AdaptiveAssist));
}

bool Level::Load(BinaryUnit& unit) {
    DataStream& stream = unit.Stream();
    stream.Seek(0);
    SavedRun run;
    if (!run.List(SaveReader(stream))) return false;
    LevelData* const level = LevelsManager::GetLevel(run.level_id);
    if (!level) return false;
    CurrentLevel::Set(level);
    if (run.state != LevelState::InProgress) return false;
    if (!loadOwnValues(stream)) return false;

    dead_enemy_count = run.dead_enemy_count;
    is_loading = true;
    load_type = SceneLoadType::SavedDungeon;
    level_data = BinaryUnit(unit);  // the save game rewrites its blocks in place
    generateLevel(run.seed);
    if (IsGenerationComplete())
        load_level_objects();
    else
        EventGenerationComplete().Connect(generation_connections, [this] { load_level_objects(); });
    return true;
}

void Level::load_level_objects() {
    generation_connections.DisconnectAll();
    const std::vector<ISaveId*> objects = Object().FindAllBelow<ISaveId>();
    const auto load = [&](BinaryUnit& unit) {
        switch (unit.Type()) {
            case Type::Item:
                return load_dropped_item(unit);
            case Type::DeadEnemy:
                return AIManager::LoadDeadAI(unit);
            case Type::Chest:
            case Type::SpawnerList:
            case Type::BreakingWall:
            case Type::Shrine:
            case Type::Door:
            case Type::LevelTrigger:
            case Type::InteractableTrap:
            case Type::ExecutionerBossRoom:
                return load_save_id_object(unit, objects);
            case Type::LevelReward:
                return load_level_reward(unit);
            case Type::GameMap:
                return GameMap::Load(unit);
            case Type::AdaptiveAssist:
                return load_assist(unit);
            default:
                return true;  // the player's place is read by the save game
        }
    };

    for (int i = 0; i < level_data.NumChildren(); ++i) {
        BinaryUnit& unit = level_data.GetChild(i);
        unit.Stream().Seek(0);
        try {
            if (load(unit)) continue;
        } catch (const std::exception& error) {  // costs only this object
            GameLog::Error(error.what());
        }
        GameLog::Error("Level::load_level_objects: can't load unit " + std::to_string(i) + " (" +
                       std::string(engine::EnumText(unit.Type())) + ")");
    }
    onSavedLevelObjectsLoaded();
    is_loading = false;
}

bool Level::load_dropped_item(BinaryUnit& unit) {
    std::uint16_t id;
    if (!unit.Stream().ReadInt16(id)) return false;
    const ItemInfo* const info = ItemsManager::GetInfo(id);
    const std::shared_ptr<ItemData> data = info ? info->CreateData(unit) : nullptr;
    if (!data) return false;

    awaited_items.push_back(&unit);
    ItemInfo::CreateItemObjectAsync(
        data, [level = engine::Ref<Level>(this), id, saved = &unit](LoadResult, Item* item) {
            if (level) std::erase(level->awaited_items, saved);
            if (!item)
                throw AssetLoadException("Level::LoadDroppedItem: can't create item with id " +
                                         std::to_string(id));
            if (level)
                level->AddDroppedItem(*item);
            else
                AssetsManager::Release(item->Object());
        });
    return true;
}
