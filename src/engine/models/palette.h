#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/assets/assets.h"
#include "engine/base/math.h"

namespace engine {

class TextElement;

/// The few colours that the whole game is painted with, by name, so that everything belongs together.
class Palette {
public:
    static constexpr std::string_view kAddress = "Materials/Palette";

    /// `<Palette><Color name="oak" value="#8a6440"/>...`; throws XmlError.
    explicit Palette(const XmlNode& root);

    /// A name of this palette, or a colour in numbers.
    std::optional<Color> Find(std::string_view text) const;
    /// The colour that an element names; throws XmlError when there is none of this name.
    Color Read(TextElement& element, std::string_view attribute, Color otherwise) const;

private:
    std::map<std::string, Color, std::less<>> colors;
};

template <>
struct AssetKind<Palette> {
    static constexpr std::string_view kExtensions[] = {".xml"};
    static std::shared_ptr<Palette> Read(const AssetFile& file);
};

}  // namespace engine
