/*
 * Manages the object that belongs to an item in a slot: hold hangs it on a bone, ClearSlot
 * releases it and TakeItem hands it over. HumanSlot also gives it the figure's layer while it
 * hangs there and its former one when it leaves.
 */
#include "items/dressing/cloth_slot.h"

#include <utility>

#include "items/dressing/appearance.h"

using engine::SceneObject;

void ClothSlot::ClearSlot() {
    data = nullptr;
    release_object();
}

::Item* ClothSlot::TakeItem() {
    ::Item* const taken = Item();
    // The item had to be found beforehand, since Item() searches the object that is let go here.
    data = nullptr;
    renderers.clear();
    object = nullptr;
    return taken;
}

void ClothSlot::SetColor(std::string_view parameter, Color color) const {
    for (const auto& shape : renderers)
        if (shape) shape->OverrideColor(parameter, color);
}

void ClothSlot::hold(SceneObject& new_object, SceneObject& bone) {
    object = new_object;
    // Otherwise physics could move the item away from its bone.
    if (::Item* const item = Item()) item->SetPhysicsEnabled(false);
    new_object.AttachTo(bone);
    renderers.clear();
    for (auto* const shape : new_object.FindAllBelow<engine::Shape>(engine::Inactive::Included))
        renderers.emplace_back(shape);
}

void ClothSlot::release_object() {
    renderers.clear();
    if (SceneObject* const released = std::exchange(object, nullptr)) AssetsManager::Release(*released);
}

void HumanSlot::SetItem(SceneObject& new_object, int layer) {
    if (!slot) return AssetsManager::Release(new_object);
    hold(new_object, *slot);
    // Has to be read before the layer is changed. Only that of the topmost object is kept, and
    // restoring gives it to everything below except lights.
    default_layer = new_object.Layer();
    in_slot_layer = layer;
    Appearance::ChangeLayerAllChildren(new_object, layer);
}

// Doesn't use SetItem, which would take the layer in the slot for the default one.
void HumanSlot::PutBack() {
    if (!ItemObject() || !slot) return;
    hold(*ItemObject(), *slot);
    Appearance::ChangeLayerAllChildren(*ItemObject(), in_slot_layer);
}

void HumanSlot::ClearSlot() {
    restore_layer();
    ClothSlot::ClearSlot();
}

::Item* HumanSlot::TakeItem() {
    restore_layer();
    return ClothSlot::TakeItem();
}

void HumanSlot::restore_layer() const {
    if (ItemObject()) Appearance::ChangeLayerAllChildren(*ItemObject(), default_layer);
}
