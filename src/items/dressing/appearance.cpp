/*
 * Keeps a human figure dressed as its inventory says. An inventory event leads either to the hands
 * and back or to the clothes. There, a slot whose item has changed is emptied, given the new item
 * and made to wait while an object is loaded. An arriving object is put on only if its slot still
 * waits for that very item; otherwise it is released. The clothes whose objects are there decide
 * which parts of the body are hidden. Describe has to set the bones, and Init the root and the
 * inventory, before anything can be put on.
 */
#include "items/dressing/appearance.h"

#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "items/back_item_settings.h"
#include "rules/game_layer.h"

using engine::Ref;
using engine::SceneObject;

// No holder is ever null, so cloth() can dereference without a check. Pants get a holder of their
// own because they react to high boots.
Appearance::Appearance() {
    for (auto& holder : clothes) holder = std::make_unique<DressedCloth>();
    clothes[static_cast<std::size_t>(ClothesSlotType::Pants)] = std::make_unique<DressedPants>();
}

void Appearance::Describe(engine::Fields& fields) {
    for (std::size_t type = 0; type < body_parts.size(); ++type)
        fields.Optional(std::string(engine::EnumText(static_cast<BodyPartType>(type))) + "Part",
                        body_parts[type]);
    // In the order of HumanSlotType, since the index is used for both: entry 1, "slot_hand_r",
    // becomes the bone of RightHand. Whoever changes the enum has to change this list too.
    constexpr std::string_view kBones[] = {"slot_head", "slot_hand_r", "slot_hand_l", "slot_back"};
    for (std::size_t type = 0; type < slots.size(); ++type) {
        Ref<SceneObject> bone;
        fields.Optional(kBones[type], bone);
        slots[type].SetBone(bone);
    }
    fields("poisonedAnimation", poisonedAnimation);
}

void Appearance::Init(SceneObject& root, Inventory& followed, int layer, OnHandItemChanged callback) {
    root_bone = root;
    bone_combiner = BoneCombiner(root);
    inventory = &followed;
    items_layer = layer;
    hand_item_change_callback = std::move(callback);
    inventory->EventInventoryChanged().Connect(
        connections, [this](const std::shared_ptr<ItemData>& item, InventoryStatus status) {
            const bool concerns_looks = status == InventoryStatus::Dressed ||
                                        status == InventoryStatus::Undressed ||
                                        status == InventoryStatus::ShieldPositionChanged;
            // Hands and clothes are told apart here so that a change of weapon doesn't go through
            // the clothes, and the other way round.
            if (!item || !concerns_looks) return;
            if (item->IsHandItem())
                update_hands_and_back();
            else if (item->ItemType() == ItemType::Clothes)
                update_clothes();
        });
    // The event tells of changes alone, so what the inventory already holds is put on here. The
    // callback is thereby called once during Init, even with empty hands.
    update_hands_and_back();
    update_clothes();
}

// Whether it plays is asked before it moves on, so the frame in which it ends still gets its
// colour. The head slot is coloured apart from the clothes because a hat that isn't skinned hangs
// there; hands and back keep their colours.
void Appearance::Update() {
    if (!poisonedAnimation->IsPlaying()) return;
    poisonedAnimation->Update();
    const std::string& parameter = poisonedAnimation->ColorParameterName();
    const Color color = poisonedAnimation->Color();
    for (engine::Shape* const part : skin_parts()) part->OverrideColor(parameter, color);
    for (const auto& holder : clothes) holder->SetColor(parameter, color);
    slot(HumanSlotType::Head).SetColor(parameter, color);
}

void Appearance::PlayPoisonedAnimation() {
    poisonedAnimation->Play();
}

void Appearance::OnRessurect() {
    slot(HumanSlotType::RightHand).PutBack();
    slot(HumanSlotType::LeftHand).PutBack();
}

// The right hand decides as soon as it holds any hand item. If that is no weapon, the cast gives
// null and the left hand isn't asked.
std::shared_ptr<WeaponData> Appearance::WeaponData() const {
    const auto right = slot(HumanSlotType::RightHand).HandItemData();
    return std::dynamic_pointer_cast<::WeaponData>(right ? right
                                                         : slot(HumanSlotType::LeftHand).HandItemData());
}

// The left hand goes first here: with a sword on the right and a shield on the left this gives the
// shield, with an empty left hand the sword.
std::shared_ptr<HandItemData> Appearance::BlockWeaponData() const {
    const auto left = slot(HumanSlotType::LeftHand).HandItemData();
    return left ? left : slot(HumanSlotType::RightHand).HandItemData();
}

// Goes by the data and not by the object, so it is already true while the shield is being loaded.
bool Appearance::IsShieldInHand() const {
    const auto left = slot(HumanSlotType::LeftHand).HandItemData();
    return left && left->HandItemInfo().ClothesType() == ClothesSlotType::Shield;
}

Weapon* Appearance::Weapon() const {
    auto* const right = dynamic_cast<::Weapon*>(GetFromSlot(HumanSlotType::RightHand));
    return right ? right : dynamic_cast<::Weapon*>(GetFromSlot(HumanSlotType::LeftHand));
}

Shield* Appearance::Shield() const {
    auto* const left = dynamic_cast<::Shield*>(GetFromSlot(HumanSlotType::LeftHand));
    return left ? left : dynamic_cast<::Shield*>(GetFromSlot(HumanSlotType::Back));
}

void Appearance::SetSkin(const engine::Asset<engine::Material>& skin) {
    if (!skin) return;
    for (engine::Shape* const part : skin_parts())
        for (std::size_t i = 0; i < part->MaterialCount(); ++i) part->SetMaterial(skin, i);
}

// Parts that the figure lacks are left out, so callers need no null check. Hidden parts are
// included: they already have the right skin and colour when clothes come off and show them again.
std::vector<engine::Shape*> Appearance::skin_parts() const {
    std::vector<engine::Shape*> found;
    for (std::size_t type = 0; type < body_parts.size(); ++type)
        if (body_parts[type] && static_cast<BodyPartType>(type) != BodyPartType::Shorts)
            found.push_back(body_parts[type]);
    return found;
}

// The head slot, hands and back stay as they are. The inventory isn't changed either, so the next
// event about clothes dresses the figure again.
void Appearance::DressOutAllClothes() {
    for (const auto& holder : clothes) holder->ClearSlot();
    update_body_parts();
}

// An object on the Light layer is skipped, but what hangs below it still gets the new layer.
void Appearance::ChangeLayerAllChildren(SceneObject& object, int layer) {
    if (object.Layer() != GameLayer::Light) object.SetLayer(layer);
    for (SceneObject* const child : object.Children()) ChangeLayerAllChildren(*child, layer);
}

void Appearance::update_hands_and_back() {
    update_slot(HumanSlotType::RightHand, inventory->RightHandItem());
    update_slot(HumanSlotType::LeftHand, inventory->LeftHandItem());
    update_slot(HumanSlotType::Back, inventory->BackItem());
    // Comes after both hands are updated, so that the receiver sees the new pair. The objects may
    // still be on their way.
    if (hand_item_change_callback)
        hand_item_change_callback(slot(HumanSlotType::RightHand).HandItemData(),
                                  slot(HumanSlotType::LeftHand).HandItemData());
}

// An item that is already here keeps its object, or goes on waiting for it, so repeated events
// load nothing twice. SetData has to stand between the other two calls: ClearSlot would wipe the
// data, and create_item remembers it to recognise the arrival.
void Appearance::update_slot(HumanSlotType type, const std::shared_ptr<ItemData>& item) {
    HumanSlot& holder = slot(type);
    if (item && holder.Data() == item) return;
    holder.ClearSlot();
    if (!item) return;
    holder.SetData(item);
    create_item(holder, "Appearance::add_to_slot_async", [this, type](SceneObject& object) {
        slot(type).SetItem(object, items_layer);
        if (type == HumanSlotType::Back) place_on_back(object);
    });
}

// Items of an unknown kind, or of one without settings, stay as SetItem has hung them.
void Appearance::place_on_back(SceneObject& object) const {
    const auto item = slot(HumanSlotType::Back).HandItemData();
    if (!item || item->BackItemType() == BackItemType::Unknown) return;
    const BackItemSettings* const settings =
        BackItemSettingsManager::GetBackItemSettings(item->BackItemType());
    if (!settings) return;
    object.SetLocalPose(settings->Position, engine::FromEuler(settings->Rotation));
    object.SetLocalScale(settings->Scale);
}

// First puts on all that the inventory wears and notes its types, then empties the holders of the
// types not noted. With only shoes and a shirt worn, for instance, two flags are set and all other
// holders are cleared.
void Appearance::update_clothes() {
    std::array<bool, static_cast<std::size_t>(ClothesSlotType::Undefined)> has_clothes{};
    for (std::int32_t i = 0; i < inventory->GetNumSlots(SlotType::Cloth); ++i) {
        const auto piece = std::dynamic_pointer_cast<ClothesData>(inventory->GetItem({SlotType::Cloth, i}));
        if (!piece) continue;
        const ClothesSlotType type = piece->ClothesInfo().ClothesType();
        // Rings and neck items aren't shown on the figure. Undefined has to be kept out in any
        // case: it is the size of has_clothes and would index past its end.
        if (type == ClothesSlotType::Ring || type == ClothesSlotType::Neck ||
            type == ClothesSlotType::Undefined)
            continue;
        has_clothes[static_cast<std::size_t>(type)] = true;
        if (piece->ClothesInfo().IsSkinned())
            dress_on(piece);
        else
            put_on_head(piece);
    }
    for (std::size_t type = 0; type < clothes.size(); ++type)
        if (!has_clothes[type]) clothes[type]->ClearSlot();
    // A hat may hang on the head bone without being in the clothes holders, so clearing those
    // isn't enough.
    if (!has_clothes[static_cast<std::size_t>(ClothesSlotType::Hat)]) slot(HumanSlotType::Head).ClearSlot();

    // Has to wait until the holders are up to date. It reads the data, so the trousers change even
    // before the boots are loaded. The cast is unchecked and relies on these holders getting
    // nothing but items with a DressItemInfo.
    const auto& shoes = cloth(ClothesSlotType::Shoes).Data();
    const bool high_boots =
        shoes && static_cast<const DressItemInfo&>(shoes->Info()).BootsType() == BootsType::High;
    cloth(ClothesSlotType::Pants).SetHighBootsDressed(high_boots, bone_combiner);
    update_body_parts();
}

// A skinned hat is worn among the clothes, so one that hangs on the head bone has to make way for
// it.
void Appearance::dress_on(const std::shared_ptr<ClothesData>& piece) {
    const ClothesSlotType type = piece->ClothesInfo().ClothesType();
    if (type == ClothesSlotType::Hat) slot(HumanSlotType::Head).ClearSlot();
    DressedCloth& holder = cloth(type);
    if (holder.Data() == piece) return;
    holder.ClearSlot();
    holder.SetData(piece);
    create_item(holder, "Appearance::dress_on_async",
                [this, type](SceneObject& object) { put_on_body(type, object); });
}

// Such a piece can consist of two objects: its own on the head bone, and an additional one that
// bends with the body. Both slots hold the same data, but each waits for its own object. Without
// an additional prefab the body's holder is cleared, which also removes a skinned piece worn
// before.
void Appearance::put_on_head(const std::shared_ptr<ClothesData>& piece) {
    const ClothesSlotType type = piece->ClothesInfo().ClothesType();
    update_slot(HumanSlotType::Head, piece);
    DressedCloth& holder = cloth(type);
    const std::string& additional = piece->ClothesInfo().AdditionalPrefab();
    if (additional.empty()) return holder.ClearSlot();
    if (holder.Data() == piece) return;
    holder.ClearSlot();
    holder.SetData(piece);
    create_additional(holder, additional, [this, type](SceneObject& object) { put_on_body(type, object); });
}

// The root may have vanished during loading; the object then goes straight back. Body parts are
// worked out again because a piece hides nothing until its object is here.
void Appearance::put_on_body(ClothesSlotType type, SceneObject& object) {
    if (!root_bone) return AssetsManager::Release(object);
    cloth(type).SetObject(object, *root_bone, bone_combiner, items_layer);
    update_body_parts();
}

// Counted anew from all clothes each time: if two pieces hide the same part and one is taken off,
// the part stays hidden because of the other.
void Appearance::update_body_parts() {
    std::array<bool, static_cast<std::size_t>(BodyPartType::Count)> hidden{};
    for (const auto& holder : clothes)
        for (const BodyPartType part : holder->HideBodyParts()) hidden[static_cast<std::size_t>(part)] = true;
    for (std::size_t type = 0; type < hidden.size(); ++type)
        if (body_parts[type]) body_parts[type]->Object().SetActive(!hidden[type]);
}

void Appearance::create_item(ClothSlot& holder, std::string_view asker, PutOn put_on) {
    const auto arrival = on_arrival(
        holder, std::string(asker) + ": can't create game object from " + holder.Data()->Info().Address(),
        std::move(put_on));
    // Pooled ones arrive at once, inside the inventory's event: one bad piece must not keep the others off.
    try {
        // The arrival wants a scene object, so a missing item is passed on as null and treated
        // there as a failure.
        ItemInfo::CreateItemObjectAsync(holder.Data(), [arrival](LoadResult result, Item* item) {
            arrival(result, item ? &item->Object() : nullptr);
        });
    } catch (const AssetLoadException& error) {
        // The holder keeps its data without an object, so later events for the same item don't try
        // again. Only what is thrown before the request returns ends up here; a later arrival
        // throws into whoever calls it.
        GameLog::Error(error.what());
    }
}

void Appearance::create_additional(ClothSlot& holder, const std::string& key, PutOn put_on) {
    const auto arrival = on_arrival(
        holder, "Appearance::create_additional: can't create game object from " + key, std::move(put_on));
    try {
        AssetsManager::InstantiateAsync(key, arrival);
    } catch (const AssetLoadException& error) {
        GameLog::Error(error.what());
    }
}

// Remembers the item as it is at the request. If A is swapped for B while A loads, A arrives,
// finds B in the holder and is released. If A was requested twice, the second object finds the
// place taken and is released too. `self` has to be tested first, since the holder belongs to the
// Appearance and must not be touched once that is gone.
OnAsyncInstantiate Appearance::on_arrival(ClothSlot& holder, std::string failure, PutOn put_on) {
    return [self = Ref<Appearance>(this), &holder, item = holder.Data(), failure = std::move(failure),
            put_on = std::move(put_on)](LoadResult, SceneObject* object) {
        if (!object) throw AssetLoadException(failure);
        if (self && holder.IsWaitingFor(item))
            put_on(*object);
        else
            AssetsManager::Release(*object);
    };
}
