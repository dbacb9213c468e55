#include "ai/trees/behavior_parameter.h"

#include <algorithm>
#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/texts/xml_extensions.h"

namespace {

using namespace XmlExtensions;

void read(const XmlNode&, std::monostate&) {}
void read(const XmlNode& element, bool& value) {
    value = GetValueBool(element);
}
void read(const XmlNode& element, std::int32_t& value) {
    value = GetValueInt(element);
}
void read(const XmlNode& element, RangeInt& value) {
    value = GetValueRangeInt(element, {});
}
void read(const XmlNode& element, float& value) {
    value = GetValueFloat(element);
}
void read(const XmlNode& element, RangeFloat& value) {
    value = GetValueRangeFloat(element, {});
}
void read(const XmlNode& element, std::string& value) {
    value = GetValueString(element);
}
void read(const XmlNode& element, Vec3& value) {
    value = GetValueVector3(element, Vec3(0));
}
void read(const XmlNode& element, MovementMode& value) {
    const std::string text = GetValueString(element);
    value = BehaviorParameter::GetMovementMode(text);
    if (value == MovementMode::Unknown)
        throw AssetLoadException("BehaviorParameterMovementMode: unknown mode: " + text);
}

}  // namespace

std::optional<BehaviorParameter> BehaviorParameter::Create(std::string_view type_word) {
    static const std::pair<std::string_view, decltype(value)> kTypes[] = {
        {"bool", false},
        {"int", 0},
        {"range_int", RangeInt{}},
        {"float", 0.f},
        {"range_float", RangeFloat{}},
        {"string", std::string()},
        {"movement_mode", MovementMode::Walk},
        {"vec3", Vec3(0)},
    };
    for (const auto& [word, neutral] : kTypes) {
        if (word != type_word) continue;
        BehaviorParameter parameter;
        parameter.value = neutral;
        return parameter;
    }
    return {};
}

MovementMode BehaviorParameter::GetMovementMode(std::string_view text) {
    if (text == "Walk") return MovementMode::Walk;
    return text == "Run" ? MovementMode::Run : MovementMode::Unknown;
}

void BehaviorParameter::Load(const XmlNode& element) {
    name = GetAttributeString(element, "name");
    if (name.empty())
        throw AssetLoadException("BehaviorParameter::Load: can't load behavior parameter with empty name");
    std::visit([&element](auto& held) { read(element, held); }, value);
}

void BehaviorParameterContainer::Load(const XmlNode& element) {
    for (const XmlNode& child : element.children) {
        if (child.name != "Parameter") continue;
        const std::string type = GetAttributeString(child, "type");
        auto parameter = BehaviorParameter::Create(type);
        if (!parameter)
            throw AssetLoadException("BehaviorParameterContainer::Load: can't create parameter type: " +
                                     type);
        try {
            parameter->Load(child);
        } catch (AssetLoadException& error) {
            error.AddMessage("BehaviorParameterContainer::Load: can't load parameter type: " + type);
            throw;
        }
        if (HasParameter(parameter->Name()))
            throw AssetLoadException("BehaviorParameterContainer::Load: dublicate parameter name: " +
                                     parameter->Name());
        parameters.push_back(std::move(*parameter));
    }
}

const BehaviorParameter* BehaviorParameterContainer::GetParameter(std::string_view name) const {
    const auto found = std::ranges::find(parameters, name, &BehaviorParameter::Name);
    return found == parameters.end() ? nullptr : &*found;
}
