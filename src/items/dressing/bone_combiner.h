#pragma once

#include <functional>
#include <map>
#include <string>

#include "items/dressing/clothes_bones_helper.h"

/// Puts clothes on the bones of one figure.
class BoneCombiner {
public:
    BoneCombiner() = default;
    /// Takes the root and all that is below it. Of two bones of one name the first counts.
    explicit BoneCombiner(engine::SceneObject& root);

    /// False when the figure lacks one of the bones, which is logged. The piece then keeps those it has.
    bool PutOnClothes(ClothesBonesHelperBase& clothes) const;

private:
    void add(engine::SceneObject& bone);

    std::map<std::string, engine::Ref<engine::SceneObject>, std::less<>> character_bones;
};
