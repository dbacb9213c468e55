/*
 * Keeps a real hat item ready, switched off, and swaps it for the worn one when the undead dies.
 * OnInventoryCreated draws and fetches the item, and drop_hat places it at the head and lets it
 * fly. The saved inventory holds just the flag that tells whether the hat is gone.
 */
#include "ai/enemies/christmas_undead_ai.h"

#include "characters/game_player.h"
#include "core/save/binary_unit.h"
#include "engine/templates/fields.h"
#include "items/dressing/beast_appearance.h"
#include "items/items_manager.h"
#include "items/objects/item.h"

namespace {

constexpr int kHatList = 0;

/// Null when the catalog has none.
std::shared_ptr<ItemData> draw_hat() {
    const ItemInfo* const info =
        ItemsManager::GetRandomInfo({.SubType = ItemSubType::Hat,
                                     .Types = ItemQuery::GetTypeValue(ItemType::Clothes),
                                     .Tags = TagBit(ItemTag::Christmas)});
    if (!info) return nullptr;
    const std::uint64_t player_level = PlayerProfile::GamePlayer().PlayerStats().Level();
    // From a range of 10 to 20, a player of level 15 gets a hat of level 15, and one of level 25
    // gets level 20.
    const std::uint64_t level = info->Level().Inside(player_level) ? player_level : info->Level().Max;
    return info->CreateData(level, info->GetPossibleItemQuality().Rand());
}

}  // namespace

void ChristmasUndeadAI::OnInventoryCreated() {
    UndeadAI::OnInventoryCreated();
    const auto hat = draw_hat();
    if (!hat) return;
    fetch(hat, [this](Item& item) {
        christmas_hat = item;
        item.Object().SetActive(false);
        // The fetch may end after death, when dropItems has found no hat to drop, so the callback
        // drops it.
        if (IsDead()) drop_hat();
    });
}

void ChristmasUndeadAI::SaveInventory(BinaryUnit& unit) {
    unit.Stream().WriteBool(is_hat_dropped);
}

void ChristmasUndeadAI::LoadInventory(BinaryUnit& unit) {
    unit.Stream().Seek(0);
    unit.Stream().ReadBool(is_hat_dropped);
    // Takes the worn hat away again after loading, since it has already been dropped.
    if (is_hat_dropped && beastAppearance->NumClothes() > kHatList)
        beastAppearance->SetDressActive(kHatList, false);
}

void ChristmasUndeadAI::Describe(engine::Fields& fields) {
    UndeadAI::Describe(fields);
    fields("hatDropVelocity", hatDropVelocity);
}

void ChristmasUndeadAI::Destroyed() {
    // Only a hat that was not dropped is released here, because drop_hat clears the reference.
    if (christmas_hat) AssetsManager::Release(christmas_hat->Object());
    UndeadAI::Destroyed();
}

void ChristmasUndeadAI::dropItems() {
    UndeadAI::dropItems();
    drop_hat();
}

void ChristmasUndeadAI::drop_hat() {
    // Makes a second call harmless, and also a death before the hat has arrived.
    if (!christmas_hat) return;
    // Without a head bone the hat starts from the body.
    const engine::SceneObject* from = &Object();
    if (beastAppearance->NumClothes() > kHatList) {
        if (const auto* head = beastAppearance->GetClothesParentBoneTransform(kHatList)) from = head;
        if (auto* const worn = beastAppearance->Undress(kHatList)) AssetsManager::Release(*worn);
        beastAppearance->SetDressActive(kHatList, false);  // it may be still on its way
    }
    engine::SceneObject& hat = christmas_hat->Object();
    hat.SetPosition(from->Position());
    hat.SetRotation(from->Rotation());
    hat.SetActive(true);
    letFall(*christmas_hat, engine::kUp * hatDropVelocity);
    christmas_hat = nullptr;
    is_hat_dropped = true;
}
