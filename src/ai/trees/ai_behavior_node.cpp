#include "ai/trees/ai_behavior_node.h"

#include <algorithm>

#include "ai/trees/ai_behavior_tree.h"
#include "core/files/game_log.h"
#include "core/texts/number_forms.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"

namespace {

using namespace XmlExtensions;

bool is_parameter(std::string_view text, std::string_view& name) {
    constexpr std::string_view kMark = "#p:";
    if (text.size() <= kMark.size() || !text.starts_with(kMark)) return false;
    name = NumberForms::Trim(text.substr(kMark.size()));
    return true;
}

}  // namespace

AIBehaviorStatus AIBehaviorNode::Update() {
    if (!is_started) {
        OnStart();
        is_started = true;
    }
    const AIBehaviorStatus status = OnUpdate();
    if (status != Running) OnStop();
    return status;
}

AIBehaviorNode::NodePtr AIBehaviorNode::load_node(const XmlNode& element) const {
    return tree->LoadNode(element);
}

AIBehaviorNode::NodePtr AIBehaviorNode::load_wrapped_node(const XmlNode& wrapper) const {
    const auto first = std::ranges::find_if(wrapper.children, &XmlNode::IsElement);
    if (first == wrapper.children.end() || first->name != "Node") return nullptr;
    return load_node(*first);
}

template <class T>
bool AIBehaviorNode::read_parameter(const XmlNode& element, std::string_view name, std::string_view reader,
                                    T& value) const {
    const std::string text = GetAttributeString(element, name);
    std::string_view parameter_name;
    if (!is_parameter(text, parameter_name)) return false;
    const BehaviorParameter* parameter = tree->GetParameter(parameter_name);
    if (!parameter) return true;
    if (const T* held = parameter->Value<T>())
        value = *held;
    else
        GameLog::Error("AIBehaviorNode::" + std::string(reader) + ": wrong parameter type: " +
                       std::string(engine::EnumText(parameter->Type())) + ", " + parameter->Name());
    return true;
}

bool AIBehaviorNode::parseParameterBool(const XmlNode& element, std::string_view name, bool value) const {
    return read_parameter(element, name, __func__, value) ? value : GetAttributeBool(element, name, value);
}

std::int32_t AIBehaviorNode::parseParameterInt(const XmlNode& element, std::string_view name,
                                               std::int32_t value) const {
    return read_parameter(element, name, __func__, value) ? value : GetAttributeInt(element, name, value);
}

RangeInt AIBehaviorNode::parseParameterRangeInt(const XmlNode& element, std::string_view name,
                                                RangeInt value) const {
    return read_parameter(element, name, __func__, value) ? value
                                                          : GetAttributeRangeInt(element, name, value);
}

float AIBehaviorNode::parseParameterFloat(const XmlNode& element, std::string_view name, float value) const {
    return read_parameter(element, name, __func__, value) ? value : GetAttributeFloat(element, name, value);
}

RangeFloat AIBehaviorNode::parseParameterRangeFloat(const XmlNode& element, std::string_view name,
                                                    RangeFloat value) const {
    return read_parameter(element, name, __func__, value) ? value
                                                          : GetAttributeRangeFloat(element, name, value);
}

Vec3 AIBehaviorNode::parseParameterVector3(const XmlNode& element, std::string_view name, Vec3 value) const {
    return read_parameter(element, name, __func__, value) ? value : GetAttributeVector3(element, name, value);
}

std::string AIBehaviorNode::parseParameterString(const XmlNode& element, std::string_view name,
                                                 std::string value) const {
    return read_parameter(element, name, __func__, value) ? value : GetAttributeString(element, name, value);
}

MovementMode AIBehaviorNode::parseParameterMovementMode(const XmlNode& element, std::string_view name,
                                                        MovementMode value) const {
    const std::string text = GetAttributeString(element, name);
    if (text.empty() || read_parameter(element, name, __func__, value)) return value;
    const MovementMode mode = BehaviorParameter::GetMovementMode(text);
    if (mode != MovementMode::Unknown) return mode;
    GameLog::Error("AIBehaviorNode::parseParameterMovementMode: unknown mode: " + text);
    return value;
}
