#include "items/item_info.h"

#include <algorithm>
#include <limits>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/texts/localization.h"
#include "core/texts/number_forms.h"
#include "core/texts/unicode.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "engine/base/values.h"
#include "items/dressing/appearance.h"
#include "items/item_data.h"
#include "items/objects/pants.h"
#include "rules/balance/game_variables.h"
#include "rules/game_layer.h"

using XmlExtensions::Find;

namespace {

bool needs_model(ItemType type, ItemSubType subtype) {
    if (type == ItemType::Clothes) return subtype != ItemSubType::Ring && subtype != ItemSubType::Neck;
    return type == ItemType::Weapon || type == ItemType::Shield;
}

bool has_tags(std::int32_t tags, std::int32_t wanted, ItemQuery::TagsCheckMode mode) {
    switch (mode) {
        case ItemQuery::TagsCheckMode::All:
            return (tags & wanted) == wanted;
        case ItemQuery::TagsCheckMode::Any:
            return (tags & wanted) != 0;
        case ItemQuery::TagsCheckMode::StrickCompare:
            return tags == wanted;
    }
    return false;
}

}  // namespace

void ItemInfo::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    if (element.name != "Info") throw AssetLoadException("ItemInfo::Load: wrong xml tag: " + element.name);
    id = GetAttributeUShort(element, "id");
    if (id == 0) throw AssetLoadException("ItemInfo::Load: wrong info id: 0");

    item_type = GetItemType(GetAttributeString(element, "type"));
    subtype = GetItemSubType(GetAttributeString(element, "subType"));
    address = GetAttributeString(element, "address");
    if (address.empty() && needs_model(item_type, subtype))
        throw AssetLoadException("ItemInfo::Load: empty prefab path in info: " + std::to_string(id));

    if (const XmlNode* const node = Find(element, "Icon")) icon.Load(*node, "ItemInfo");
    if (const XmlNode* const node = Find(element, "GUIInfo")) {
        title = Unicode::ToLower(GetAttributeString(*node, "title"));
        gui_info = Unicode::ToLower(GetAttributeString(*node, "info"));
    }
    if (const XmlNode* const node = Find(element, "Weight")) weight = GetValueFloat(*node, weight);
    if (const XmlNode* const node = Find(element, "OneLevel")) one_level = GetValueBool(*node, one_level);
    if (const XmlNode* const node = Find(element, "Tags")) tags = GetTags(GetValueString(*node));
    if (const XmlNode* const node = Find(element, "ChestChance")) chest_chance = GetValueFloat(*node);
    if (const XmlNode* const node = Find(element, "Store")) {
        store_chance = GetAttributeFloat(*node, "chance", store_chance);
        store_count = GetAttributeUShort(*node, "count", store_count);
    }
    if (const XmlNode* const node = Find(element, "Quality")) {
        quality = GetItemQuality(GetValueString(*node));
        override_quality = true;
    }
    price.Load(element);
}

std::shared_ptr<ItemData> ItemInfo::new_data() const {
    return std::make_shared<ItemData>(*this);
}

std::shared_ptr<ItemData> ItemInfo::CreateData(std::uint64_t level, ::ItemQuality item_quality) const {
    auto data = new_data();
    data->Generate(level, item_quality);
    return data;
}

std::shared_ptr<ItemData> ItemInfo::CreateRandomData() const {
    const std::uint64_t level = Level().Rand();
    return CreateData(level, GetPossibleItemQuality().Rand());
}

std::shared_ptr<ItemData> ItemInfo::CreateData(BinaryUnit& unit) const {
    auto data = new_data();
    return data->Load(unit) ? data : nullptr;
}

void ItemInfo::CreateItemObjectAsync(const std::shared_ptr<ItemData>& data,
                                     std::function<void(LoadResult, Item*)> callback) {
    const auto tell = [callback = std::move(callback)](Item* item, const std::string& context) {
        try {
            if (callback) callback(item ? LoadResult::Ok : LoadResult::Fail, item);
        } catch (AssetLoadException& error) {
            error.AddMessage(context);
            throw;
        }
    };
    AssetsManager::InstantiateAsync(
        data->Info().Address(), data->Position(), [data, tell](LoadResult, engine::SceneObject* object) {
            const std::string& address = data->Info().Address();
            if (!object) {
                const std::string failure =
                    "ItemInfo::CreateItemAsync: can't create game object from " + address;
                tell(nullptr, failure);
                throw AssetLoadException(failure);
            }
            Item* const item = object->Find<Item>();
            if (!item) {
                AssetsManager::Release(*object);
                throw AssetLoadException(
                    "ItemInfo::CreateItemAsync: game object should have item component! Prefab: " + address);
            }
            // Somebody may have worn it before.
            for (auto* const bones : object->FindAllBelow<ClothesBonesHelperBase>(engine::Inactive::Included))
                bones->ResetBones();
            if (auto* const pants = dynamic_cast<Pants*>(item)) pants->SetBootsType(false);
            object->SetLocalScale(Vec3(1));
            item->SetData(data);
            Appearance::ChangeLayerAllChildren(*object, GameLayer::Item);
            tell(item, "ItemInfo::CreateItemAsync: ok callback exception");
        });
}

std::string ItemInfo::Title() const {
    return Localization::Translated(title);
}

std::string ItemInfo::GUIInfo() const {
    return Localization::Translated(gui_info);
}

ItemSoundMaterial ItemInfo::GetItemSoundMaterial() const {
    switch (item_type) {
        case ::ItemType::Weapon:
            return subtype == ItemSubType::Sword ? ItemSoundMaterial::Metal : ItemSoundMaterial::Wood;
        case ::ItemType::Shield:
            return ItemSoundMaterial::Wood;
        case ::ItemType::Gem:
            return ItemSoundMaterial::Gem;
        case ::ItemType::Gold:
            return ItemSoundMaterial::Gold;
        case ::ItemType::Diamond:
            return ItemSoundMaterial::Diamond;
        case ::ItemType::Key:
            return subtype == ItemSubType::Magic ? ItemSoundMaterial::MagicKey : ItemSoundMaterial::Clothes;
        case ::ItemType::Potion:
            return ItemSoundMaterial::Potion;
        default:
            return ItemSoundMaterial::Clothes;
    }
}

ItemQuality ItemInfo::GetRandomQuality(const ItemQualityRange& wanted) const {
    const ItemQualityRange possible = GetPossibleItemQuality();
    if (possible.Intersects(wanted)) return possible.RandIntersect(wanted);
    GameLog::Warning("ItemInfo::GetRandomQuality: item " + std::to_string(id) + " can't have a quality of " +
                     wanted.ToString() + ", only of " + possible.ToString());
    return wanted.MinQuality > possible.MaxQuality ? possible.MaxQuality : possible.MinQuality;
}

bool ItemInfo::IsMatch(const ItemQuery& query) const {
    if (query.Id != 0) return query.Id == id;
    if (query.HasTypes()) {
        if (!query.ContainsType(item_type)) return false;
        if (query.SubType != ItemSubType::None && query.SubType != subtype) return false;
    }
    if (query.Tags > 0 && !has_tags(tags, query.Tags, query.CheckMode)) return false;
    return GetPossibleItemQuality().Intersects(query.QualityRange);
}

ItemType ItemInfo::GetItemType(std::string_view text) {
    return Words::Parse<::ItemType>(text).value_or(::ItemType::Unknown);
}

ItemSubType ItemInfo::GetItemSubType(std::string_view text) {
    return Words::Parse<ItemSubType>(text).value_or(ItemSubType::None);
}

ItemQuality ItemInfo::GetItemQuality(std::string_view text) {
    return Words::ParseExact<::ItemQuality>(text).value_or(::ItemQuality::Common);
}

std::int32_t ItemInfo::GetTagValue(std::string_view text) {
    const auto tag = Words::Parse<ItemTag>(text);
    return tag ? TagBit(*tag) : 0;
}

std::int32_t ItemInfo::GetTags(std::string_view text) {
    std::int32_t tags = 0;
    for (const std::string_view tag : engine::SplitList(text)) tags |= GetTagValue(tag);
    return tags;
}

std::string ItemInfo::GetItemQualityString(::ItemQuality quality) {
    const std::string_view word = engine::EnumText(quality);
    if (word.empty()) return {};
    const std::string key = "quality_" + Unicode::ToLower(word);
    return Localization::Translated(key);
}

std::span<const SlotType> ItemInfo::GetSlotTypes(::ItemType type) {
    using enum SlotType;
    static constexpr SlotType equipment[] = {Weapons, Cloth, Inventory};
    static constexpr SlotType gems[] = {Gems, Inventory};
    static constexpr SlotType potions[] = {Potions, Inventory};
    static constexpr SlotType others[] = {Items, Inventory};
    switch (type) {
        case ::ItemType::Weapon:
        case ::ItemType::Clothes:
        case ::ItemType::Shield:
            return equipment;
        case ::ItemType::Gem:
            return gems;
        case ::ItemType::Potion:
            return potions;
        default:
            return others;
    }
}

std::int32_t ItemInfo::GetStarsCount(std::uint64_t level) {
    if (level < 2) return 0;
    const auto most = static_cast<std::uint64_t>(GameVariables::Item.GemStarsCount);
    if (most == 0) return static_cast<std::int32_t>(level - 1);
    return static_cast<std::int32_t>((level - 2) % most + 1);
}

void StackableItemInfo::Load(const XmlNode& element) {
    ItemInfo::Load(element);
    const XmlNode* const stack = Find(element, "Stack");
    if (!stack) return;
    const bool is_endless = NumberForms::Trim(XmlExtensions::GetValueString(*stack)) == "Inf";
    stack_size = is_endless ? std::numeric_limits<std::int32_t>::max() : XmlExtensions::GetValueInt(*stack);
}

void LevelItemInfo::Load(const XmlNode& element) {
    ItemInfo::Load(element);
    if (const XmlNode* const node = Find(element, "Level"))
        level = XmlExtensions::GetValueRangeUlong(*node, level);
}
