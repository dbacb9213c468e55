#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "items/equipment/hand_item_info.h"
#include "items/objects/item.h"

/// One item on a figure. The item is known at once, its object comes when it is loaded.
class ClothSlot {
public:
    virtual ~ClothSlot() = default;

    const std::shared_ptr<ItemData>& Data() const { return data; }
    void SetData(std::shared_ptr<ItemData> item_data) { data = std::move(item_data); }
    /// Whether an object that arrives for this item still has its place here.
    bool IsWaitingFor(const std::shared_ptr<ItemData>& item_data) const {
        return data == item_data && !object;
    }

    /// Null until it is there. What is worn along with an item is no item itself.
    ::Item* Item() const { return object ? object->Find<::Item>() : nullptr; }
    engine::SceneObject* ItemObject() const { return object; }

    /// The object goes back to the pool.
    virtual void ClearSlot();
    /// The object is the caller's from now on; null when there is none.
    virtual ::Item* TakeItem();

    void SetColor(std::string_view parameter, Color color) const;

protected:
    void hold(engine::SceneObject& new_object, engine::SceneObject& bone);
    /// The item stays without being seen.
    void release_object();

private:
    std::shared_ptr<ItemData> data;
    engine::Ref<engine::SceneObject> object;
    std::vector<engine::Ref<engine::Shape>> renderers;
};

/// A hand, the back or the head: the object hangs on a bone.
class HumanSlot : public ClothSlot {
public:
    engine::SceneObject* Bone() const { return slot; }
    void SetBone(engine::SceneObject* bone) { slot = bone; }
    /// Null when it isn't a weapon or shield.
    std::shared_ptr<::HandItemData> HandItemData() const {
        return std::dynamic_pointer_cast<::HandItemData>(Data());
    }

    void SetItem(engine::SceneObject& new_object, int layer);
    /// Again, should the object have left its bone.
    void PutBack();
    void ClearSlot() override;
    ::Item* TakeItem() override;

private:
    void restore_layer() const;

    engine::Ref<engine::SceneObject> slot;
    int default_layer = 0, in_slot_layer = 0;
};
