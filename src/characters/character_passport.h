#pragma once

#include <cstdint>
#include <string>

#include "core/engine_types.h"
#include "engine/assets/assets.h"
#include "engine/drawing/sprite.h"

/// Who somebody is to the player: a name, a portrait and a face.
class CharacterPassport {
public:
    /// What the element leaves out stays as it is.
    void Load(const XmlNode& element);

    /// In the player's language.
    std::string Name() const;
    /// Null when there is none.
    const engine::Asset<engine::Sprite>& Portrait() const;
    std::uint16_t FaceId() const { return face_id; }

private:
    std::string name;
    std::string portrait_path, portrait_name;
    std::uint16_t face_id = 0;
    mutable engine::Asset<engine::Sprite> portrait;  // from the first request on
};
