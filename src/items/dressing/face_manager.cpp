/*
 * Reads human faces from XML into a table by id, from which GetFace serves them. Load adds to what
 * is there, so Reset has to come first when the same ids are read again. Errors in the data are
 * thrown, and each level adds its own message on the way up, while an unknown id in GetFace is
 * merely logged.
 */
#include "items/dressing/face_manager.h"

#include <map>
#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"

using XmlExtensions::GetAttributeString;

void FaceElement::Load(const XmlNode& element) {
    const std::string type = GetAttributeString(element, "type");
    ElementType = FaceManager::GetHumanFaceElementType(type);
    if (ElementType == HumanFaceElementType::Unknown)
        throw AssetLoadException("FaceElement::Load: unknown face element type: " + type);
    if (GetAttributeString(element, "path").empty())
        throw AssetLoadException("FaceElement::Load: prefab path shouldn't be null");
    Material = GetAttributeString(element, "material");
}

void HumanFace::Load(const XmlNode& element) {
    Id = XmlExtensions::GetAttributeUShort(element, "id");
    if (Id == 0) throw AssetLoadException("HumanFace::Load: wrong face id: 0");
    SkinMaterial = GetAttributeString(element, "skin");
    for (const XmlNode& child : element.children) {
        if (!child.IsElement()) continue;
        try {
            // The element is added before it is filled. If that fails, the incomplete one does no
            // harm, as the exception makes FaceManager::Load drop the whole face.
            FaceElements.emplace_back().Load(child);
        } catch (AssetLoadException& error) {
            error.AddMessage("HumanFace::Load: can't load face element");
            throw;
        }
    }
}

namespace FaceManager {
namespace {

std::map<std::uint16_t, HumanFace> faces;

}  // namespace

void Reset() {
    faces.clear();
}

// Children with other names are passed over. A face enters the table only when it is complete, but
// those read before a failure stay in it.
void Load(const XmlNode& root) {
    if (root.name != "Faces") throw AssetLoadException("FaceManager::Load: wrong xml tag: " + root.name);
    for (const XmlNode& child : root.children) {
        if (child.name != "Face") continue;
        HumanFace face;
        try {
            face.Load(child);
        } catch (AssetLoadException& error) {
            error.AddMessage("FaceManager::Load: can't load face");
            throw;
        }
        // Copied because the face is moved from in the next step, while the message still needs
        // the id.
        const std::uint16_t id = face.Id;
        if (!faces.try_emplace(id, std::move(face)).second)
            throw AssetLoadException("FaceManager::Load: dublicate face id = " + std::to_string(id));
    }
}

// The pointer leads into the table: it stays valid when more faces are loaded, but not after
// Reset.
const HumanFace* GetFace(std::uint16_t id) {
    const auto found = faces.find(id);
    if (found != faces.end()) return &found->second;
    GameLog::Error("FaceManager::GetFace Can't find face with id = " + std::to_string(id));
    return nullptr;
}

HumanFaceElementType GetHumanFaceElementType(std::string_view text) {
    const auto type = engine::ParseEnum<HumanFaceElementType>(text);
    // Count merely ends the list, so a value from there on is treated like text that can't be
    // read.
    return type && *type < HumanFaceElementType::Count ? *type : HumanFaceElementType::Unknown;
}

}  // namespace FaceManager
