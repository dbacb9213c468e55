/*
 * Walks the elements of a sprite and paints them on a layer, each on top of those before.
 * Transforms multiply on the way down, so a shape's points arrive in pixels; FreeType turns them
 * into coverage, which may be blurred and is then coloured by a gradient. A group is painted
 * first, then lit and outlined as one. Attributes are read along the way, also when the sheet is
 * empty, and the check for unread ones comes after an element is drawn. One stroker serves all
 * lines of a pen, so a pen isn't for several threads at once.
 */
#include "engine/drawing/sketch_pen.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include FT_OUTLINE_H

namespace engine::Sketch {
namespace {

Transform read_transform(TextElement& element) {
    const Vec2 move = element.Value("move", Vec2(0));
    const float turn = glm::radians(element.Value("turn", 0.0f));
    const Vec2 scale = element.Size("scale", Vec2(1));
    const Vec2 right(std::cos(turn), std::sin(turn));
    // Scale acts first, then the turn, then the move, which therefore counts in the parent's
    // units. With y down, a turn of 90 leads right to (0, 1), which is clockwise.
    return {right * scale.x, Vec2(-right.y, right.x) * scale.y, move};
}

/// How the colours of a shape follow each other, from its top to its bottom or from the middle outwards.
class Gradient {
public:
    Gradient(TextElement& element, const Outline& outline, const std::vector<Color>& run)
        : colors(run), is_radial(element.Value("radial", false)) {
        const float angle = glm::radians(element.Value("angle", 0.0f));
        // Angle 0 gives (0, 1), straight down, and 90 gives (-1, 0), to the left. The outline is
        // already in pixels, so the gradient doesn't follow the shape's own turn.
        along = Vec2(-std::sin(angle), std::cos(angle));
        float end = -1e9f;
        for (const Contour& contour : outline.contours) {
            for (const Vec2 p : contour) {
                begin = std::min(begin, glm::dot(p, along));
                end = std::max(end, glm::dot(p, along));
            }
        }
        // A level line has no height, hence the least length to divide by.
        per_length = 1 / std::max(end - begin, 0.01f);
        const Extent extent(outline);
        center = (extent.low + extent.high) / 2.0f;
        half = glm::max((extent.high - extent.low) / 2.0f, Vec2(0.01f));
    }

    Vec4 At(Vec2 p) const {
        const float way =
            is_radial ? glm::length((p - center) / half) : (glm::dot(p, along) - begin) * per_length;
        // With three colours, way 0.75 gives step 1.5: halfway from the second to the third. At
        // way 1 `from` is the last colour and so is its successor. An empty run would make size()
        // - 1 wrap, so draw_shape skips it.
        const float step = std::clamp(way, 0.0f, 1.0f) * static_cast<float>(colors.size() - 1);
        const auto from = std::min(static_cast<std::size_t>(step), colors.size() - 1);
        const Color &a = colors[from], &b = colors[std::min(from + 1, colors.size() - 1)];
        return glm::mix(Vec4(a.r, a.g, a.b, a.a), Vec4(b.r, b.g, b.b, b.a), step - static_cast<float>(from));
    }

private:
    // Belongs to the caller and must outlive the gradient.
    const std::vector<Color>& colors;
    bool is_radial;
    Vec2 along{0}, center{0}, half{0};
    float begin = 1e9f, per_length = 0;
};

/// Puts colour on the layer where the mask is. `scale` is in pixels per unit.
void lay(TextElement& element, const Mask& mask, const Gradient& gradient, float scale, Layer& layer) {
    // Read ahead of the loop, so the trial run with its empty masks checks these too.
    const bool inside = element.Value("inside", false);
    const float grain = element.Value("grain", 0.0f), opacity = element.Value("opacity", 1.0f);
    layer.used.Add(mask.area);
    for (int y = mask.area.top; y < mask.area.bottom; ++y) {
        for (int x = mask.area.left; x < mask.area.right; ++x) {
            const float covered = mask(x, y);
            if (covered <= 0) continue;
            const Vec2 p(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
            const Vec4 color = gradient.At(p);
            Vec3 solid(color);
            if (grain > 0) {
                // Counted in units, so the grain looks alike at every scale. The weights below add
                // up to 1: grain 0.1 changes the colour by a tenth at most.
                const Vec2 q = p / scale;
                solid *= 1 + grain * (0.6f * NoiseAt(q / 5.0f) + 0.4f * NoiseAt(q * 1.3f));
            }
            Vec4& below = layer.Row(y)[x];
            // With `inside`, the alpha already there limits the new one, so an empty pixel stays
            // empty.
            const float alpha = std::clamp(color.a * covered * opacity * (inside ? below.a : 1), 0.0f, 1.0f);
            below = Vec4(glm::clamp(solid, Vec3(0), Vec3(1)) * alpha, alpha) + below * (1 - alpha);
        }
    }
}

}  // namespace

Transform Transform::operator*(const Transform& inner) const {
    return {right * inner.right.x + down * inner.right.y, right * inner.down.x + down * inner.down.y,
            (*this)(inner.origin)};
}

float Transform::Scale() const {
    // One factor for lengths where the axes differ: scales of 2 and 8 give 4. The absolute value
    // allows for mirrored shapes.
    return std::sqrt(std::abs(right.x * down.y - right.y * down.x));
}

Pen::Pen(const Sketchbook& sketchbook, int w, int h) : book(sketchbook), width(w), height(h) {
    // Each pen has its own library, since one FreeType library must not be used by several threads
    // at once.
    if (FT_Init_FreeType(&library)) throw std::runtime_error("the shapes can't be drawn");
    FT_Stroker_New(library, &stroker);
}

Pen::~Pen() {
    FT_Stroker_Done(stroker);
    FT_Done_FreeType(library);
}

void Pen::DrawAll(const XmlNode& parent, const Transform& outer, Layer& layer, int depth) {
    // Both Group and Use add one, so deeply nested groups count too. Without a limit, a sprite
    // that uses itself would never end.
    if (depth > 16) throw XmlError{parent.line, "sprites use each other in a circle"};
    for (const XmlNode& node : parent.children) {
        if (!node.IsElement()) continue;
        TextElement element(node);
        const Transform transform = outer * read_transform(element);
        if (node.name == "Group") {
            draw_group(node, element, transform, layer, depth);
        } else if (node.name == "Use") {
            const auto used = book.sprites.find(element.Value("sprite", std::string()));
            if (used == book.sprites.end()) element.Fail("there is no such sprite to use");
            // Draws only the children of the other sprite, whose size doesn't crop them.
            DrawAll(*used->second, transform, layer, depth + 1);
        } else {
            draw_shape(node, element, transform, layer);
        }
        element.CheckAllRead();
    }
}

void Pen::draw_group(const XmlNode& node, TextElement& element, const Transform& transform, Layer& layer,
                     int depth) {
    // The first one has nothing yet that it must be kept apart from.
    std::optional<Layer> apart;
    // Light, contour and `inside` take in all that is on their layer, so a later group needs a
    // fresh one of the same size, laid over the rest once it is finished.
    Layer& group = layer.used.Width() > 0 ? apart.emplace(width, height) : layer;
    DrawAll(node, transform, group, depth + 1);
    finish_group(element, group, transform.Scale());
    if (apart) layer.Cover(group);
}

void Pen::finish_group(TextElement& element, Layer& group, float scale) const {
    // Before the contour, which would otherwise be shaded too and pass for the edge of the body.
    if (const float light = element.Value("light", 0.0f); light > 0) group.Illuminate(light, scale);
    const auto outline = read_colors(element, "outline");
    if (outline.empty()) return;
    const float line = element.Value("width", 1.0f);
    if (!(line >= 0 && line <= 100)) element.Fail("the width of an outline goes from 0 to 100");
    group.Surround(line * scale, outline.front());
}

void Pen::draw_shape(const XmlNode& node, TextElement& element, const Transform& transform, Layer& layer) {
    Outline outline = ReadOutline(node, element);
    for (Contour& contour : outline.contours)
        for (Vec2& point : contour) point = transform(point);

    const float scale = transform.Scale(), line_width = element.Value("width", 1.0f) * scale;
    const float soft = element.Value("soft", 0.0f) * scale;
    const auto put = [&](const std::vector<Color>& colors, float width_of_line) {
        if (colors.empty()) return;
        // The blur needs room: soft 2.5 at 2 pixels per unit is 5 pixels, and the margin becomes
        // 9.
        Mask mask = cover(outline, width_of_line, soft > 0 ? BlurReach(soft) : 0);
        if (soft > 0) Blur(mask, soft);
        lay(element, mask, Gradient(element, outline, colors), scale, layer);
    };
    const auto fill = read_colors(element, "fill"), stroke = read_colors(element, "stroke");
    // The fill comes first so that the line lies on top; 0 asks for the area instead of a line.
    put(fill, 0);
    put(stroke, line_width);
}

/// Coverage of the area within the outline, or of a line along it when `line_width` is given, with `margin`
/// pixels around it. In pixels, y down.
Mask Pen::cover(const Outline& outline, float line_width, int margin) {
    const Extent extent(outline);
    const float around = line_width / 2 + static_cast<float>(margin + 1);
    const Vec2 edge(static_cast<float>(width), static_cast<float>(height));
    const glm::ivec2 from(glm::clamp(glm::floor(extent.low - around), Vec2(0), edge));
    // Never less than `from`, so a shape off the sheet or without points gives an empty mask and
    // not a negative size.
    const glm::ivec2 to(glm::clamp(glm::ceil(extent.high + around), Vec2(from), edge));
    Mask mask({from.x, from.y, to.x, to.y});
    if (mask.pixels.empty()) return mask;

    // FreeType counts in 64ths of a pixel with y upward. In a mask from x 8 to a bottom of 20, the
    // point 10.5 5 becomes 160 960.
    std::vector<FT_Vector> points;
    for (const Contour& contour : outline.contours)
        for (const Vec2 p : contour)
            points.push_back({std::lround((p.x - static_cast<float>(from.x)) * 64),
                              std::lround((static_cast<float>(to.y) - p.y) * 64)});
    // Has to start as zeros, since FreeType draws into the bitmap without clearing it.
    std::vector<unsigned char> bytes(mask.pixels.size());
    FT_Bitmap bitmap{};
    bitmap.rows = static_cast<unsigned>(mask.area.Height());
    bitmap.width = static_cast<unsigned>(mask.area.Width());
    bitmap.pitch = mask.area.Width();
    bitmap.buffer = bytes.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    if (line_width > 0)
        draw_line(outline, line_width, points, bitmap);
    else
        draw_area(outline, points, bitmap);
    for (std::size_t i = 0; i < bytes.size(); ++i) mask.pixels[i] = static_cast<float>(bytes[i]) / 255;
    return mask;
}

/// `points` are those of all contours, one after the other, where they lie in the bitmap.
void Pen::draw_area(const Outline& outline, std::span<FT_Vector> points, FT_Bitmap& bitmap) {
    std::vector<short> ends;
    // The index of each contour's last point: 13 and 4 points give 12 and 16.
    for (int end = -1; const Contour& contour : outline.contours)
        ends.push_back(static_cast<short>(end += static_cast<int>(contour.size())));
    std::vector<char> tags(points.size(), FT_CURVE_TAG_ON);
    // Only borrows the three arrays, so there is nothing to release. Flags of 0 fill by winding: a
    // hole needs a contour that runs the other way. FreeType joins the ends itself, so open paths
    // are filled as well.
    FT_Outline area{static_cast<short>(ends.size()),
                    static_cast<short>(points.size()),
                    points.data(),
                    tags.data(),
                    ends.data(),
                    0};
    FT_Outline_Get_Bitmap(library, &area, &bitmap);
}

void Pen::draw_line(const Outline& outline, float line_width, std::span<FT_Vector> points,
                    FT_Bitmap& bitmap) {
    // A radius in 64ths, so half the width times 64: 3 pixels give 96. The call also rewinds the
    // stroker, which drops the lines of the previous shape.
    FT_Stroker_Set(stroker, std::lround(line_width * 32), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                   0);
    for (std::size_t i = 0; i < outline.contours.size(); ++i) {
        const Contour& contour = outline.contours[i];
        const auto own = points.first(contour.size());
        points = points.subspan(own.size());
        FT_Stroker_BeginSubPath(stroker, &own.front(), !outline.closed[i]);
        for (FT_Vector& point : own.subspan(1)) FT_Stroker_LineTo(stroker, &point);
        // A line that goes nowhere is a dot, but the stroker crashes without a hair of length.
        FT_Vector hair = own.back();
        hair.x += 2;
        // True for a lone point as well, as in "M5 5".
        if (std::ranges::all_of(contour, [&](Vec2 p) { return p == contour[0]; }))
            FT_Stroker_LineTo(stroker, &hair);
        FT_Stroker_EndSubPath(stroker);
    }
    FT_UInt point_count = 0, contour_count = 0;
    FT_Stroker_GetCounts(stroker, &point_count, &contour_count);
    FT_Outline stroke;
    FT_Outline_New(library, point_count, static_cast<int>(contour_count), &stroke);
    // Export appends after the points already counted, so the counts set by FT_Outline_New go back
    // to zero while the room remains.
    stroke.n_points = 0;
    stroke.n_contours = 0;
    FT_Stroker_Export(stroker, &stroke);
    FT_Outline_Get_Bitmap(library, &stroke, &bitmap);
    FT_Outline_Done(library, &stroke);
}

std::vector<Color> Pen::read_colors(TextElement& element, std::string_view attribute) const {
    std::vector<Color> read;
    const std::string* text = element.Text(attribute);
    if (!text) return read;
    for (const std::string_view word : SplitWords(*text)) read.push_back(color_of(element, word));
    return read;
}

/// A name, or a colour in numbers, with its strength behind a colon if it is not full: "gold:0.5".
Color Pen::color_of(const TextElement& element, std::string_view word) const {
    // Without a colon this is the whole word and the strength stays 1. In "gold:0.5" the number
    // starts one past the name, and it multiplies the palette's own alpha: 0.8 becomes 0.4.
    const std::string_view name = word.substr(0, word.find(':'));
    const auto color = book.palette.Find(name);
    float strength = 1;
    if (!color || (name != word && !ParseValue(word.substr(name.size() + 1), strength)))
        element.Fail("no colour is called \"" + std::string(word) + "\"");
    return {color->r, color->g, color->b, color->a * strength};
}

}  // namespace engine::Sketch
