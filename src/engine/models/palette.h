#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/math.h"
#include "engine/base/xml.h"

namespace engine {

/// The few colours that the whole game is painted with, by name, so that everything belongs together.
class Palette {
public:
    Palette() = default;
    /// `<Palette><Color name="oak" value="#8a6440"/>...`; throws XmlError.
    explicit Palette(const XmlNode& root);

    /// A name of this palette, or "#rrggbb" or "#rrggbbaa".
    std::optional<Color> Find(std::string_view text) const;

private:
    std::map<std::string, Color, std::less<>> colors;
};

}  // namespace engine
