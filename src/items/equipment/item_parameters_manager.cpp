#include "items/equipment/item_parameters_manager.h"

#include <map>
#include <span>
#include <string>
#include <vector>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"

namespace ItemParametersManager {
namespace {

using Row = std::map<std::string, float, std::less<>>;

struct State {
    std::map<ItemParameterType, std::vector<Row>> float_parameters;
    bool is_loaded = false;
    float max_base_speed = 1, max_tired_speed = 1, max_power_base_speed = 1, max_power_tired_speed = 1;
    float min_stamina_waste_first = 1, min_stamina_waste_power = 1;
};
State state;

constexpr std::int32_t kFastest = 5;
constexpr std::int32_t kLeastTiring = 0;

std::vector<std::string_view> keys_of(ItemParameterType type) {
    switch (type) {
        case ItemParameterType::WeaponSpeed:
            return {"base", "tired", "power_base", "power_tired"};
        case ItemParameterType::StaminaWaste:
            return {"first", "power"};
        case ItemParameterType::WeaponRange:
            return {"range"};
    }
    return {};
}

std::vector<Row> load_table(const XmlNode& table, ItemParameterType type) {
    std::vector<Row> rows;
    for (const XmlNode& element : table.children) {
        if (!element.IsElement()) continue;
        Row& row = rows.emplace_back();
        for (const std::string_view key : keys_of(type))
            row.emplace(key, XmlExtensions::GetAttributeFloat(element, key));
    }
    return rows;
}

void report_missing_table(std::string_view operation, ItemParameterType type) {
    GameLog::Error("ItemParametersManager::" + std::string(operation) + " Can't find parameter type " +
                   std::string(engine::EnumText(type)));
}

}  // namespace

void Reset() {
    state = {};
}

void Load(const XmlNode& root) {
    state.is_loaded = true;
    for (const XmlNode& table : root.children) {
        const std::string name = XmlExtensions::GetAttributeString(table, "name");
        const auto type = engine::ParseEnum<ItemParameterType>(name);
        if (type && !state.float_parameters.emplace(*type, load_table(table, *type)).second)
            throw AssetLoadException("ItemParametersManager::Load: dublicate table " + name);
    }

    using enum ItemParameterType;
    state.max_base_speed = GetFloatValue(WeaponSpeed, kFastest, "base");
    state.max_tired_speed = GetFloatValue(WeaponSpeed, kFastest, "tired");
    state.max_power_base_speed = GetFloatValue(WeaponSpeed, kFastest, "power_base");
    state.max_power_tired_speed = GetFloatValue(WeaponSpeed, kFastest, "power_tired");
    state.min_stamina_waste_first = GetFloatValue(StaminaWaste, kLeastTiring, "first");
    state.min_stamina_waste_power = GetFloatValue(StaminaWaste, kLeastTiring, "power");
}

bool IsLoaded() {
    return state.is_loaded;
}

float GetFloatValue(ItemParameterType type, std::int32_t row, std::string_view key) {
    const auto table = state.float_parameters.find(type);
    if (table == state.float_parameters.end()) {
        report_missing_table("GetFloatValue", type);
        return 0;
    }
    const std::vector<Row>& rows = table->second;
    if (row >= 0 && static_cast<std::size_t>(row) < rows.size()) {
        const Row& values = rows[static_cast<std::size_t>(row)];
        if (const auto value = values.find(key); value != values.end()) return value->second;
    }
    throw AssetLoadException("ItemParametersManager::GetFloatValue: no " + std::string(key) + " in row " +
                             std::to_string(row) + " of " + std::string(engine::EnumText(type)));
}

std::int32_t GetIntValue(ItemParameterType type, std::int32_t, std::string_view) {
    report_missing_table("GetIntValue", type);
    return 0;
}

float MaxBaseSpeed() {
    return state.max_base_speed;
}
float MaxTiredSpeed() {
    return state.max_tired_speed;
}
float MaxPowerBaseSpeed() {
    return state.max_power_base_speed;
}
float MaxPowerTiredSpeed() {
    return state.max_power_tired_speed;
}
float MinStaminaWasteFirst() {
    return state.min_stamina_waste_first;
}
float MinStaminaWastePower() {
    return state.min_stamina_waste_power;
}

}  // namespace ItemParametersManager
