#include "levels/objects/chest_base.h"

#include <cmath>
#include <limits>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/sound/sound_manager.h"
#include "core/texts/localization.h"
#include "core/texts/words.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/input/object_selector.h"
#include "items/items_manager.h"
#include "levels/objects/trap.h"

void ChestBase::Describe(engine::Fields& fields) {
    InteractableObject::Describe(fields);
    fields("titleKey", titleKey);
    fields("chestType", chestType);
    fields("keyType", keyType);
    fields("needMarkKey", needMarkKey);
}

void ChestBase::StartInteraction(GamePlayer* player) {
    InteractableObject::StartInteraction(player);
    if (!std::exchange(was_opened, true)) onFirstOpen(player);
    const Player* const hero = Player::Current();
    if (hero && hero->IsDead()) return ObjectSelector::EnableSelection();  // its trap has killed him
    if (chestType == ::ChestType::Top || chestType == ::ChestType::Epic)
        SoundManager::PlaySound3D(Position(), SpecialSoundType::Chest);
    GameGUIBase::ShowChestWindow(Localization::Translated(titleKey), inventory);
}

void ChestBase::onFirstOpen(GamePlayer* player) {
    if (auto* trap = Object().Find<TrapBase>(); trap && player) trap->Trigger(player->Player());
}

void ChestBase::AddItem(const std::shared_ptr<ItemData>& item, std::int32_t count) {
    item->SetNew(true);
    --empty_cells;
    inventory.AddInventoryItems(item, count);
}

void ChestBase::PutKey() {
    if (keyType == KeyInfo::KeyType::None) return;
    const ItemInfo* const info = ItemsManager::GetInfo(KeyInfo::GetKeyId(keyType));
    if (!info || inventory.GetItem(info->Id(), 0)) return;
    const auto key = info->CreateData(1, info->GetPossibleItemQuality().Rand());
    key->SetMarked(needMarkKey);
    if (inventory.AddInventoryItem(key)) --empty_cells;
}

bool ChestBase::loadInventory(BinaryUnit& unit) {
    if (!inventory.LoadInventory(unit)) return false;
    empty_cells = 0;
    for (std::int32_t i = 0; i < inventory.GetNumSlots(SlotType::Inventory); ++i)
        if (!inventory.GetItem({SlotType::Inventory, i})) ++empty_cells;
    return true;
}

std::int32_t ChestBase::extraGold(std::int32_t count) {
    const float share = PlayerProfile::GamePlayer().PlayerStats().GetFloatParameterValue(
        CharacterParameterType::AdditionalGold);
    if (share < std::numeric_limits<float>::epsilon()) return 0;
    // Halves go to the even neighbour.
    return engine::ToInteger<std::int32_t>(std::nearbyint(share * static_cast<float>(count))).value_or(0);
}

ChestType ChestBase::GetChestType(std::string_view text) {
    const auto type = Words::Parse<::ChestType>(text);
    return type && type != ::ChestType::Count ? *type : ::ChestType::Unknown;
}
