#include "ai/spawners/level_item_spawner.h"

#include <string>

#include "ai/spawners/spawn_place.h"
#include "core/files/game_log.h"
#include "engine/templates/fields.h"
#include "items/item_data.h"
#include "items/items_manager.h"
#include "items/objects/item.h"
#include "levels/level.h"
#include "rules/game_state.h"

void LevelItemSpawner::Describe(engine::Fields& fields) {
    fields("itemId", itemId);
    fields("itemLevel", itemLevel);
    fields("itemQualityRange", itemQualityRange);
    fields("isMarked", isMarked);
}

void LevelItemSpawner::Created() {
    GameState::EventSceneLoaded().Connect(connections, [this](SceneLoadType type) {
        connections.DisconnectAll();
        if (type == SceneLoadType::NewDungeon)
            create();
        else
            Object().SetActive(false);
    });
}

void LevelItemSpawner::create() {
    if (itemId == 0)
        return GameLog::Error("LevelItemSpawner::create: spawner " + Object().Name() + " has itemId = 0");
    const ItemInfo* info = ItemsManager::GetInfo(itemId);
    if (!info)
        return GameLog::Error("LevelItemSpawner::create: can't find item with id " + std::to_string(itemId));

    const auto data = info->CreateData(itemLevel, info->GetRandomQuality(itemQualityRange));
    data->SetPosition(SpawnPlace::OnGround(Object()));
    data->SetNew(true);
    data->SetMarked(isMarked);
    Object().SetActive(false);
    ItemInfo::CreateItemObjectAsync(
        data, [level = engine::Ref(Level::Instance()), id = itemId](LoadResult, Item* item) {
            if (!item)
                return GameLog::Error("LevelItemSpawner::create: can't create item with id " +
                                      std::to_string(id));
            if (level)
                level->AddDroppedItem(*item);
            else
                AssetsManager::Release(item->Object());
        });
}
