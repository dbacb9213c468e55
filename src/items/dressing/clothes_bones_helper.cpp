/*
 * Remembers the joints that a skinned shape has in its template, and exchanges them for those of a
 * wearer or back again.
 */
#include "items/dressing/clothes_bones_helper.h"

using engine::SceneObject;

void ClothesBonesHelperBase::Created() {
    renderer = Object().FindBelow<engine::SkinnedShape>(engine::Inactive::Included);
    if (!renderer) return;
    renderer->FindJoints();
    own_bones.assign(renderer->Joints().begin(), renderer->Joints().end());
}

// Needs a renderer. Without one BonesCount is 0, so a loop up to that count never gets here.
const std::string& ClothesBonesHelperBase::GetBoneName(int index) const {
    return renderer->GetModel()->joints.at(static_cast<std::size_t>(index));
}

void ClothesBonesHelperBase::SetBones(std::span<SceneObject* const> bones) {
    if (renderer) renderer->SetJoints(bones);
}

void ClothesBonesHelperBase::ResetBones() {
    SetBones(std::vector<SceneObject*>(own_bones.begin(), own_bones.end()));
}
