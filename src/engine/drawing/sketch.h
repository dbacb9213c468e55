#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/math.h"
#include "engine/base/xml.h"
#include "engine/drawing/texture.h"
#include "engine/models/palette.h"

/// Vector graphics: draws sprites from short texts. Each sprite has its own units, counted from its upper
/// left corner:
///
///     <Atlas scale="2">                                  <!-- pixels per unit -->
///       <Sprite name="coin" size="32 32">
///         <Group outline="ink" width="1.5">              <!-- a contour around all of it -->
///           <Circle at="16 16" radius="12" fill="gold brass"/>
///           <Path d="M10 10 Q16 6 22 10" stroke="white:0.5" width="2" inside="true"/>
///         </Group>
///       </Sprite>
///       <Sprite name="button" size="48 48" border="16"> ... </Sprite>   <!-- a nine-part frame -->
///     </Atlas>
///
/// Shapes are Box (at: its centre, size, round), Circle (at, radius: one or two numbers) and Path (d: the
/// letters M L H V C Q Z; small ones count from the last point). They share
/// - fill: colours of the palette from top to bottom; `angle` turns that way, and with `radial="true"` it
///   leads from the middle outwards. "gold:0.5" is half transparent;
/// - stroke and width; soft: blurs the shape; grain: how uneven the colour is; wobble: how unsteady the hand;
/// - inside: only where this group has something already; opacity;
/// - move, turn (degrees, clockwise) and scale, which Group and Use have too. `<Use sprite="coin"/>` draws
///   another sprite of the same text, or of an atlas named by `<Include atlas="UI/Items"/>`.
/// A line from a point to itself is a dot. `light` of a Group, about 0.5, rounds off all that is in it, as
/// lit from the upper left.
namespace engine {
namespace Sketch {
class Pen;
}

class Sketchbook : public std::enable_shared_from_this<Sketchbook> {
public:
    /// Throws XmlError when the text is no atlas.
    Sketchbook(XmlNode atlas, const Palette& colors);

    /// Throws XmlError when there is no such sprite, or for a mistake in it. Its shapes are painted when
    /// somebody first looks at its pixels. May be called from any thread.
    std::shared_ptr<Sprite> Draw(std::string_view name) const;

private:
    friend class Sketch::Pen;
    const XmlNode root;
    const Palette palette;
    std::vector<Asset<XmlNode>> included;
    float scale = 2;
    std::map<std::string, const XmlNode*, std::less<>> sprites;
};

}  // namespace engine
