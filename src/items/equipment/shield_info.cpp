#include "items/equipment/shield_info.h"

#include "core/texts/xml_extensions.h"
#include "items/back_item_settings.h"
#include "items/equipment/clothes_info.h"

void ShieldInfo::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    HandItemInfo::Load(element);
    if (const XmlNode* const node = Find(element, "ArmorType"))
        armor_type = ClothesInfo::GetArmorType(GetValueString(*node));
    if (const XmlNode* const node = Find(element, "BackItemType"))
        back_item_type = BackItemSettingsManager::GetBackItemType(GetValueString(*node));
}

std::shared_ptr<ItemData> ShieldInfo::new_data() const {
    return std::make_shared<ShieldData>(*this);
}
