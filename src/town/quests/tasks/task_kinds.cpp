#include <algorithm>
#include <string>

#include "characters/character_base.h"
#include "characters/game_player.h"
#include "core/assets/asset_load_exception.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "levels/level.h"
#include "levels/level_events.h"
#include "save/player_account.h"
#include "town/feasts/magic_chest.h"
#include "town/quests/tasks/building_tasks.h"
#include "town/quests/tasks/item_tasks.h"
#include "town/tutorials/tutorial_manager.h"

// The tasks that wait for a deed of the hero, and the table of all kinds.
namespace {

using PlayerProfile::GamePlayer;
using XmlExtensions::GetAttributeString;
using Action = PlayerActionEvent;
using Scenes = TaskBase::Scenes;

class KillEnemyTask : public MarkedTaskBase {
public:
    KillEnemyTask() : MarkedTaskBase(Scenes::NotTown) {}
    void Load(const XmlNode& element) override {
        MarkedTaskBase::Load(element);
        enemy_id = XmlExtensions::GetAttributeUShort(element, "enemy_id");
    }

private:
    bool init() override {
        GamePlayer().EventEnemyKill().Connect(connections, [this](CharacterBase* enemy) {
            if (enemy_id == 0 || (enemy && enemy->CharacterId() == enemy_id)) Done();
        });
        return true;
    }

    std::uint16_t enemy_id = 0;  // of the single enemy, not of its kind; 0 for any
};

class KillEnemiesTask : public CountedTask {
public:
    enum class LocationType : std::int32_t { Any, Dungeon, Arena };

    void Load(const XmlNode& element) override {
        CountedTask::Load(element);
        location = Words::ParseAnyCase<LocationType>(GetAttributeString(element, "location"))
                       .value_or(LocationType::Any);
    }

private:
    bool init() override {
        GamePlayer().EventEnemyKill().Connect(connections, [this](CharacterBase* enemy) {
            if (enemy && is_at_location()) incCount();
        });
        return true;
    }
    bool is_at_location() const {
        return location == LocationType::Any ||
               (location == LocationType::Arena ? Level::IsArena() : Level::IsDungeon());
    }

    LocationType location = LocationType::Any;
};

class GoToTriggerTask : public MarkedTaskBase {
public:
    GoToTriggerTask() : MarkedTaskBase(Scenes::Dungeon) {}
    void Load(const XmlNode& element) override {
        MarkedTaskBase::Load(element);
        event_name = GetAttributeString(element, "event_name");
    }

private:
    bool init() override {
        LevelEvents::EventEnter().Connect(connections, [this](std::string_view name) {
            if (event_name.empty() || name == event_name) Done();
        });
        return true;
    }

    std::string event_name;
};

class OpenDoorTask : public TaskBase {
public:
    OpenDoorTask() : TaskBase(Scenes::Dungeon) {}
    void Load(const XmlNode& element) override {
        TaskBase::Load(element);
        key_type = KeyInfo::GetKeyType(GetAttributeString(element, "keyType"));
    }

private:
    /// The keys of the town's chests open no door.
    bool init() override {
        if (!::GamePlayer::Player()) return false;
        GamePlayer().EventUseKey().Connect(connections, [this](KeyInfo::KeyType used) {
            if (key_type == KeyInfo::KeyType::None || used == key_type) Done();
        });
        return true;
    }

    KeyInfo::KeyType key_type = KeyInfo::KeyType::None;
};

class DoLevelTutorialTask : public MarkedTaskBase {
    void onSceneLoad(SceneLoadType scene) override {
        MarkedTaskBase::onSceneLoad(scene);
        if (TutorialManager::GetTutorialState(TutorialType::Level) == TutorialState::Done) Done();
    }
};

/// Only a lesson can end it.
class EmptyTask : public MarkedTaskBase {};

class CountedActionTask : public CountedTask {
public:
    CountedActionTask(Action action, Scenes resumed_in) : CountedTask(resumed_in), action_type(action) {}

protected:
    bool init() override {
        GamePlayer().EventPlayerAction().Connect(connections, [this](Action action) {
            if (action == action_type) incCount();
        });
        return true;
    }

private:
    Action action_type;
};

/// Whoever has paid to see no advertisements need not watch any.
class WatchAdsTask : public CountedActionTask {
public:
    WatchAdsTask() : CountedActionTask(Action::WatchAds, Scenes::Any) {}

private:
    bool init() override {
        PlayerProfile::EventNoAdsBought().Connect(connections, [this] { Done(); });
        return CountedActionTask::init();
    }
};

class OpenMagicChestTask : public CountedTask {
public:
    OpenMagicChestTask() : CountedTask(Scenes::Town) {}

private:
    bool init() override {
        MagicChest::EventMagicChestOpened().Connect(
            connections, [this](std::int32_t chests) { incCount(static_cast<std::uint8_t>(chests)); });
        return true;
    }
};

template <class T, auto... kArguments>
std::unique_ptr<TaskBase> make() {
    return std::make_unique<T>(kArguments...);
}

struct Kind {
    std::string_view type;
    std::unique_ptr<TaskBase> (*create)();
};
constexpr Kind kKinds[] = {
    {"look_around_town", make<LookAroundTownTask>},
    {"enter_building", make<EnterBuildingTask>},
    {"open_building_tab", make<OpenBuildingTabTask>},
    {"get_item", make<GetItemTask>},
    {"dress", make<DressTask>},
    {"remove_item", make<PlayerInventoryItemTask, InventoryStatus::ItemRemoved>},
    {"sell_item", make<PlayerInventoryItemTask, InventoryStatus::Sell>},
    {"item_query_counted", make<ItemQueryCountedTask>},
    {"bring_item_to_town", make<BringItemToTownTask>},
    {"kill_enemy", make<KillEnemyTask>},
    {"kill_enemies", make<KillEnemiesTask>},
    {"go_to_trigger", make<GoToTriggerTask>},
    {"open_door", make<OpenDoorTask>},
    {"do_level_tutorial", make<DoLevelTutorialTask>},
    {"empty", make<EmptyTask>},
    {"watch_ads", make<WatchAdsTask>},
    {"open_magic_chest", make<OpenMagicChestTask>},
    {"open_cat_in_bag", make<CountedActionTask, Action::OpenCatInBag, Scenes::Town>},
    {"activate_shrine", make<CountedActionTask, Action::ActivateShrine, Scenes::Dungeon>},
    {"read_book", make<CountedActionTask, Action::ReadBook, Scenes::Town>},
    {"drink_potion", make<CountedActionTask, Action::DrinkPotion, Scenes::Dungeon>},
    {"open_dungeon_chest", make<CountedActionTask, Action::OpenDungeonChest, Scenes::Dungeon>},
    {"melt_item", make<CountedActionTask, Action::MeltItem, Scenes::Town>},
    {"start_arena", make<CountedActionTask, Action::StartArena, Scenes::Any>},
    {"win_arena", make<CountedActionTask, Action::WinArena, Scenes::Any>},
    {"start_training", make<CountedActionTask, Action::StartTraining, Scenes::Any>},
};

}  // namespace

std::unique_ptr<TaskBase> TaskBase::CreateTask(std::string_view type) {
    const Kind* const kind = std::ranges::find(kKinds, type, &Kind::type);
    if (kind == std::end(kKinds))
        throw AssetLoadException("TaskBase::CreateTask: unknown task type " + std::string(type));
    return kind->create();
}
