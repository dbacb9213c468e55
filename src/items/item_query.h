#pragma once

#include "core/engine_types.h"

/// Selects items by what the data say of them.
/// Placeholder: it reads nothing, so it is never valid.
struct ItemQuery {
    void Load(const XmlNode&) {}
    bool IsValid() const { return false; }
};
