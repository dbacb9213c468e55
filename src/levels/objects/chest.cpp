#include "levels/objects/chest.h"

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/sound/sound_manager.h"
#include "gui/front/hud_front.h"
#include "gui/input/object_selector.h"
#include "levels/aids/adaptive_assist.h"

namespace {

constexpr float kNoticeSeconds = 2;

}  // namespace

void Chest::StartInteraction(GamePlayer* player) {
    if (is_locked) {
        HudFront::ShowNotice("chest.locked", kNoticeSeconds);
        SoundManager::PlaySound3D(Position(), "locked");
        return ObjectSelector::EnableSelection();
    }
    if (player && !was_opened) player->RunPlayerActionEvent(PlayerActionEvent::OpenDungeonChest);
    ChestBase::StartInteraction(player);
}

void Chest::onFirstOpen(GamePlayer* player) {
    ChestBase::onFirstOpen(player);
    if (Player* const hero = Player::Current()) hero->Assist().TryInjectExtraPotion(*this);

    for (std::int32_t i = 0; i < inventory.GetNumSlots(SlotType::Inventory); ++i) {
        const SlotIdentifier slot{SlotType::Inventory, i};
        const auto item = inventory.GetItem(slot);
        if (!item || item->ItemType() != ItemType::Gold) continue;
        if (const std::int32_t extra = extraGold(inventory.GetNumItems(slot)); extra > 0)
            inventory.AddItemsCount(slot, extra);
    }
}

void Chest::saveState(BinaryUnit& unit) {
    unit.Stream().WriteBool(was_opened);
    inventory.SaveInventory(unit);
}

bool Chest::Load(BinaryUnit& unit) {
    if (!unit.Stream().ReadBool(was_opened)) return false;
    if (auto* const lid = Object().Find<engine::Animator>()) lid->Set("WasOpened", was_opened);
    return loadInventory(unit);
}
