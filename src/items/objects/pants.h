#pragma once

#include "items/dressing/clothes_bones_helper.h"
#include "items/objects/item.h"

/// Trousers have two shapes: one that goes into high boots and one that hangs over low ones.
class Pants : public Clothes {
public:
    void SetBootsType(bool high);

    // They are always active, whichever shape is shown.
    ClothesBonesHelperBase* HighBootsBonesHelper() const { return highBootsBonesHelper; }
    ClothesBonesHelperBase* LowBootsBonesHelper() const { return lowBootsBonesHelper; }

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::SceneObject> highBootsObject, lowBootsObject;
    engine::Ref<ClothesBonesHelperBase> highBootsBonesHelper, lowBootsBonesHelper;
};
