/*
 * Turns a shape element into contours of points in the element's own units, before the pen moves
 * them to pixels. Boxes and circles are put together from arcs, while a path is read letter by
 * letter from a shrinking text with a current point. If asked for, each contour is then shaken by
 * a noise that depends on the place alone, so the same text gives the same picture each time it is
 * painted.
 */
#include "engine/drawing/sketch_outline.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine::Sketch {
namespace {

void arc(Contour& contour, Vec2 center, Vec2 radius, float from, float to) {
    for (int i = 0; i <= 12; ++i) {
        const float angle = glm::radians(from + (to - from) * static_cast<float>(i) / 12);
        contour.push_back(center + radius * Vec2(std::cos(angle), std::sin(angle)));
    }
}

Contour box_contour(Vec2 center, Vec2 size, float round) {
    // The rounding is held to half of the shorter side: size 48 32 with round 20 gets a radius of
    // 16. With round 0 all 13 points of an arc fall on the corner.
    const Vec2 half = size / 2.0f, inner = half - std::min({round, half.x, half.y});
    const Vec2 radius = half - inner;
    Contour contour;
    arc(contour, center + inner * Vec2(1, 1), radius, 0, 90);
    arc(contour, center + inner * Vec2(-1, 1), radius, 90, 180);
    arc(contour, center + inner * Vec2(-1, -1), radius, 180, 270);
    arc(contour, center + inner * Vec2(1, -1), radius, 270, 360);
    return contour;
}

/// The letters of a path, with curves cut into short lines.
class PathReader {
public:
    PathReader(const TextElement& source, std::string_view letters) : element(source), text(letters) {}

    Outline Read() {
        char letter = 0;
        for (skip(); !text.empty(); skip()) {
            // Without a new letter the last one applies again. In "M0 0 5 5" the second pair is a
            // line, since a move leaves an l or L behind. After z the letter is 0, so a bare
            // number there ends in the failure below.
            if (!has_number()) {
                letter = text.front();
                text.remove_prefix(1);
            }
            const bool relative = letter >= 'a';
            const char kind = relative ? letter : static_cast<char>(letter + 'a' - 'A');
            if (outline.contours.empty() && kind != 'm') element.Fail("a path begins with M");
            if (kind == 'm') {
                begin(point(relative));
                letter = relative ? 'l' : 'L';
            } else if (kind == 'l') {
                line(point(relative));
            } else if (kind == 'h') {
                line({number() + (relative ? at.x : 0), at.y});
            } else if (kind == 'v') {
                line({at.x, number() + (relative ? at.y : 0)});
            } else if (kind == 'q') {
                const Vec2 middle = point(relative), to = point(relative);
                // The same curve with two control points, each two thirds of the way to the middle
                // one: from 10 10, "Q16 6 22 10" gets 14 7.33 and 18 7.33.
                curve(glm::mix(at, middle, 2 / 3.0f), glm::mix(to, middle, 2 / 3.0f), to);
            } else if (kind == 'c') {
                const Vec2 a = point(relative), b = point(relative), to = point(relative);
                curve(a, b, to);
            } else if (kind == 'z') {
                close();
                letter = 0;
            } else {
                element.Fail(std::string("a path has no '") + letter + "'");
            }
        }
        return std::move(outline);
    }

private:
    void skip() {
        while (!text.empty() && (text.front() == ' ' || text.front() == ',' || text.front() == '\n'))
            text.remove_prefix(1);
    }
    bool has_number() {
        skip();
        return !text.empty() &&
               std::string_view("+-.0123456789").find(text.front()) != std::string_view::npos;
    }
    float number() {
        if (!has_number())
            element.Fail("the path lacks a number before '" + std::string(text.substr(0, 8)) + "'");
        // The first character, perhaps a sign, is already known to fit. A later sign ends the
        // number, so "10-5" holds two.
        std::size_t end = 1;
        while (end < text.size() && std::string_view(".0123456789").find(text[end]) != std::string_view::npos)
            ++end;
        const auto value = ParseNumber<float>(text.substr(text.front() == '+' ? 1 : 0, end));
        if (!value) element.Fail("'" + std::string(text.substr(0, end)) + "' in the path is no number");
        text.remove_prefix(end);
        return *value;
    }
    Vec2 point(bool relative) {
        // Separate declarations read x before y for certain; among function arguments the order
        // would be open.
        const float x = number(), y = number();
        return Vec2(x, y) + (relative ? at : Vec2(0));
    }

    void begin(Vec2 from) {
        at = from;
        outline.contours.push_back({at});
        outline.closed.push_back(false);
    }
    void line(Vec2 to) {
        outline.contours.back().push_back(to);
        at = to;
    }
    void curve(Vec2 a, Vec2 b, Vec2 to) {
        // Kept because each call of line moves `at`. The last step has t = 1 and ends on `to`.
        const Vec2 from = at;
        for (int i = 1; i <= 16; ++i) {
            const float t = static_cast<float>(i) / 16, s = 1 - t;
            line(s * s * s * from + 3 * s * s * t * a + 3 * s * t * t * b + t * t * t * to);
        }
    }
    void close() {
        outline.closed.back() = true;
        // The first point isn't repeated at the end; `closed` tells the stroker to join them.
        // Relative letters count on from here.
        at = outline.contours.back().front();
    }

    const TextElement& element;
    std::string_view text;  // what is left to read
    Outline outline;
    Vec2 at{0};
};

Outline read_shape(const XmlNode& node, TextElement& element) {
    if (node.name == "Box")
        return {{box_contour(element.Value("at", Vec2(0)), element.Value("size", Vec2(0)),
                             element.Value("round", 0.0f))},
                {true}};
    if (node.name == "Circle") {
        const Vec2 center = element.Value("at", Vec2(0)), radius = element.Size("radius", Vec2(0));
        Contour circle;
        for (int i = 0; i < 4; ++i)
            arc(circle, center, radius, static_cast<float>(i) * 90, static_cast<float>(i + 1) * 90);
        return {{circle}, {true}};
    }
    if (node.name == "Path") return PathReader(element, element.Value("d", std::string())).Read();
    element.Fail("<" + node.name + "> is no shape");
}

/// Long lines get points to bend at, and every point strays a little.
Contour shaken(const Contour& contour, float wobble) {
    Contour result;
    for (std::size_t i = 0; i < contour.size(); ++i) {
        const Vec2 from = contour[i], to = contour[(i + 1) % contour.size()];
        // A line of 10 units gets 3 steps. Equal points still get 1, so no point is lost.
        const int steps = std::max(1, static_cast<int>(glm::distance(from, to) / 3));
        for (int s = 0; s < steps; ++s) {
            const Vec2 p = glm::mix(from, to, static_cast<float>(s) / static_cast<float>(steps));
            // Two separate places in the noise let x and y stray differently. Equal points move
            // alike, so a dot stays a dot.
            result.push_back(p + wobble * Vec2(NoiseAt(p / 7.0f + 11.0f), NoiseAt(p / 7.0f + 47.0f)));
            // The way back from the last point to the first gets no points, or an open line would
            // return to its start.
            if (i + 1 == contour.size()) break;
        }
    }
    return result;
}

}  // namespace

Extent::Extent(const Outline& outline) {
    for (const Contour& contour : outline.contours) {
        for (const Vec2 p : contour) {
            // Without any point low stays above high, from which Pen::cover makes an empty mask.
            low = glm::min(low, p);
            high = glm::max(high, p);
        }
    }
}

Outline ReadOutline(const XmlNode& node, TextElement& element) {
    Outline outline = read_shape(node, element);
    if (const float wobble = element.Value("wobble", 0.0f); wobble > 0)
        for (Contour& contour : outline.contours) contour = shaken(contour, wobble);
    return outline;
}

float NoiseAt(Vec2 place) {
    const auto corner = [](float x, float y) {
        auto n = static_cast<std::uint32_t>(static_cast<int>(x)) * 374761393u +
                 static_cast<std::uint32_t>(static_cast<int>(y)) * 668265263u;
        // Unsigned numbers simply wrap on overflow. The lowest 16 bits, 0 to 65535, then become -1
        // to 1.
        n = (n ^ (n >> 13)) * 1274126177u;
        return static_cast<float>((n ^ (n >> 16)) & 0xffff) / 32767.5f - 1;
    };
    const Vec2 low = glm::floor(place);
    // Smoothstep is level at both ends, so the squares of the grid meet without a crease. Thanks
    // to floor the fraction runs from 0 to 1 below zero too: -0.25 gives -1 and 0.75.
    const Vec2 t = glm::smoothstep(Vec2(0), Vec2(1), place - low);
    return glm::mix(glm::mix(corner(low.x, low.y), corner(low.x + 1, low.y), t.x),
                    glm::mix(corner(low.x, low.y + 1), corner(low.x + 1, low.y + 1), t.x), t.y);
}

}  // namespace engine::Sketch
