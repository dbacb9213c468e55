#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "characters/i_interactable.h"
#include "core/assets/assets_manager.h"
#include "core/save/binary_unit.h"
#include "core/sound/sound_settings.h"
#include "engine/drawing/shape.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"

class ItemData;

/// An item as a thing in the scene: lying in a level, where the player can take it, or held or worn by a
/// figure. `ItemInfo::CreateItemObjectAsync` makes them.
class Item : public AssetsBase, public IInteractable {
public:
    /// Puts it where its data say, loose and at rest.
    void SetData(std::shared_ptr<ItemData> item_data);
    const std::shared_ptr<ItemData>& Data() const { return data; }

    /// Whether it falls and lies around. Switched off, it follows whoever holds it.
    void SetPhysicsEnabled(bool on);
    /// Throws it.
    void SetVelocity(Vec3 velocity);
    /// Out of whatever hand has held it.
    void LetFall(Vec3 velocity);
    /// As it lies now; the item's id is written by the level.
    void Save(BinaryUnit& unit) const;
    ItemSoundMaterial SoundMaterial() const { return soundMaterial; }

    /// Shows what it is and offers to take it. Some things vanish instead.
    void StartInteraction(GamePlayer* player) override;
    /// It has been taken or has vanished.
    void EndInteraction(GamePlayer* player) override;
    void SetSelected(bool selected) override { is_selected = selected; }
    void SetSelectionColor(std::string_view parameter, Color color) override;
    bool IsActive() const override { return true; }
    bool IsSelected() const override { return is_selected; }
    Vec3 Position() const override { return Object().Position(); }
    InteractionSetup GetInteractionSetup(const CharacterBase& actor) const override;
    bool NeedShowTooltip() const override { return true; }
    std::string Tooltip() const override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    std::vector<engine::Ref<engine::Collider>> dropColliders;  // on while it lies loose
    engine::Ref<engine::Body> itemRigidbody;
    ItemSoundMaterial soundMaterial{};  // of blows with it or against it
    std::shared_ptr<ItemData> data;
    std::vector<engine::Ref<engine::Shape>> shapes;
    bool is_selected = false;
};

class Clothes : public Item {};

class Shield : public Item {};

class Weapon : public Item {
public:
    Vec3 HitDirection() const;

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::SceneObject> hitPoint;  // looks where blows go; the weapon itself does without it
};
