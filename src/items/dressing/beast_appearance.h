#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/texts/ranges.h"
#include "engine/templates/fields.h"
#include "items/dressing/bone_combiner.h"

/// What a beast wears: of each list that fits its level, one thing by chance.
class BeastAppearance : public engine::Embedded {
public:
    void Init(engine::SceneObject& root);
    void Dress(std::uint64_t level);

    int NumClothes() const { return static_cast<int>(dressLists.size()); }
    /// The object is the caller's from now on. Null when there is none.
    engine::SceneObject* Undress(int index);
    /// Whether it is seen; also for one that is still to come.
    void SetDressActive(int index, bool active);
    /// Null as long as it hangs on the root by default and isn't there yet.
    engine::SceneObject* GetClothesParentBoneTransform(int index) const { return list(index).parentBone; }

    void Describe(engine::Fields& fields) override;

private:
    struct DressList {
        RangeUlong targetLevel;
        bool isSkinned = false;
        engine::Ref<engine::SceneObject> parentBone;  // the root without it
        std::vector<std::string> itemKeys;            // templates

        engine::Ref<engine::SceneObject> dressed_object;
        bool is_dress_active = true;

        void Describe(engine::Fields& fields);
    };

    DressList& list(int index) { return dressLists.at(static_cast<std::size_t>(index)); }
    const DressList& list(int index) const { return dressLists.at(static_cast<std::size_t>(index)); }
    void dress_item(int index);
    void put_on(DressList& dress, engine::SceneObject& object);

    std::vector<DressList> dressLists;
    engine::Ref<engine::SceneObject> root_bone;
    BoneCombiner bone_combiner;
};
