/*
 * Arms an undead in two steps, first with the data of a weapon and later with its object.
 * OnInventoryCreated draws the data and applies its effects at once, while fetch has the object
 * created asynchronously and take_weapon puts it in the hand. In between, weapon_data is set and
 * weapon is still null, so whatever uses the object has to check for it. Dropping hands the object
 * to the level and clears weapon, but weapon_data stays.
 */
#include "ai/enemies/undead_ai.h"

#include "ai/enemies/beast_states.h"
#include "ai/item_levels.h"
#include "characters/game_player.h"
#include "characters/states/action_states.h"
#include "characters/states/start_hidden_state.h"
#include "core/files/game_log.h"
#include "core/math/game_utils.h"
#include "core/sound/sound_manager.h"
#include "core/texts/xml_extensions.h"
#include "engine/templates/fields.h"
#include "items/dressing/appearance.h"
#include "items/equipment/weapon_info.h"
#include "items/items_manager.h"
#include "items/objects/item.h"
#include "levels/level.h"

void UndeadAI::WeaponQuery::Describe(engine::Fields& fields) {
    // The fields are gathered into an XML element so that ItemQuery can read them with its own
    // loader. Empty ones are left out and look to it like attributes that were never written.
    XmlNode element;
    for (const char* name : {"id", "itemType", "subType", "tags", "mode", "qualityRange"}) {
        std::string text;
        fields(name, text);
        if (!text.empty()) XmlExtensions::AppendAttribute(element, name, text);
    }
    Load(element);
}

void UndeadAI::OnInventoryCreated() {
    if (!itemQuery.IsValid()) return;
    weapon_data = draw_weapon();
    if (!weapon_data) {
        const Vec3 at = Position();
        return GameLog::Error("UndeadAI::create_weapon: Can't find weapon for undead at " +
                              engine::NumberText(at.x) + " " + engine::NumberText(at.y) + " " +
                              engine::NumberText(at.z));
    }
    fetch(weapon_data, [this](Item& item) { take_weapon(item); });
    // Effects and reach need only the data, so they don't wait for the object.
    effectsManager->AddEffects(weapon_data->Effects(), CharacterEffectsManager::RecalculateMode::Recalculate);
    updateAttackDistanceSqr();
}

std::shared_ptr<WeaponData> UndeadAI::draw_weapon() const {
    const std::uint64_t player_level = PlayerProfile::GamePlayer().PlayerStats().Level();
    const RangeUlong levels = DrawItemLevels(CharacterLevel(), 1);

    const ItemInfo* const info = ItemsManager::GetRandomInfo(itemQuery, levels);
    if (!info) return nullptr;
    // The level can be settled only after the info is drawn, because the info's own level goes
    // into it.
    const std::uint64_t level = GameUtils::GetItemLevel(player_level, levels, info->Level());
    // If the query yields something other than a weapon, the cast gives null, and the caller
    // reports it as a weapon not found.
    return std::dynamic_pointer_cast<WeaponData>(
        info->CreateData(level, info->GetRandomQuality(itemQuery.QualityRange)));
}

void UndeadAI::fetch(const std::shared_ptr<ItemData>& data, std::function<void(Item&)> take) {
    data->SetNew(true);
    // The callback holds a reference that can go empty, not a bare this, because the undead may be
    // gone before the object arrives.
    ItemInfo::CreateItemObjectAsync(
        data, [self = engine::Ref(this), take = std::move(take)](LoadResult, Item* item) {
            if (!item) return;  // the catalog tells why
            // Nobody is left to carry the object, so it is released here.
            if (!self) return AssetsManager::Release(item->Object());
            item->SetPhysicsEnabled(false);
            take(*item);
        });
}

void UndeadAI::take_weapon(Item& item) {
    weapon = dynamic_cast<Weapon*>(&item);
    // Without a hand the weapon hangs on the undead itself.
    item.Object().AttachTo(rightHand ? *rightHand : Object());
    // It may have died while the weapon was loading. dropItem found nothing to drop then, so the
    // drop is made up for here.
    if (IsDead()) dropItem(HumanSlotType::RightHand, Vec3(0));
}

void UndeadAI::OnStartAttackSound() {
    GroundBeastAI::OnStartAttackSound();
    if (!IsAttackInProgress() || !rightHand) return;
    const SoundMaterial material =
        weapon ? SoundMaterial(weapon->SoundMaterial()) : CharacterSoundMaterial::Undead;
    SoundManager::PlaySound3D(rightHand->Position(), SoundType::Whoosh, material);
}

Weapon* UndeadAI::CurrentWeapon() const {
    return weapon;
}

void UndeadAI::Describe(engine::Fields& fields) {
    GroundBeastAI::Describe(fields);
    fields("itemQuery", itemQuery);
    fields("rightHand", rightHand);
}

void UndeadAI::Created() {
    GroundBeastAI::Created();
    addState<BeastBattleState>(*this, rotateBone);
    addState<StartHiddenState>(*this, false);
    addState<CallMinionsState>(*this, kActionsLayer);
}

void UndeadAI::dropItem(HumanSlotType slot, Vec3 velocity) {
    // weapon is null before it arrives and after it is dropped, so a second drop does nothing.
    if (slot != HumanSlotType::RightHand || !weapon) return;
    letFall(*weapon, velocity);
    weapon = nullptr;
}

void UndeadAI::dropItems() {
    dropItem(HumanSlotType::RightHand, Vec3(0));
}

void UndeadAI::letFall(Item& item, Vec3 velocity) {
    item.LetFall(velocity);
    if (Level* const level = Level::Instance()) level->AddDroppedItem(item);
}

void InCageUndeadAI::OnTakeFromGround() {
    // This only switches on an object he already has. weapon isn't touched, so the show piece is
    // never dropped as loot.
    if (fakeWeapon) fakeWeapon->SetActive(true);
}

void InCageUndeadAI::Describe(engine::Fields& fields) {
    UndeadAI::Describe(fields);
    fields.Optional("fakeWeapon", fakeWeapon);
}

void InCageUndeadAI::Created() {
    UndeadAI::Created();
    addState<InCageState>(*this);
    addState<TakeFromGroundState>(*this, kActionsLayer);
}
