#include "levels/objects/character_level_chest.h"

#include "characters/character_base.h"
#include "engine/templates/fields.h"
#include "levels/map/current_level.h"
#include "levels/map/level_data.h"

void CharacterLevelChest::Describe(engine::Fields& fields) {
    ChestBase::Describe(fields);
    fields("chestKey", chestKey);
    fields("chestCollider", chestCollider);
    fields.Optional("lootSign", lootSign);
}

void CharacterLevelChest::Created() {
    ChestBase::Created();
    CharacterBase* const owner = Object().FindAbove<CharacterBase>();
    if (!owner) return;
    owner->SetChest(this);
    die_connection = owner->GetEvent(CharacterCallback::Die).Connect(connections, [this] { on_owner_die(); });
}

void CharacterLevelChest::on_owner_die() {
    die_connection.Disconnect();
    if (inventory.IsEmpty()) take_loot();
    if (inventory.IsEmpty()) return;
    chestCollider->SetEnabled(true);
    if (lootSign) lootSign->SetActive(true);
}

void CharacterLevelChest::take_loot() {
    LevelData* const level = CurrentLevel::Data();
    if (!level) return;
    for (const auto& [item, count] : level->TakeCharacterLootList(chestKey))
        AddItem(item, item->ItemType() == ItemType::Gold ? count + extraGold(count) : count);
}
