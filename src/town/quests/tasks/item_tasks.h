#pragma once

#include <memory>
#include <string>

#include "items/inventory/inventory.h"
#include "items/item_query.h"
#include "town/quests/tasks/task_base.h"

/// The tasks that look into the hero's bags. The attributes of their element are a query for items.

class GetItemTask : public MarkedTaskBase {
public:
    void Load(const XmlNode& element) override;

private:
    bool init() override;

    ItemQuery item_query;
    bool in_dungeon = false;
};

/// Marks one of his items, and waits until something happens to just that one.
class PlayerInventoryItemTask : public MarkedTaskBase {
public:
    explicit PlayerInventoryItemTask(InventoryStatus status) : check_status(status) {}
    void Load(const XmlNode& element) override;

protected:
    bool init() override;
    void onSceneLoad(SceneLoadType scene) override;
    void onStop() override;
    /// Without an item any will do.
    void wait_for(std::shared_ptr<ItemData> wanted);

    ItemQuery item_query;

private:
    InventoryStatus check_status;
    std::shared_ptr<ItemData> item;
};

/// Fails when he has nothing of the kind.
class DressTask : public PlayerInventoryItemTask {
public:
    DressTask() : PlayerInventoryItemTask(InventoryStatus::Dressed) {}
    void Load(const XmlNode& element) override;

private:
    bool init() override;

    std::string help_message_text_key;
};

class ItemQueryCountedTask : public CountedTask {
public:
    ItemQueryCountedTask() : CountedTask(Scenes::Town) {}
    void Load(const XmlNode& element) override;

private:
    bool init() override;

    ItemQuery item_query;
    InventoryStatus check_status = InventoryStatus::ItemRemoved;
};

/// Looks only when he comes to the town, not when it starts.
class BringItemToTownTask : public TaskBase {
public:
    void Load(const XmlNode& element) override;

private:
    void onSceneLoad(SceneLoadType scene) override;

    ItemQuery item_query;
};
