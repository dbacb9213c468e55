#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/drawing/shape.h"

/// Lets a piece of clothing bend with whoever wears it. It cares for the first skinned shape at or below its
/// object.
class ClothesBonesHelperBase : public engine::Component {
public:
    int BonesCount() const { return static_cast<int>(own_bones.size()); }
    const std::string& GetBoneName(int index) const;
    /// The wearer's, in the order of their names here.
    void SetBones(std::span<engine::SceneObject* const> bones);
    /// Gives back those of the template, so that the piece can lie somewhere by itself.
    void ResetBones();

    void Created() override;

protected:
    ClothesBonesHelperBase() = default;

private:
    engine::Ref<engine::SkinnedShape> renderer;
    std::vector<engine::Ref<engine::SceneObject>> own_bones;
};

/// On the clothes of humans.
class HumanClothesBonesHelper : public ClothesBonesHelperBase {};
/// On what beasts wear.
class SimpleAIClothesBonesHelper : public ClothesBonesHelperBase {};
