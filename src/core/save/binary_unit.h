#pragma once

#include <memory>
#include <vector>

#include "core/files/data_stream.h"

/// What a unit of the save game holds. The numbers are those in the file: new kinds go to the end.
enum class BinaryUnitType {
    Unknown,
    Item,
    DeadEnemy,
    LevelSave,
    Chest,
    SpawnerList,
    BreakingWall,
    Shrine,
    PlayerInventory,
    PlayerCurrency,
    LevelsData,
    PlayerPosition,
    PlayerStats,
    LevelReward,
    ShrineCards,
    MasteryManager,
    Mastery,
    Skill,
    StoresManager,
    Store,
    TownChest,
    InventoryList,
    Effects,
    PlayerLevelInventory,
    PlayerItemsBag,
    LevelsStatistics,
    LevelStatsList,
    LevelStats,
    TownBuildingsLocked,
    BuildingLocked,
    ActiveQuests,
    Quest,
    TutorialManager,
    Tutorial,
    Door,
    PlayerLevelVariables,
    Inventory,
    LevelData,
    MapLevelData,
    MagicChest,
    IAPStore,
    ArenaManager,
    PlayerGlobalVariables,
    GlobalStatistics,
    SalaryManager,
    DailyChallenge,
    HolidaysManager,
    HolidayEvent,
    QuestRewards,
    GameMap,
    AdaptiveAssist,
    LevelTrigger,
    LevelAiSpawner,
    DisappearItems,
    InteractableTrap,
    PotionSlots,
    ExecutionerBossRoom,
};

/// One node of the save game: a payload that only its owner understands, and child units.
/// References to units stay good while others are added.
class BinaryUnit {
public:
    explicit BinaryUnit(BinaryUnitType type = BinaryUnitType::Unknown);

    /// A copy of the whole tree; a given type replaces that of the source.
    BinaryUnit(const BinaryUnit& source, BinaryUnitType type = BinaryUnitType::Unknown);
    BinaryUnit(BinaryUnit&&) = default;
    BinaryUnit& operator=(BinaryUnit&&) = default;

    BinaryUnitType Type() const { return unit_type; }
    int Version() const { return version; }  // the file format that it was made for
    DataStream& Stream() { return unit_stream; }
    const DataStream& Stream() const { return unit_stream; }

    int NumChildren() const { return static_cast<int>(children.size()); }
    BinaryUnit& GetChild(int index) { return *children[static_cast<std::size_t>(index)]; }
    const BinaryUnit& GetChild(int index) const { return *children[static_cast<std::size_t>(index)]; }

    /// The first child of this type, or null.
    BinaryUnit* FindChildUnit(BinaryUnitType type);

    BinaryUnit& CreateChildUnit(BinaryUnitType type);
    BinaryUnit& AddChildUnit(BinaryUnit unit);
    void RemoveChild(int index);
    void RemoveChilds(BinaryUnitType type);

    /// Keeps type and version.
    void Clear();

    void Save(DataStream& stream) const;
    bool Load(DataStream& stream, int format_version);

private:
    bool load(DataStream& stream, int format_version, int depth);

    int version;
    BinaryUnitType unit_type;
    DataStream unit_stream;
    std::vector<std::unique_ptr<BinaryUnit>> children;
};
