/*
 * Dresses a beast with one randomly chosen template from each list whose range holds its level.
 * Init has to come before Dress, because an object that arrives without a root is released. A
 * request remembers the index of its list, and the list's settings are read when the object
 * arrives, so changes made in between still count.
 */
#include "items/dressing/beast_appearance.h"

#include <utility>

#include "core/assets/assets_manager.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"

using engine::Ref;
using engine::SceneObject;

void BeastAppearance::DressList::Describe(engine::Fields& fields) {
    fields("targetLevel", targetLevel);
    fields("isSkinned", isSkinned);
    fields.Optional("parentBone", parentBone);
    fields("itemKeys", itemKeys);
}

void BeastAppearance::Describe(engine::Fields& fields) {
    fields("dressLists", dressLists);
}

void BeastAppearance::Init(SceneObject& root) {
    root_bone = root;
    bone_combiner = BoneCombiner(root);
}

void BeastAppearance::Dress(std::uint64_t level) {
    for (int i = 0; i < NumClothes(); ++i)
        if (list(i).targetLevel.Inside(level) && !list(i).itemKeys.empty()) dress_item(i);
}

// Relies on Dress having passed over empty lists, as there would be no key to choose. The key is
// copied into the callback for the message about a failure.
void BeastAppearance::dress_item(int index) {
    const auto& keys = list(index).itemKeys;
    const auto choice = GameRandom::Rand(0, static_cast<std::int32_t>(keys.size()), GameRandom::Main);
    const std::string& key = keys[static_cast<std::size_t>(choice)];
    AssetsManager::InstantiateAsync(
        key, [self = Ref<BeastAppearance>(this), index, key](LoadResult, SceneObject* object) {
            if (!object)
                return GameLog::Error(
                    "BeastAppearance::DressList::DressItem: can't create game object from " + key);
            if (self && self->root_bone)
                self->put_on(self->list(index), *object);
            else
                AssetsManager::Release(*object);
        });
}

// Whatever this list has put on before is released first, so dressing again doesn't pile up
// objects.
void BeastAppearance::put_on(DressList& dress, SceneObject& object) {
    if (dress.dressed_object) AssetsManager::Release(*dress.dressed_object);
    dress.dressed_object = object;
    if (dress.isSkinned) {
        object.AttachTo(*root_bone);
        // One missing bone is enough to give up the whole object. The field is emptied in the same
        // step, so that it doesn't go on pointing to something released.
        for (auto* const clothes : object.FindAllBelow<ClothesBonesHelperBase>(engine::Inactive::Included))
            if (!bone_combiner.PutOnClothes(*clothes))
                return AssetsManager::Release(*std::exchange(dress.dressed_object, nullptr));
    } else {
        if (!dress.parentBone) dress.parentBone = root_bone;
        object.AttachTo(*dress.parentBone);
    }
    // Applies what SetDressActive has stored while the object was still loading.
    object.SetActive(dress.is_dress_active);
}

SceneObject* BeastAppearance::Undress(int index) {
    SceneObject* const object = std::exchange(list(index).dressed_object, nullptr);
    if (object) object->SetParent(nullptr);
    return object;
}

void BeastAppearance::SetDressActive(int index, bool active) {
    DressList& dress = list(index);
    dress.is_dress_active = active;
    if (dress.dressed_object) dress.dressed_object->SetActive(active);
}
