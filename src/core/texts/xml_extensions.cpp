#include "core/texts/xml_extensions.h"

#include <algorithm>
#include <optional>

#include "core/math/utils_math.h"
#include "core/texts/number_forms.h"
#include "engine/base/xml_audit.h"

namespace XmlExtensions {
namespace {

template <class T>
T parsed_or(const XmlNode& element, const std::string& text, const T& fallback) {
    const std::optional<T> value = NumberForms::Parse<T>(text);
    if (!value) engine::XmlAudit::NoteUnreadable(element, text);
    return value.value_or(fallback);
}

template <class T>
T attribute_or(const XmlNode& element, std::string_view name, const T& fallback) {
    const std::string* text = element.Attribute(name);
    return text ? parsed_or(element, *text, fallback) : fallback;
}

template <class T>
T inside_or(const XmlNode& element, const T& fallback) {
    return parsed_or(element, element.InnerText(), fallback);
}

}  // namespace

std::string GetAttributeString(const XmlNode& element, std::string_view name, std::string_view fallback) {
    const std::string* text = element.Attribute(name);
    return text ? *text : std::string(fallback);
}

std::int32_t GetAttributeInt(const XmlNode& element, std::string_view name, std::int32_t fallback) {
    return attribute_or(element, name, fallback);
}
std::uint64_t GetAttributeUlong(const XmlNode& element, std::string_view name, std::uint64_t fallback) {
    return attribute_or(element, name, fallback);
}
std::uint16_t GetAttributeUShort(const XmlNode& element, std::string_view name, std::uint16_t fallback) {
    return attribute_or(element, name, fallback);
}
std::int16_t GetAttributeShort(const XmlNode& element, std::string_view name, std::int16_t fallback) {
    return attribute_or(element, name, fallback);
}
std::uint8_t GetAttributeByte(const XmlNode& element, std::string_view name, std::uint8_t fallback) {
    return attribute_or(element, name, fallback);
}
std::int8_t GetAttributeSByte(const XmlNode& element, std::string_view name, std::int8_t fallback) {
    return attribute_or(element, name, fallback);
}
float GetAttributeFloat(const XmlNode& element, std::string_view name, float fallback) {
    return attribute_or(element, name, fallback);
}
bool GetAttributeBool(const XmlNode& element, std::string_view name, bool fallback) {
    return attribute_or(element, name, fallback);
}
RangeFloat GetAttributeRangeFloat(const XmlNode& element, std::string_view name, const RangeFloat& fallback) {
    return attribute_or(element, name, fallback);
}
RangeInt GetAttributeRangeInt(const XmlNode& element, std::string_view name, const RangeInt& fallback) {
    return attribute_or(element, name, fallback);
}
RangeUlong GetAttributeRangeUlong(const XmlNode& element, std::string_view name, const RangeUlong& fallback) {
    return attribute_or(element, name, fallback);
}
Vec3 GetAttributeVector3(const XmlNode& element, std::string_view name, Vec3 fallback) {
    const std::string* text = element.Attribute(name);
    return text ? UtilsMath::ParseVector3(*text, fallback) : fallback;
}
Vec2Int GetAttributeVector2Int(const XmlNode& element, std::string_view name, Vec2Int fallback) {
    const std::string* text = element.Attribute(name);
    return text ? UtilsMath::ParseVector2Int(*text, fallback) : fallback;
}

std::string GetValueString(const XmlNode& element) {
    return element.InnerText();
}
std::int32_t GetValueInt(const XmlNode& element, std::int32_t fallback) {
    return inside_or(element, fallback);
}
std::uint64_t GetValueUlong(const XmlNode& element, std::uint64_t fallback) {
    return inside_or(element, fallback);
}
std::uint16_t GetValueUShort(const XmlNode& element, std::uint16_t fallback) {
    return inside_or(element, fallback);
}
std::int16_t GetValueShort(const XmlNode& element, std::int16_t fallback) {
    return inside_or(element, fallback);
}
float GetValueFloat(const XmlNode& element, float fallback) {
    return inside_or(element, fallback);
}
double GetValueDouble(const XmlNode& element, double fallback) {
    return inside_or(element, fallback);
}
bool GetValueBool(const XmlNode& element, bool fallback) {
    return inside_or(element, fallback);
}
RangeFloat GetValueRangeFloat(const XmlNode& element, const RangeFloat& fallback) {
    return inside_or(element, fallback);
}
RangeInt GetValueRangeInt(const XmlNode& element, const RangeInt& fallback) {
    return inside_or(element, fallback);
}
RangeUlong GetValueRangeUlong(const XmlNode& element, const RangeUlong& fallback) {
    return inside_or(element, fallback);
}
Vec2 GetValueVector2(const XmlNode& element, Vec2 fallback) {
    return UtilsMath::ParseVector2(element.InnerText(), fallback);
}
Vec2Int GetValueVector2Int(const XmlNode& element, Vec2Int fallback) {
    return UtilsMath::ParseVector2Int(element.InnerText(), fallback);
}
Vec3 GetValueVector3(const XmlNode& element, Vec3 fallback) {
    return UtilsMath::ParseVector3(element.InnerText(), fallback);
}
Quat GetValueQuaternion(const XmlNode& element, Quat fallback) {
    return UtilsMath::ParseQuaternion(element.InnerText(), fallback);
}
Color GetValueColor(const XmlNode& element, Color fallback) {
    return UtilsMath::ParseColor(element.InnerText(), fallback);
}

const XmlNode* Find(const XmlNode& element, std::string_view name, bool recursive) {
    if (element.name == name) return &element;
    if (!recursive) return element.Child(name);
    for (const auto& child : element.children)
        if (const XmlNode* found = Find(child, name)) return found;
    return nullptr;
}

void AppendAttribute(XmlNode& element, std::string_view name, std::string_view value) {
    engine::XmlAttribute added{std::string(name), std::string(value)};  // they may come from this element
    std::erase_if(element.attributes, [&](const auto& attribute) { return attribute.name == added.name; });
    element.attributes.push_back(std::move(added));
}

void SetAttributeVector3(XmlNode& element, std::string_view name, Vec3 value) {
    using NumberForms::FloatText;
    AppendAttribute(element, name, FloatText(value.x) + ' ' + FloatText(value.y) + ' ' + FloatText(value.z));
}

XmlNode* AppendChild(XmlNode& element, std::string_view name) {
    if (!element.IsElement()) return nullptr;
    XmlNode& child = element.children.emplace_back();
    child.name = name;
    return &child;
}

}  // namespace XmlExtensions
