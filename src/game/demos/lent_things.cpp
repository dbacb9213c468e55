#include "game/demos/lent_things.h"

#include <algorithm>

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "items/items_manager.h"

namespace {

std::shared_ptr<ItemData> plain_item(std::uint16_t id, std::uint64_t level) {
    const ItemInfo* const info = ItemsManager::GetInfo(id);
    if (!info) return nullptr;
    return info->CreateData(std::clamp(level, info->Level().Min, info->Level().Max), ItemQuality::Common);
}

}  // namespace

void LentThings::Describe(engine::Fields& fields) {
    fields("wears", wears);
    fields("potions", potions);
    fields("heroLevel", heroLevel);
    fields("potionCount", potionCount);
}

void LentThings::Lend() const {
    GamePlayer& hero = PlayerProfile::GamePlayer();
    hero.ClearState();
    hero.PlayerStats().SetLevel(heroLevel);
    using enum PlayerStatType;
    for (const PlayerStatType stat : {Strength, Constitution, Agility})
        hero.PlayerStats().IncStat(stat, heroLevel - 1);  // the points of his levels
    hero.HPRestore();
    for (const std::uint16_t id : wears)
        if (const auto item = plain_item(id, heroLevel)) hero.PlayerInventory().AddClothes(item);
    RefillPotions();
}

void LentThings::RefillPotions() const {
    HumanInventory& bag = PlayerProfile::GamePlayer().PlayerInventory();
    for (const std::uint16_t id : potions)
        if (!bag.GetItem(id, 0)) bag.AddInventoryItems(plain_item(id, heroLevel), potionCount);
}
