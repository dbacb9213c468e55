#pragma once

#include <string>

#include "characters/character_chest.h"
#include "engine/physics/collider.h"
#include "levels/objects/chest_base.h"

/// The loot of a boss. It hangs on his figure, gets its contents from the level when he dies, and can be
/// selected from then on. It is saved with his corpse.
class CharacterLevelChest : public ChestBase, public ICharacterChest {
public:
    /// Emptied, it mustn't stand in the way of the bars before which he may have fallen.
    bool IsActive() const override { return ChestBase::IsActive() && !inventory.IsEmpty(); }

    void Save(BinaryUnit& unit) const override { inventory.SaveInventory(unit); }
    bool Load(BinaryUnit& unit) override { return loadInventory(unit); }

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    void on_owner_die();
    void take_loot();

    std::string chestKey;                         // of the level's loot list
    engine::Ref<engine::Collider> chestCollider;  // switched off while there is nothing to take
    engine::Ref<engine::SceneObject> lootSign;    // likewise
    GameEvent::EventConnection die_connection;
};
