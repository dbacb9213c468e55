/*
 * Holds one weight for each effect type, which is 1 until Load finds an EffectPowerCoeff element
 * for it. Load overwrites just the types it meets, so weights from an earlier Load stay unless
 * Init or Reset ran in between. Both Load and GetCoeff find the slot through place().
 */
#include "rules/balance/effects_power_coeffs_manager.h"

#include <array>
#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "rules/balance/game_variables.h"

namespace EffectsPowerCoeffsManager {
namespace {

using Coeffs = std::array<float, GameVariables::ScriptValues::EditorEffectTypeCount>;

constexpr Coeffs all_equal() {
    Coeffs coeffs;
    coeffs.fill(1);
    return coeffs;
}

Coeffs coeffs = all_equal();  // of the types from 1 on
bool is_loaded = false;

/// Healing has a name of its own here, and the last parameter effect has none.
EffectType parse_effect(const std::string& name) {
    if (name == "AdditionalHealEffect") return EffectType::AdditionalHealing;
    const auto type = engine::ParseEnum<EffectType>(name).value_or(EffectType::Unknown);
    // The enum's own word for healing is refused, so the document has a single spelling for it.
    if (type == EffectType::Unknown || type == EffectType::AdditionalHealing ||
        type > EffectType::AdditionalExp)
        throw AssetLoadException("EffectsPowerCoeffsManager:Load: unknown effect type " + name);
    return type;
}

std::size_t place(EffectType type) {
    // Type 1 has slot 0. A type of value 0 wraps to a huge index, which GetCoeff's bounds test
    // answers with 1.
    return static_cast<std::size_t>(type) - 1;
}

}  // namespace

void Reset() {
    // Init leaves the loaded mark alone, so it is cleared separately.
    Init();
    is_loaded = false;
}

void Init() {
    coeffs = all_equal();
}

void Load(const XmlNode& root) {
    is_loaded = true;
    for (const XmlNode& child : root.children) {
        if (child.name != "EffectPowerCoeff") continue;
        const EffectType type = parse_effect(XmlExtensions::GetAttributeString(child, "effect"));
        coeffs[place(type)] = XmlExtensions::GetAttributeFloat(child, "coeff", 1);
    }
}

bool IsLoaded() {
    return is_loaded;
}

float GetCoeff(EffectType type) {
    return place(type) < coeffs.size() ? coeffs[place(type)] : 1;
}

}  // namespace EffectsPowerCoeffsManager
