/*
 * Notes the bones of a figure by name and gives a piece of clothing those that its own joints are
 * named after, so that it moves with the figure.
 */
#include "items/dressing/bone_combiner.h"

#include <vector>

#include "core/files/game_log.h"

using engine::SceneObject;

BoneCombiner::BoneCombiner(SceneObject& root) {
    add(root);
}

void BoneCombiner::add(SceneObject& bone) {
    if (!character_bones.try_emplace(bone.Name(), bone).second)
        GameLog::Error("BoneCombiner: there is another bone of the name of " + bone.Path());
    for (SceneObject* const child : bone.Children()) add(*child);
}

// Looks up all bones before it sets any, so a piece is never left half changed. Their order has to
// follow the index of the names, as SetBones goes by position.
bool BoneCombiner::PutOnClothes(ClothesBonesHelperBase& clothes) const {
    std::vector<SceneObject*> bones;
    for (int i = 0; i < clothes.BonesCount(); ++i) {
        const auto found = character_bones.find(clothes.GetBoneName(i));
        if (found == character_bones.end() || !found->second) {
            GameLog::Error("BoneCombiner::PutOnClothes: " + clothes.Object().Path() +
                           " needs a bone that its wearer lacks: " + clothes.GetBoneName(i));
            return false;
        }
        bones.push_back(found->second);
    }
    clothes.SetBones(bones);
    return true;
}
