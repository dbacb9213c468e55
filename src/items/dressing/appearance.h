#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "core/animations/curved_color_animation.h"
#include "items/dressing/dressed_cloth.h"
#include "items/equipment/clothes_info.h"
#include "items/equipment/weapon_info.h"
#include "items/inventory/inventory.h"

/// Where a human has what doesn't bend with him.
enum class HumanSlotType : std::int32_t { Head, RightHand, LeftHand, Back, Count };

/// Dresses a human figure in what its inventory wears and holds, and keeps it so. Objects come when they are
/// loaded; those that come too late go back to the pool.
///
///     std::unique_ptr<Appearance> appearance = std::make_unique<Appearance>();
///
///     <Player><appearance root="Model"/></Player>
///
/// Below that root it finds the parts of the body, `HeadPart` to `HandsPart`, and the bones that hold things.
class Appearance : public engine::Embedded {
public:
    using OnHandItemChanged = std::function<void(const std::shared_ptr<HandItemData>& right,
                                                 const std::shared_ptr<HandItemData>& left)>;

    Appearance();

    /// The inventory has to outlast it, or `OnDestroy` is called before. `items_layer` is for all that it
    /// puts on.
    void Init(engine::SceneObject& root, Inventory& followed, int layer, OnHandItemChanged callback = {});
    /// Each frame.
    void Update();
    void OnDestroy() { connections.DisconnectAll(); }

    /// The object is the caller's from now on, to be dropped. Null when there is none.
    Item* TakeItemFromSlot(HumanSlotType type) { return slot(type).TakeItem(); }
    Item* GetFromSlot(HumanSlotType type) const { return slot(type).Item(); }
    /// Whoever rises again has his weapons in his hands.
    void OnRessurect();

    engine::SceneObject* HandSlot() const { return slot(HumanSlotType::RightHand).Bone(); }
    /// What he strikes with, and what he blocks with. Null for nothing.
    std::shared_ptr<::WeaponData> WeaponData() const;
    std::shared_ptr<HandItemData> BlockWeaponData() const;
    bool IsShieldInHand() const;
    // Null until they are loaded.
    ::Weapon* Weapon() const;
    ::Shield* Shield() const;  // also the one on his back

    /// Colours figure and clothes for a while.
    void PlayPoisonedAnimation();
    void SetSkin(const engine::Asset<engine::Material>& skin);
    void DressOutAllClothes();

    /// Lights keep theirs.
    static void ChangeLayerAllChildren(engine::SceneObject& object, int layer);

    void Describe(engine::Fields& fields) override;

private:
    using PutOn = std::function<void(engine::SceneObject& object)>;

    HumanSlot& slot(HumanSlotType type) { return slots[static_cast<std::size_t>(type)]; }
    const HumanSlot& slot(HumanSlotType type) const { return slots[static_cast<std::size_t>(type)]; }
    DressedCloth& cloth(ClothesSlotType type) { return *clothes[static_cast<std::size_t>(type)]; }

    /// All of the body that is bare skin.
    std::vector<engine::Shape*> skin_parts() const;
    void update_hands_and_back();
    void update_slot(HumanSlotType type, const std::shared_ptr<ItemData>& item);
    void place_on_back(engine::SceneObject& object) const;

    void update_clothes();
    void dress_on(const std::shared_ptr<ClothesData>& piece);
    void put_on_head(const std::shared_ptr<ClothesData>& piece);
    void put_on_body(ClothesSlotType type, engine::SceneObject& object);
    void update_body_parts();

    void create_item(ClothSlot& holder, std::string_view asker, PutOn put_on);
    void create_additional(ClothSlot& holder, const std::string& key, PutOn put_on);
    OnAsyncInstantiate on_arrival(ClothSlot& holder, std::string failure, PutOn put_on);

    std::array<engine::Ref<engine::Shape>, static_cast<std::size_t>(BodyPartType::Count)> body_parts;
    std::unique_ptr<MaterialsColorCurvedAnimation> poisonedAnimation =
        std::make_unique<MaterialsColorCurvedAnimation>();

    engine::Ref<engine::SceneObject> root_bone;
    BoneCombiner bone_combiner;
    Inventory* inventory = nullptr;
    int items_layer = 0;
    OnHandItemChanged hand_item_change_callback;
    std::array<HumanSlot, static_cast<std::size_t>(HumanSlotType::Count)> slots;
    std::array<std::unique_ptr<DressedCloth>, static_cast<std::size_t>(ClothesSlotType::Undefined)> clothes;
    GameEvent::EventConnections connections;
};
