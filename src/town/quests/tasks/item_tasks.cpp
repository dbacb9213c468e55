#include "town/quests/tasks/item_tasks.h"

#include <limits>
#include <utility>

#include "characters/game_player.h"
#include "core/texts/xml_extensions.h"
#include "gui/front/game_gui_base.h"
#include "rules/game_state.h"

namespace {

using SharedItem = std::shared_ptr<ItemData>;

HumanInventory& bags() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

}  // namespace

void GetItemTask::Load(const XmlNode& element) {
    MarkedTaskBase::Load(element);
    item_query.Load(element);
    in_dungeon = XmlExtensions::GetAttributeBool(element, "in_dungeon");
}

bool GetItemTask::init() {
    bags().EventInventoryChanged().Connect(connections, [this](SharedItem item, InventoryStatus status) {
        if (status != InventoryStatus::ItemAdded || !item || !item->IsMatch(item_query)) return;
        // Every scene reads the bags again and reports all that is in them.
        if (!GameState::IsSaveLoaded()) return;
        if (!in_dungeon || (item->IsNew() && GameState::IsDungeon())) Done();
    });
    return true;
}

void PlayerInventoryItemTask::Load(const XmlNode& element) {
    MarkedTaskBase::Load(element);
    item_query.Load(element);
}

bool PlayerInventoryItemTask::init() {
    const SharedItem found = item_query.IsValid() ? bags().GetItem(item_query) : nullptr;
    if (item_query.IsValid() && !found)
        Done();
    else
        wait_for(found);
    return true;
}

/// The bags have been read again: the item that it knew is gone, another stands for it.
void PlayerInventoryItemTask::onSceneLoad(SceneLoadType scene) {
    MarkedTaskBase::onSceneLoad(scene);
    if (!std::exchange(item, nullptr)) return;
    connections.DisconnectAll();
    init();
}

void PlayerInventoryItemTask::onStop() {
    if (item) std::exchange(item, nullptr)->SetMarked(false);
    GameGUIBase::UpdateInventoryGUI();
    MarkedTaskBase::onStop();
}

void PlayerInventoryItemTask::wait_for(SharedItem wanted) {
    item = std::move(wanted);
    if (item) item->SetMarked(true);
    bags().EventInventoryChanged().Connect(connections, [this](SharedItem changed, InventoryStatus status) {
        if (status == check_status && (!item || changed == item)) Done();
    });
}

void DressTask::Load(const XmlNode& element) {
    PlayerInventoryItemTask::Load(element);
    help_message_text_key = XmlExtensions::GetAttributeString(element, "messageTextKey");
}

bool DressTask::init() {
    if (bags().GetItem(SlotType::Cloth, item_query)) {
        Done();
    } else if (const SharedItem found = bags().GetItem(SlotType::Weapons, item_query)) {
        wait_for(found);
        GameGUIBase::ShowMarkedItemHelp(help_message_text_key);
    } else {
        Fail();
    }
    return true;
}

void ItemQueryCountedTask::Load(const XmlNode& element) {
    CountedTask::Load(element);
    item_query.Load(element);
    check_status = Inventory::GetInventoryStatus(XmlExtensions::GetAttributeString(element, "action"));
}

bool ItemQueryCountedTask::init() {
    bags().EventInventoryChanged().Connect(connections, [this](SharedItem item, InventoryStatus status) {
        if (status != check_status || !GameState::IsSaveLoaded()) return;
        if (!item_query.IsValid() || (item && item->IsMatch(item_query))) incCount();
    });
    return true;
}

void BringItemToTownTask::Load(const XmlNode& element) {
    TaskBase::Load(element);
    item_query.Load(element);
}

void BringItemToTownTask::onSceneLoad(SceneLoadType scene) {
    constexpr RangeUlong any_level{0, std::numeric_limits<std::uint64_t>::max()};
    if (scene == SceneLoadType::Town && bags().HasItem(item_query, any_level)) Done();
}
