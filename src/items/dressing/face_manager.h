#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/engine_types.h"

enum class HumanFaceElementType : std::int32_t {
    Hair,
    HairHat,  // what a hat leaves of it
    HairStubble,
    Beard,
    BeardStubble,
    Mustache,
    Count,
    Unknown,
};

struct FaceElement {
    HumanFaceElementType ElementType = HumanFaceElementType::Unknown;
    std::string Material;

    void Load(const XmlNode& element);
};

struct HumanFace {
    std::uint16_t Id = 0;
    std::string SkinMaterial;
    std::vector<FaceElement> FaceElements;

    void Load(const XmlNode& element);
};

/// The faces that humans can have.
namespace FaceManager {

void Reset();
/// Throws an AssetLoadException.
void Load(const XmlNode& root);

/// Null when there is none of this id, which is logged.
const HumanFace* GetFace(std::uint16_t id);

/// `Unknown` for any other text.
HumanFaceElementType GetHumanFaceElementType(std::string_view text);

}  // namespace FaceManager
