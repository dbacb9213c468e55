/*
 * Fits loaded clothes to the bones of their wearer. Where a bone is missing, the object is
 * released but the data stays, so the piece counts as worn without being seen, hides nothing and
 * isn't loaded again.
 */
#include "items/dressing/dressed_cloth.h"

#include "items/dressing/appearance.h"
#include "items/objects/pants.h"

using engine::SceneObject;
using engine::SkinnedShape;

void DressedCloth::SetObject(SceneObject& new_object, SceneObject& root_bone, const BoneCombiner& bones,
                             int layer) {
    // Comes first because combine_bones works on the object that is held.
    hold(new_object, root_bone);
    if (!combine_bones(bones)) return release_object();
    const auto skinned = new_object.FindAllBelow<SkinnedShape>(engine::Inactive::Included);
    // Without skinned shapes the whole object changes its layer. Otherwise only the topmost object
    // and the skinned shapes do, and the rest keep theirs.
    if (skinned.empty()) return Appearance::ChangeLayerAllChildren(new_object, layer);
    new_object.SetLayer(layer);
    for (SkinnedShape* const shape : skinned) shape->Object().SetLayer(layer);
}

std::span<const BodyPartType> DressedCloth::HideBodyParts() const {
    if (!ItemObject() || !Data()) return {};
    return static_cast<const DressItemInfo&>(Data()->Info()).HideBodyParts();
}

bool DressedCloth::combine_bones(const BoneCombiner& bones) {
    auto* const helper = ItemObject()->FindBelow<ClothesBonesHelperBase>(engine::Inactive::Included);
    return !helper || bones.PutOnClothes(*helper);
}

// May be called before the trousers are loaded: the choice is kept, and combine_bones follows it
// when SetObject brings them.
void DressedPants::SetHighBootsDressed(bool high, const BoneCombiner& bones) {
    if (high == is_high_boots_dressed) return;
    is_high_boots_dressed = high;
    if (ItemObject() && !combine_bones(bones)) release_object();
}

bool DressedPants::combine_bones(const BoneCombiner& bones) {
    auto* const pants = ItemObject()->Find<Pants>();
    if (!pants) return DressedCloth::combine_bones(bones);
    auto* const helper = is_high_boots_dressed ? pants->HighBootsBonesHelper() : pants->LowBootsBonesHelper();
    // The bones are set before the shape is switched, so a failure leaves the boots type as it
    // was. A missing helper is no failure.
    if (helper && !bones.PutOnClothes(*helper)) return false;
    pants->SetBootsType(is_high_boots_dressed);
    return true;
}
