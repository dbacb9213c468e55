#pragma once

#include <cstdint>

#include "events/event.h"

/// The words in which the game speaks with its windows, and the names of what it hands them.

/// All that a window can report.
enum class WindowAction : std::int32_t {
    Closed,  // when it has faded out
    YesClicked,
    NoClicked,
    TabChanged,
    NotShowingSetNo,
    NotShowingSetYes,
    Dress,
    FromLevelToInventory,
    Retry,
    ToMenu,
    Next,
    Help,
    BackgroundClicked,
    InventoryToTownChest,
    FromTownChestToInventory,
    DressFromTownChest,
    DeleteItem,
    LackOfResources,
    HelloReaded,
    Opened,  // when it has faded in
    ToTown,
    Settings,
    AdsNotReady,
    OpenFacebook,
    ChooseGooglePlay,
    ChooseRuStore,
    ChooseOneStepPay,
    ChooseTwoStepPay,
    ShieldToBack,
    ShieldFromBack,
};
using WindowEvent = GameEvent::Event<WindowAction>;

/// Whether the reward is given with the message or has been given already.
enum class RewardMessageMode : std::int32_t { AddToInventory, InfoOnly };
/// An invitation opened by the player, or one that came by itself and can be switched off.
enum class InvitationMode : std::int32_t { Button, PopUp };
enum class GUIInventoryTabType : std::int32_t { Weapons, Items, Gems, Potions, Unknown };
/// What the player has come to the smith for.
enum class CraftMode : std::int32_t { Upgrade, Melt };
/// Who in the town speaks, and what his OK button does.
enum class TownerImageMode : std::int32_t { Guard, BuildingPerson };
enum class TownerMode : std::int32_t { Normal, Text, Task, IAP };

class GUIBuff;
class Inventory;
class ItemData;
class MasteryData;
class Quest;
class ShrineCard;
class SkillData;
struct CountedItemData;
struct HelpMessageSettings;
struct SlotIdentifier;
enum class MasteryType : std::int32_t;
namespace ArenaManager {
enum class FightDifficulty : std::int32_t;
}
namespace IAPStore {
enum class ItemPackType : std::int32_t;
}
namespace MagicChest {
enum class Mode : std::int32_t;
}
namespace StoresManager {
struct StoreItemData;
}
