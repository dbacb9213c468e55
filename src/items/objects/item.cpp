/*
 * Moves an item between lying loose in a level and being carried, and answers the player who
 * selects it. The item data are shared: they give the pose when the item is placed and take the
 * current pose back when it is saved. Collider, body and layer are switched together, so both
 * placing and dropping go through the same method.
 */
#include "items/objects/item.h"

#include <utility>

#include "core/math/game_random.h"
#include "gui/front/game_gui_base.h"
#include "gui/input/object_selector.h"
#include "items/item_data.h"
#include "levels/level.h"
#include "rules/game_layer.h"
#include "save/save_blocks.h"

void Item::Describe(engine::Fields& fields) {
    fields("dropColliders", dropColliders);
    fields("itemRigidbody", itemRigidbody);
    fields("soundMaterial", soundMaterial);
}

void Item::Created() {
    for (engine::Shape* const shape : Object().FindAllBelow<engine::Shape>()) shapes.emplace_back(shape);
}

void Item::SetData(std::shared_ptr<ItemData> item_data) {
    data = std::move(item_data);
    Object().SetPose(data->Position(), data->Rotation());
    SetPhysicsEnabled(true);
    // An item without a body stays where it was put. With one, speed left from earlier use is
    // cleared, or the item would drift off.
    if (!itemRigidbody) return;
    itemRigidbody->SetVelocity(Vec3(0));
    itemRigidbody->SetAngularVelocity(Vec3(0));
}

void Item::SetPhysicsEnabled(bool on) {
    for (const auto& collider : dropColliders)
        if (collider) collider->SetEnabled(on);
    if (itemRigidbody) {
        // A kinematic body is moved by its object and not by forces, as a carried item needs.
        itemRigidbody->SetKinematic(!on);
        itemRigidbody->SetContinuous(on);
    }
    // Switching off leaves the layer as it is; only loose items are put on this one.
    if (on) Object().SetLayer(GameLayer::Item);
}

void Item::SetVelocity(Vec3 velocity) {
    if (Object().IsActive() && itemRigidbody) itemRigidbody->SetVelocity(velocity);
}

void Item::LetFall(Vec3 velocity) {
    // The parent goes first, so that the local scale set next is the scale in the world. The body
    // must also be loose before it gets its velocity.
    Object().SetParent(nullptr);
    Object().SetLocalScale(Vec3(1));  // a giant's weapon has had his size
    SetPhysicsEnabled(true);
    SetVelocity(velocity);
}

void Item::Save(BinaryUnit& unit) const {
    data->SetPosition(Object().Position());
    data->SetRotation(Object().Rotation());
    data->Save(unit);
}

void Item::StartInteraction(GamePlayer*) {
    if (!data) return;
    const ItemInfo& info = data->Info();
    // The draw comes last in the condition, so the main random sequence advances only for items
    // that really may disappear.
    if (info.DisappearChance() > 0 && PlayerProfile::CheckItemCanDisappear(info.Id()) &&
        GameRandom::CheckChance(info.DisappearChance(), GameRandom::Main)) {
        GameGUIBase::ShowMessage("item.dissapear", true);
        ObjectSelector::EndInteraction();
    } else {
        GameGUIBase::ShowItemInfo(data);
    }
}

void Item::EndInteraction(GamePlayer*) {
    // The level has to forget the item while it still exists; only then is the object released.
    if (Level* const level = Level::Instance()) level->RemoveDroppedItem(*this);
    AssetsManager::Release(Object());
}

void Item::SetSelectionColor(std::string_view parameter, Color color) {
    for (const auto& shape : shapes)
        if (shape) shape->OverrideColor(parameter, color);
}

InteractionSetup Item::GetInteractionSetup(const CharacterBase&) const {
    return {Position(), 0.5f, 0};
}

std::string Item::Tooltip() const {
    return data ? data->GetTooltip() : std::string();
}

void Weapon::Describe(engine::Fields& fields) {
    Item::Describe(fields);
    fields.Optional("hitPoint", hitPoint);
}

Vec3 Weapon::HitDirection() const {
    // Without a hit point the weapon's own forward direction serves.
    return hitPoint ? hitPoint->Forward() : Object().Forward();
}
