#pragma once

#include "core/save/binary_unit.h"
#include "rules/building_type.h"

/// What the player may not use yet: buildings, tabs of their windows and single features. Lessons and quests
/// open them one by one.
namespace GameLock {

/// In the order of the save game.
enum class Feature {
    Sell,
    Skills,
    Chest,
    Inventory,
    Collect,
    Attack,
    Block,
    StoreRefresh,
    MagicChest,
    StatsReset,
    Minimap,
    PotionButton,
    PotionSlots,
    Count,
};

namespace BlacksmithTabs {
enum { Info, Blacksmith, Store, Work, Count };
}
namespace WatchtowerTabs {
enum { Info, Arena, Work, Training, Count };
}
namespace InnTabs {
enum { Info, Guild, DailyChallenge, Count };
}
namespace StoreTabs {
enum { Info, Work, Store, Specials, Count };
}

/// Nothing is locked.
void Reset();

bool IsLocked(Feature feature);
void SetLocked(Feature feature, bool locked);

/// The building as a whole.
bool GetBuildingMainTabLocked(BuildingType building);
void SetBuildingMainTabLocked(BuildingType building, bool locked);

/// A tab that the building lacks is never locked.
bool GetBuildingTabLocked(BuildingType building, int tab);
void SetBuildingTabLocked(BuildingType building, int tab, bool locked);

/// With all its tabs.
void SetFullBuildingLocked(BuildingType building, bool locked);
/// With all features.
void SetAllBuildingLocked(bool locked);

void Save(BinaryUnit& unit);
/// What a damaged block still tells is taken over.
bool Load(BinaryUnit& unit);

}  // namespace GameLock
