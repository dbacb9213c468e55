#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "core/texts/ranges.h"

/// How every loader reads the values of its document. Nothing here fails: what is missing or does not parse
/// gives the caller's default.
namespace XmlExtensions {

std::string GetAttributeString(const XmlNode& element, std::string_view name, std::string_view fallback = "");
std::int32_t GetAttributeInt(const XmlNode& element, std::string_view name, std::int32_t fallback = 0);
std::uint64_t GetAttributeUlong(const XmlNode& element, std::string_view name, std::uint64_t fallback = 0);
std::uint16_t GetAttributeUShort(const XmlNode& element, std::string_view name, std::uint16_t fallback = 0);
std::int16_t GetAttributeShort(const XmlNode& element, std::string_view name, std::int16_t fallback = 0);
std::uint8_t GetAttributeByte(const XmlNode& element, std::string_view name, std::uint8_t fallback = 0);
std::int8_t GetAttributeSByte(const XmlNode& element, std::string_view name, std::int8_t fallback = 0);
float GetAttributeFloat(const XmlNode& element, std::string_view name, float fallback = 0);
bool GetAttributeBool(const XmlNode& element, std::string_view name, bool fallback = false);
RangeFloat GetAttributeRangeFloat(const XmlNode& element, std::string_view name, const RangeFloat& fallback);
RangeInt GetAttributeRangeInt(const XmlNode& element, std::string_view name, const RangeInt& fallback);
RangeUlong GetAttributeRangeUlong(const XmlNode& element, std::string_view name, const RangeUlong& fallback);
Vec3 GetAttributeVector3(const XmlNode& element, std::string_view name, Vec3 fallback);
Vec2Int GetAttributeVector2Int(const XmlNode& element, std::string_view name, Vec2Int fallback);

/// The text inside the element.
std::string GetValueString(const XmlNode& element);
std::int32_t GetValueInt(const XmlNode& element, std::int32_t fallback = 0);
std::uint64_t GetValueUlong(const XmlNode& element, std::uint64_t fallback = 0);
std::uint16_t GetValueUShort(const XmlNode& element, std::uint16_t fallback = 0);
std::int16_t GetValueShort(const XmlNode& element, std::int16_t fallback = 0);
float GetValueFloat(const XmlNode& element, float fallback = 0);
double GetValueDouble(const XmlNode& element, double fallback = 0);
bool GetValueBool(const XmlNode& element, bool fallback = false);
RangeFloat GetValueRangeFloat(const XmlNode& element, const RangeFloat& fallback);
RangeInt GetValueRangeInt(const XmlNode& element, const RangeInt& fallback);
RangeUlong GetValueRangeUlong(const XmlNode& element, const RangeUlong& fallback);
Vec2 GetValueVector2(const XmlNode& element, Vec2 fallback);
Vec2Int GetValueVector2Int(const XmlNode& element, Vec2Int fallback);
Vec3 GetValueVector3(const XmlNode& element, Vec3 fallback);
Quat GetValueQuaternion(const XmlNode& element, Quat fallback);
Color GetValueColor(const XmlNode& element, Color fallback);

/// The first element of this name in the order of the text, beginning with `element` itself; null when there
/// is none. It looks at any depth unless `recursive` is false.
const XmlNode* Find(const XmlNode& element, std::string_view name, bool recursive = true);

/// Replaces an attribute of the same name; the new one stands last.
void AppendAttribute(XmlNode& element, std::string_view name, std::string_view value);
void SetAttributeVector3(XmlNode& element, std::string_view name, Vec3 value);
/// Good until the next child is appended. Null when `element` is a text or a comment.
XmlNode* AppendChild(XmlNode& element, std::string_view name);

}  // namespace XmlExtensions
