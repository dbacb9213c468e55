#include "windows/components.h"

#include "engine/templates/component_list.h"
#include "windows/arena/components.h"
#include "windows/dungeon/components.h"
#include "windows/feasts/components.h"
#include "windows/hero/components.h"
#include "windows/items/components.h"
#include "windows/manager/game_windows_manager.h"
#include "windows/menu/components.h"
#include "windows/messages/components.h"
#include "windows/offers/components.h"
#include "windows/skills/components.h"
#include "windows/smith/components.h"
#include "windows/town/components.h"

void AddWindowComponents(engine::ComponentList& list) {
    list.Add<GameWindowsManager>();
    AddMessageComponents(list);
    AddMenuComponents(list);
    AddHeroWindowComponents(list);
    AddSkillWindowComponents(list);
    AddItemWindowComponents(list);
    AddDungeonWindowComponents(list);
    AddFeastWindowComponents(list);
    AddSmithWindowComponents(list);
    AddArenaWindowComponents(list);
    AddOfferComponents(list);
    AddTownWindowComponents(list);
}
