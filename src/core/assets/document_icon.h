#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "engine/drawing/sprite.h"

/// The picture that an element `<Icon atlas="UI/Map" icon="cave"/>` names. It arrives some frames later.
class DocumentIcon {
public:
    /// The log names the owner and the address of one that can't be loaded.
    void Load(const XmlNode& element, std::string_view owner);

    const std::string& Address() const { return address; }
    /// Null until it is loaded.
    const engine::Asset<engine::Sprite>& Sprite() const { return *sprite; }

private:
    std::string address;
    // Shared with the request, which may outlive the owner.
    std::shared_ptr<engine::Asset<engine::Sprite>> sprite = std::make_shared<engine::Asset<engine::Sprite>>();
};
