#include "items/equipment/clothes_info.h"

#include <ranges>

#include "core/assets/asset_load_exception.h"
#include "core/texts/localization.h"
#include "core/texts/unicode.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"

namespace {

ClothesSlotType get_clothes_type(std::string_view text) {
    using enum ClothesSlotType;
    const ClothesSlotType type = Words::ParseExact<ClothesSlotType>(text).value_or(Undefined);
    return type == Weapon || type == Shield ? Undefined : type;
}

}  // namespace

void ClothesInfo::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    DressItemInfo::Load(element);
    const std::string id_text = std::to_string(Id());
    const XmlNode* const clothes = Find(element, "ClothesInfo");
    if (!clothes)
        throw AssetLoadException("ClothesInfo::Load: can't find ClothesInfo tag in info: " + id_text);
    cloth_type = get_clothes_type(GetAttributeString(*clothes, "type"));
    is_skinned = GetAttributeBool(*clothes, "is_skinned", is_skinned);
    for (const XmlNode& child : clothes->children) {
        if (child.name == "AdditionalPrefab")
            additional_prefab = GetValueString(child);
        else if (child.name == "Boots")
            boots_type = Words::ParseExact<::BootsType>(GetAttributeString(child, "height"))
                             .value_or(::BootsType::Unknown);
        else if (child.name == "HideBodyParts")
            load_hidden_parts(GetAttributeString(child, "parts"));
        else if (child.name == "ArmorType")
            armor_type = GetArmorType(GetValueString(child));
        else if (child.name == "ClothesParameters")
            clothes_parameters_info.Load(
                child, "Clothes " + id_text + " has intersected clothes parameters ranges ");
    }
}

void ClothesInfo::load_hidden_parts(std::string_view parts) {
    for (const auto piece : std::views::split(parts, ',')) {
        const auto part = Words::ParseExact<BodyPartType>(std::string_view(piece.begin(), piece.end()));
        if (part && *part != BodyPartType::Count) hide_body_parts.push_back(*part);
    }
}

ArmorType ClothesInfo::GetArmorType(std::string_view text) {
    const auto type = Words::Parse<::ArmorType>(text);
    return type && *type != ::ArmorType::None ? *type : ::ArmorType::Unknown;
}

std::string ClothesInfo::GetArmorTypeString(::ArmorType type) {
    if (type > ::ArmorType::Heavy) return {};
    const std::string key = "armor_type_" + Unicode::ToLower(engine::EnumText(type));
    return Localization::Translated(key);
}

std::shared_ptr<ItemData> ClothesInfo::new_data() const {
    return std::make_shared<ClothesData>(*this);
}

bool ClothesData::LevelCanBeIncreased() const {
    return DressItemData::LevelCanBeIncreased() && DressInfo().ClothesType() != ClothesSlotType::Ring;
}
