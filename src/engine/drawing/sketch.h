#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/math.h"
#include "engine/base/xml.h"
#include "engine/drawing/texture.h"

/// Draws sprites from short texts. Each sprite has its own units, counted from its upper left corner:
///
///     <Atlas scale="2">                                  <!-- pixels per unit -->
///       <Color name="gold" value="#d8a648"/>
///       <Sprite name="coin" size="32 32">
///         <Group outline="1.5 #1c100a">                  <!-- a contour around all of it -->
///           <Circle at="16 16" radius="12" fill="gold #9a6a24"/>
///           <Path d="M10 10 Q16 6 22 10" stroke="#fff2b080" width="2" inside="true"/>
///         </Group>
///       </Sprite>
///       <Sprite name="button" size="48 48" border="16"> ... </Sprite>   <!-- a nine-part frame -->
///     </Atlas>
///
/// Shapes are Box (at: its centre, size, round), Circle (at, radius: one or two numbers) and Path (d: the
/// letters M L H V C Q Z, small ones count from the last point). They share
/// - fill: one colour, or two from top to bottom; with `angle` the direction is turned, with `radial="true"`
///   the first is the middle;
/// - stroke and width; soft: blurs the shape; grain: how uneven the colour is; wobble: how unsteady the hand;
/// - inside: only where this group has something already;
/// - move, turn (degrees, clockwise) and scale, also for Group and Use. `<Use sprite="coin"/>` draws another
///   sprite of the same text.
namespace engine {

class Sketchbook {
public:
    /// Throws what is wrong with the text.
    explicit Sketchbook(std::string_view text);

    /// Throws when there is no such sprite. May be called from any thread.
    std::shared_ptr<Sprite> Draw(std::string_view name) const;

private:
    friend class SketchPen;
    XmlNode root;
    float scale = 2;
    std::map<std::string, Color, std::less<>> colors;
    std::map<std::string, const XmlNode*, std::less<>> sprites;
};

}  // namespace engine
