#include "items/equipment/hand_item_info.h"

void HandItemInfo::Load(const XmlNode& element) {
    DressItemInfo::Load(element);
    const std::string warning =
        "HandItemInfo " + std::to_string(Id()) + " has intersected hand item parameters ranges ";
    for (const XmlNode& child : element.children)
        if (child.name == "HandItemParameters") hand_item_parameters_info.Load(child, warning);
}
