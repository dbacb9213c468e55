#pragma once

#include <span>

#include "items/dressing/bone_combiner.h"
#include "items/dressing/cloth_slot.h"

/// A piece of clothing that bends with its wearer.
class DressedCloth : public ClothSlot {
public:
    /// A figure that lacks one of its bones goes without it.
    void SetObject(engine::SceneObject& new_object, engine::SceneObject& root_bone, const BoneCombiner& bones,
                   int layer);
    virtual void SetHighBootsDressed(bool /*high*/, const BoneCombiner& /*bones*/) {}

    /// Nothing until the piece can be seen.
    std::span<const BodyPartType> HideBodyParts() const;

protected:
    virtual bool combine_bones(const BoneCombiner& bones);
};

/// Trousers have a shape for high boots and one for low ones.
class DressedPants : public DressedCloth {
public:
    void SetHighBootsDressed(bool high, const BoneCombiner& bones) override;

protected:
    bool combine_bones(const BoneCombiner& bones) override;

private:
    bool is_high_boots_dressed = false;
};
