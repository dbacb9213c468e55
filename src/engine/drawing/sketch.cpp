#include "engine/drawing/sketch.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <span>
#include <stdexcept>
#include <vector>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/assets/assets.h"
#include "engine/models/text_element.h"

namespace engine {
namespace {

using Contour = std::vector<Vec2>;

/// A rectangle of pixels; right and bottom lie outside.
struct Area {
    int left = 0, top = 0, right = 0, bottom = 0;
    int Width() const { return right - left; }
    int Height() const { return bottom - top; }
    void Add(const Area& other) {
        if (other.Width() <= 0 || other.Height() <= 0) return;
        if (Width() <= 0) *this = other;
        *this = {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                 std::max(bottom, other.bottom)};
    }
};

/// How much of each pixel is covered, 0 to 1, in some part of a layer.
struct Mask {
    Area area;
    std::vector<float> pixels;
    explicit Mask(const Area& where)
        : area(where),
          pixels(static_cast<std::size_t>(where.Width()) * static_cast<std::size_t>(where.Height())) {}
    std::size_t Index(int x, int y) const {
        return static_cast<std::size_t>((y - area.top) * area.Width() + x - area.left);
    }
    float operator()(int x, int y) const { return pixels[Index(x, y)]; }
};

/// Colours multiplied by their alpha, so that blurring and mixing need no care.
struct Layer {
    int width, height;
    Area used;  // all else is empty
    std::vector<Vec4> pixels;
    Layer(int w, int h)
        : width(w), height(h), pixels(static_cast<std::size_t>(w) * static_cast<std::size_t>(h)) {}
    Vec4* Row(int y) { return &pixels[static_cast<std::size_t>(y * width)]; }
    const Vec4* Row(int y) const { return &pixels[static_cast<std::size_t>(y * width)]; }
    void Cover(const Layer& above) {
        used.Add(above.used);
        for (int y = above.used.top; y < above.used.bottom; ++y)
            for (int x = above.used.left; x < above.used.right; ++x)
                Row(y)[x] = above.Row(y)[x] + Row(y)[x] * (1 - above.Row(y)[x].a);
    }
    /// What is used and `margin` pixels around it, as far as the layer reaches.
    Area Around(int margin) const {
        return {std::max(used.left - margin, 0), std::max(used.top - margin, 0),
                std::min(used.right + margin, width), std::min(used.bottom + margin, height)};
    }
    /// What covers the layer, with `margin` pixels of nothing around it.
    Mask Body(int margin) const {
        Mask mask({used.left - margin, used.top - margin, used.right + margin, used.bottom + margin});
        for (int y = used.top; y < used.bottom; ++y)
            for (int x = used.left; x < used.right; ++x) mask.pixels[mask.Index(x, y)] = Row(y)[x].a;
        return mask;
    }
};

struct Transform {
    Vec2 right{1, 0}, down{0, 1}, origin{0};
    Vec2 operator()(Vec2 p) const { return right * p.x + down * p.y + origin; }
    Transform operator*(const Transform& inner) const {
        return {right * inner.right.x + down * inner.right.y, right * inner.down.x + down * inner.down.y,
                (*this)(inner.origin)};
    }
    float Scale() const { return std::sqrt(std::abs(right.x * down.y - right.y * down.x)); }
};

/// Smooth noise from -1 to 1, the same for the same place.
float noise_at(Vec2 p) {
    const auto corner = [](float x, float y) {
        auto n = static_cast<std::uint32_t>(static_cast<int>(x)) * 374761393u +
                 static_cast<std::uint32_t>(static_cast<int>(y)) * 668265263u;
        n = (n ^ (n >> 13)) * 1274126177u;
        return static_cast<float>((n ^ (n >> 16)) & 0xffff) / 32767.5f - 1;
    };
    const Vec2 low = glm::floor(p);
    const Vec2 t = glm::smoothstep(Vec2(0), Vec2(1), p - low);
    return glm::mix(glm::mix(corner(low.x, low.y), corner(low.x + 1, low.y), t.x),
                    glm::mix(corner(low.x, low.y + 1), corner(low.x + 1, low.y + 1), t.x), t.y);
}

/// The box around some contours.
struct Extent {
    Vec2 low{1e9f}, high{-1e9f};
    explicit Extent(const std::vector<Contour>& contours) {
        for (const Contour& contour : contours) {
            for (const Vec2 p : contour) {
                low = glm::min(low, p);
                high = glm::max(high, p);
            }
        }
    }
};

void arc(Contour& contour, Vec2 center, Vec2 radius, float from, float to) {
    for (int i = 0; i <= 12; ++i) {
        const float angle = glm::radians(from + (to - from) * static_cast<float>(i) / 12);
        contour.push_back(center + radius * Vec2(std::cos(angle), std::sin(angle)));
    }
}

Contour box_contour(Vec2 center, Vec2 size, float round) {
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
struct PathReader {
    const TextElement& element;
    std::string_view text;
    std::vector<Contour> contours;
    std::vector<bool> closed;

    Vec2 at{0};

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
        std::size_t end = 1;
        while (end < text.size() && std::string_view(".0123456789").find(text[end]) != std::string_view::npos)
            ++end;
        const auto value = ParseNumber<float>(text.substr(text.front() == '+' ? 1 : 0, end));
        if (!value) element.Fail("'" + std::string(text.substr(0, end)) + "' in the path is no number");
        text.remove_prefix(end);
        return *value;
    }
    Vec2 point(bool relative) {
        const float x = number(), y = number();
        return Vec2(x, y) + (relative ? at : Vec2(0));
    }
    void line(Vec2 to) {
        contours.back().push_back(to);
        at = to;
    }
    void curve(Vec2 a, Vec2 b, Vec2 to) {
        const Vec2 from = at;
        for (int i = 1; i <= 16; ++i) {
            const float t = static_cast<float>(i) / 16, s = 1 - t;
            line(s * s * s * from + 3 * s * s * t * a + 3 * s * t * t * b + t * t * t * to);
        }
    }

    void Read() {
        char letter = 0;
        for (skip(); !text.empty(); skip()) {
            if (!has_number()) {
                letter = text.front();
                text.remove_prefix(1);
            }
            const bool relative = letter >= 'a';
            if (contours.empty() && letter != 'M' && letter != 'm') element.Fail("a path begins with M");
            switch (letter) {
                case 'M':
                case 'm':
                    at = point(relative);
                    contours.push_back({at});
                    closed.push_back(false);
                    letter = relative ? 'l' : 'L';
                    break;
                case 'L':
                case 'l':
                    line(point(relative));
                    break;
                case 'H':
                case 'h':
                    line({number() + (relative ? at.x : 0), at.y});
                    break;
                case 'V':
                case 'v':
                    line({at.x, number() + (relative ? at.y : 0)});
                    break;
                case 'Q':
                case 'q': {
                    const Vec2 middle = point(relative), to = point(relative);
                    curve(glm::mix(at, middle, 2 / 3.0f), glm::mix(to, middle, 2 / 3.0f), to);
                    break;
                }
                case 'C':
                case 'c': {
                    const Vec2 a = point(relative), b = point(relative), to = point(relative);
                    curve(a, b, to);
                    break;
                }
                case 'Z':
                case 'z':
                    closed.back() = true;
                    at = contours.back().front();
                    letter = 0;
                    break;
                default:
                    element.Fail(std::string("a path has no '") + letter + "'");
            }
        }
    }
};

/// How far each of the three boxes reaches that together come close to a bell curve.
int box_reach(float radius) {
    return std::max(1, static_cast<int>(radius * 0.6f + 0.5f));
}

void blur(Mask& mask, float radius) {
    const int reach = box_reach(radius);
    const float share = 1 / static_cast<float>(2 * reach + 1);
    std::vector<float> other(mask.pixels.size()), sums;
    // All columns at once, since a row of sums is quicker than one sum after the other.
    const auto sink = [&](const std::vector<float>& from, std::vector<float>& to, int width, int height) {
        const std::vector<float> nothing(static_cast<std::size_t>(width));
        const auto row = [&](int y) {
            return y < 0 || y >= height ? nothing.data() : &from[static_cast<std::size_t>(y * width)];
        };
        sums.assign(static_cast<std::size_t>(width), 0);
        float* sum = sums.data();
        for (int y = 0; y < reach; ++y)
            for (int x = 0; x < width; ++x) sum[x] += row(y)[x];
        for (int y = 0; y < height; ++y) {
            const float *entering = row(y + reach), *leaving = row(y - reach);
            float* out = &to[static_cast<std::size_t>(y * width)];
            for (int x = 0; x < width; ++x) {
                const float all = sum[x] + entering[x];
                out[x] = all * share;
                sum[x] = all - leaving[x];
            }
        }
    };
    int width = mask.area.Width(), height = mask.area.Height();
    for (int side = 0; side < 2; ++side) {
        sink(mask.pixels, other, width, height);
        sink(other, mask.pixels, width, height);
        sink(mask.pixels, other, width, height);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                mask.pixels[static_cast<std::size_t>(x * height + y)] =
                    other[static_cast<std::size_t>(y * width + x)];
        std::swap(width, height);
    }
}

/// The layer as a texture has it: the lowest row first, and colours not multiplied by their alpha.
void write_pixels(const Layer& layer, std::span<std::uint8_t> bytes) {
    const int width = layer.width, height = layer.height;
    const Area area = layer.Around(1);
    for (int y = area.top; y < area.bottom; ++y) {
        const Vec4* row = layer.Row(y);
        const Vec4 *above = layer.Row(std::max(y - 1, 0)), *below = layer.Row(std::min(y + 1, height - 1));
        const auto column = [&](int x) { return above[x] + row[x] + below[x]; };
        Vec4 left(0), here = column(area.left);
        std::uint8_t* to = &bytes[4 * static_cast<std::size_t>((height - 1 - y) * width + area.left)];
        for (int x = area.left; x < area.right; ++x, to += 4) {
            const Vec4 right = x + 1 < area.right ? column(x + 1) : Vec4(0);
            // Empty pixels take the colour beside them, or a smaller picture would get dark edges.
            Vec4 color = row[x].a > 0 ? row[x] : left + here + right;
            left = here;
            here = right;
            if (color.a <= 0) continue;
            color *= 255 / color.a;
            color.a = row[x].a * 255;
            for (int c = 0; c < 4; ++c) to[c] = static_cast<std::uint8_t>(std::min(color[c], 255.0f) + 0.5f);
        }
    }
}

}  // namespace

/// Draws the shapes of one sprite.
class SketchPen {
public:
    SketchPen(const Sketchbook& sketchbook, int w, int h) : book(sketchbook), width(w), height(h) {
        if (FT_Init_FreeType(&library)) throw std::runtime_error("the shapes can't be drawn");
        FT_Stroker_New(library, &stroker);
    }
    ~SketchPen() {
        FT_Stroker_Done(stroker);
        FT_Done_FreeType(library);
    }
    SketchPen(const SketchPen&) = delete;
    SketchPen& operator=(const SketchPen&) = delete;

    void DrawAll(const XmlNode& parent, const Transform& outer, Layer& layer, int depth = 0) {
        if (depth > 16) throw XmlError{parent.line, "sprites use each other in a circle"};
        for (const XmlNode& node : parent.children) {
            if (!node.IsElement()) continue;
            TextElement element(node);
            const Transform transform = outer * read_transform(element);
            if (node.name == "Group") {
                // The first one has nothing yet that it must be kept apart from.
                std::optional<Layer> apart;
                Layer& group = layer.used.Width() > 0 ? apart.emplace(width, height) : layer;
                DrawAll(node, transform, group, depth + 1);
                finish_group(element, group, transform.Scale());
                if (apart) layer.Cover(group);
            } else if (node.name == "Use") {
                const auto used = book.sprites.find(element.Value("sprite", std::string()));
                if (used == book.sprites.end()) element.Fail("there is no such sprite to use");
                DrawAll(*used->second, transform, layer, depth + 1);
            } else {
                draw_shape(node, element, transform, layer);
            }
            element.CheckAllRead();
        }
    }

private:
    static Transform read_transform(TextElement& element) {
        const Vec2 move = element.Value("move", Vec2(0));
        const float turn = glm::radians(element.Value("turn", 0.0f));
        const Vec2 scale = element.Size("scale", Vec2(1));
        const Vec2 right(std::cos(turn), std::sin(turn));
        return {right * scale.x, Vec2(-right.y, right.x) * scale.y, move};
    }

    std::vector<Color> read_colors(TextElement& element, std::string_view attribute) const {
        std::vector<Color> read;
        const std::string* text = element.Text(attribute);
        if (!text) return read;
        for (const std::string_view word : SplitWords(*text)) read.push_back(color_of(element, word));
        return read;
    }

    /// A name, or a colour in numbers, with its strength behind a colon if it is not full: "gold:0.5".
    Color color_of(const TextElement& element, std::string_view word) const {
        const std::string_view name = word.substr(0, word.find(':'));
        const auto color = book.palette.Find(name);
        float strength = 1;
        if (!color || (name != word && !ParseValue(word.substr(name.size() + 1), strength)))
            element.Fail("no colour is called \"" + std::string(word) + "\"");
        return {color->r, color->g, color->b, color->a * strength};
    }

    /// Coverage of the filled outline, or of a line along it when `line_width` is given, with `margin` pixels
    /// around it. In pixels, y down.
    Mask cover(const std::vector<Contour>& contours, const std::vector<bool>& closed, float line_width,
               int margin) {
        const Extent extent(contours);
        const float around = line_width / 2 + static_cast<float>(margin + 1);
        const Vec2 edge(static_cast<float>(width), static_cast<float>(height));
        const glm::ivec2 from(glm::clamp(glm::floor(extent.low - around), Vec2(0), edge));
        const glm::ivec2 to(glm::clamp(glm::ceil(extent.high + around), Vec2(from), edge));
        Mask mask({from.x, from.y, to.x, to.y});
        if (mask.pixels.empty()) return mask;

        std::vector<FT_Vector> points;
        std::vector<short> ends;
        for (const Contour& contour : contours) {
            for (const Vec2 p : contour)
                points.push_back({std::lround((p.x - static_cast<float>(from.x)) * 64),
                                  std::lround((static_cast<float>(to.y) - p.y) * 64)});
            ends.push_back(static_cast<short>(points.size() - 1));
        }
        std::vector<unsigned char> bytes(mask.pixels.size());
        FT_Bitmap bitmap{};
        bitmap.rows = static_cast<unsigned>(mask.area.Height());
        bitmap.width = static_cast<unsigned>(mask.area.Width());
        bitmap.pitch = mask.area.Width();
        bitmap.buffer = bytes.data();
        bitmap.num_grays = 256;
        bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
        if (line_width > 0) {
            draw_line(contours, closed, line_width, points, bitmap);
        } else {
            std::vector<char> tags(points.size(), FT_CURVE_TAG_ON);
            FT_Outline outline{static_cast<short>(ends.size()),
                               static_cast<short>(points.size()),
                               points.data(),
                               tags.data(),
                               ends.data(),
                               0};
            FT_Outline_Get_Bitmap(library, &outline, &bitmap);
        }
        for (std::size_t i = 0; i < bytes.size(); ++i) mask.pixels[i] = static_cast<float>(bytes[i]) / 255;
        return mask;
    }

    /// `points` are those of all contours, one after the other, where they lie in the bitmap.
    void draw_line(const std::vector<Contour>& contours, const std::vector<bool>& closed, float line_width,
                   std::span<FT_Vector> points, FT_Bitmap& bitmap) {
        FT_Stroker_Set(stroker, std::lround(line_width * 32), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        for (std::size_t i = 0; i < contours.size(); ++i) {
            const auto own = points.first(contours[i].size());
            points = points.subspan(own.size());
            FT_Stroker_BeginSubPath(stroker, &own.front(), !closed[i]);
            for (FT_Vector& point : own.subspan(1)) FT_Stroker_LineTo(stroker, &point);
            // A line that goes nowhere is a dot, but the stroker crashes without a hair of length.
            FT_Vector hair = own.back();
            hair.x += 2;
            if (std::ranges::all_of(contours[i], [&](Vec2 p) { return p == contours[i][0]; }))
                FT_Stroker_LineTo(stroker, &hair);
            FT_Stroker_EndSubPath(stroker);
        }
        FT_UInt point_count = 0, contour_count = 0;
        FT_Stroker_GetCounts(stroker, &point_count, &contour_count);
        FT_Outline stroke;
        FT_Outline_New(library, point_count, static_cast<int>(contour_count), &stroke);
        stroke.n_points = 0;
        stroke.n_contours = 0;
        FT_Stroker_Export(stroker, &stroke);
        FT_Outline_Get_Bitmap(library, &stroke, &bitmap);
        FT_Outline_Done(library, &stroke);
    }

    void draw_shape(const XmlNode& node, TextElement& element, const Transform& transform, Layer& layer) {
        std::vector<Contour> contours;
        std::vector<bool> closed{true};
        if (node.name == "Box") {
            const Vec2 size = element.Value("size", Vec2(0));
            contours.push_back(box_contour(element.Value("at", Vec2(0)), size, element.Value("round", 0.0f)));
        } else if (node.name == "Circle") {
            const Vec2 radius = element.Size("radius", Vec2(0));
            contours.emplace_back();
            for (int i = 0; i < 4; ++i)
                arc(contours[0], element.Value("at", Vec2(0)), radius, static_cast<float>(i) * 90,
                    static_cast<float>(i + 1) * 90);
        } else if (node.name == "Path") {
            const std::string text = element.Value("d", std::string());
            PathReader path{element, text, {}, {}};
            path.Read();
            contours = std::move(path.contours);
            closed = std::move(path.closed);
        } else {
            element.Fail("<" + node.name + "> is no shape");
        }
        const float wobble = element.Value("wobble", 0.0f);
        for (Contour& contour : contours) {
            if (wobble > 0) contour = shaken(contour, wobble);
            for (Vec2& point : contour) point = transform(point);
        }
        const float pixels = transform.Scale(), line = element.Value("width", 1.0f) * pixels;
        const auto fill = read_colors(element, "fill"), stroke = read_colors(element, "stroke");
        const float soft = element.Value("soft", 0.0f) * pixels;
        const int margin = soft > 0 ? 3 * box_reach(soft) : 0;
        const auto put = [&](const std::vector<Color>& colors, float line_width) {
            Mask mask = cover(contours, closed, line_width, margin);
            if (soft > 0) blur(mask, soft);
            lay(element, mask, colors, contours, pixels, layer);
        };
        if (!fill.empty()) put(fill, 0);
        if (!stroke.empty()) put(stroke, line);
    }

    /// Long lines get points to bend at, and every point strays a little.
    static Contour shaken(const Contour& contour, float wobble) {
        Contour result;
        for (std::size_t i = 0; i < contour.size(); ++i) {
            const Vec2 from = contour[i], to = contour[(i + 1) % contour.size()];
            const int steps = std::max(1, static_cast<int>(glm::distance(from, to) / 3));
            for (int s = 0; s < steps; ++s) {
                const Vec2 p = glm::mix(from, to, static_cast<float>(s) / static_cast<float>(steps));
                result.push_back(p + wobble * Vec2(noise_at(p / 7.0f + 11.0f), noise_at(p / 7.0f + 47.0f)));
                if (i + 1 == contour.size()) break;
            }
        }
        return result;
    }

    /// Puts colour on the layer where the mask is.
    void lay(TextElement& element, const Mask& mask, const std::vector<Color>& colors,
             const std::vector<Contour>& contours, float pixels, Layer& layer) {
        const bool inside = element.Value("inside", false), radial = element.Value("radial", false);
        const float grain = element.Value("grain", 0.0f), opacity = element.Value("opacity", 1.0f);
        const float angle = glm::radians(element.Value("angle", 0.0f));
        const Vec2 along(-std::sin(angle), std::cos(angle));
        const Extent extent(contours);
        float begin = 1e9f, end = -1e9f;
        for (const Contour& contour : contours) {
            for (const Vec2 p : contour) {
                begin = std::min(begin, glm::dot(p, along));
                end = std::max(end, glm::dot(p, along));
            }
        }
        const Vec2 center = (extent.low + extent.high) / 2.0f,
                   half = glm::max((extent.high - extent.low) / 2.0f, Vec2(0.01f));
        const float per_length = 1 / std::max(end - begin, 0.01f);
        layer.used.Add(mask.area);
        for (int y = mask.area.top; y < mask.area.bottom; ++y) {
            for (int x = mask.area.left; x < mask.area.right; ++x) {
                const float covered = mask(x, y);
                if (covered <= 0) continue;
                Vec4& below = layer.Row(y)[x];
                const Vec2 p(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
                const float way =
                    radial ? glm::length((p - center) / half) : (glm::dot(p, along) - begin) * per_length;
                const float step = std::clamp(way, 0.0f, 1.0f) * static_cast<float>(colors.size() - 1);
                const auto from = std::min(static_cast<std::size_t>(step), colors.size() - 1);
                const auto to = std::min(from + 1, colors.size() - 1);
                const Color& a = colors[from];
                const Color& b = colors[to];
                Vec4 color = glm::mix(Vec4(a.r, a.g, a.b, a.a), Vec4(b.r, b.g, b.b, b.a),
                                      step - static_cast<float>(from));
                if (grain > 0) {
                    const Vec2 q = p / pixels;
                    const float uneven = 1 + grain * (0.6f * noise_at(q / 5.0f) + 0.4f * noise_at(q * 1.3f));
                    color.r *= uneven;
                    color.g *= uneven;
                    color.b *= uneven;
                }
                const float alpha =
                    std::clamp(color.a * covered * opacity * (inside ? below.a : 1), 0.0f, 1.0f);
                const Vec3 solid = glm::clamp(Vec3(color), Vec3(0), Vec3(1));
                below = Vec4(solid * alpha, alpha) + below * (1 - alpha);
            }
        }
    }

    void finish_group(TextElement& element, Layer& group, float pixels) const {
        if (const float light = element.Value("light", 0.0f); light > 0) illuminate(group, light, pixels);
        const auto outline = read_colors(element, "outline");
        if (outline.empty()) return;
        const float line = element.Value("width", 1.0f);
        if (!(line >= 0 && line <= 100)) element.Fail("the width of an outline goes from 0 to 100");
        surround(group, line * pixels, outline.front());
    }

    /// Rounds the group off: edges toward the upper left catch warm light, those opposite lie in shade.
    static void illuminate(Layer& group, float strength, float pixels) {
        constexpr float kSoft = 3.2f, kShift = 1.7f;  // units
        const Vec3 light(1, 0.95f, 0.8f), shade(0.13f, 0.06f, 0.1f);
        const int shift = std::max(1, static_cast<int>(kShift * pixels + 0.5f));
        Mask body = group.Body(shift);
        blur(body, kSoft * pixels);
        for (int y = group.used.top; y < group.used.bottom; ++y) {
            for (int x = group.used.left; x < group.used.right; ++x) {
                Vec4& pixel = group.Row(y)[x];
                if (pixel.a <= 0) continue;
                const float open = body(x + shift, y + shift) - body(x - shift, y - shift);
                const float share = std::min(std::abs(open) * strength, 1.0f);
                pixel = Vec4(glm::mix(Vec3(pixel), (open > 0 ? light : shade) * pixel.a, share), pixel.a);
            }
        }
    }

    /// A contour of even width around everything in the group.
    static void surround(Layer& group, float line, const Color& color) {
        const int reach = static_cast<int>(std::ceil(line)) + 1;
        const Mask body = group.Body(reach + 1);
        const int row = body.area.Width();
        // How far ahead in the mask, and what a full pixel lends there.
        std::vector<std::pair<int, float>> near;
        for (int y = -reach; y <= reach; ++y) {
            for (int x = -reach; x <= reach; ++x) {
                const float distance = std::sqrt(static_cast<float>(x * x + y * y));
                const float lent = std::clamp(line + 0.5f - distance, 0.0f, 1.0f);
                if (lent > 0) near.emplace_back(y * row + x, lent);
            }
        }
        Mask contour = body;
        for (int y = group.used.top; y < group.used.bottom; ++y) {
            const float* own = &body.pixels[body.Index(group.used.left, y)];
            float* out = &contour.pixels[body.Index(group.used.left, y)];
            for (int x = group.used.left; x < group.used.right; ++x, ++own, ++out) {
                // When no neighbour is less solid, one of them does more for any other pixel.
                if (std::min({own[-1], own[1], own[-row], own[row]}) >= *own) continue;
                for (const auto& [ahead, lent] : near) out[ahead] = std::max(out[ahead], lent * *own);
            }
        }
        group.used = group.Around(reach);
        for (int y = group.used.top; y < group.used.bottom; ++y) {
            for (int x = group.used.left; x < group.used.right; ++x) {
                Vec4& above = group.Row(y)[x];
                const float share = contour(x, y) * color.a * (1 - above.a);
                if (share > 0) above += Vec4(color.r, color.g, color.b, 1) * share;
            }
        }
    }

    const Sketchbook& book;
    int width, height;
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;
};

Sketchbook::Sketchbook(XmlNode atlas, const Palette& colors) : root(std::move(atlas)), palette(colors) {
    if (root.name != "Atlas") throw XmlError{root.line, "an atlas begins with <Atlas>"};
    TextElement element(root);
    scale = std::clamp(element.Value("scale", scale), 0.25f, 8.0f);
    element.CheckAllRead();
    for (const XmlNode& node : root.children) {
        if (!node.IsElement()) continue;
        if (node.name == "Include") {
            TextElement include(node);
            const std::string address = include.Value("atlas", std::string());
            include.CheckAllRead();
            included.push_back(Assets::LoadNow<XmlNode>(address));
            if (!included.back()) include.Fail("there is no atlas " + address);
            continue;
        }
        const std::string* name = node.Attribute("name");
        if (node.name != "Sprite" || !name) throw XmlError{node.line, "an atlas holds only <Sprite name>"};
        if (!sprites.emplace(*name, &node).second)
            throw XmlError{node.line, "a second sprite \"" + *name + "\""};
    }
    for (const auto& other : included)
        for (const XmlNode& node : other->children)
            if (const std::string* name = node.Attribute("name")) sprites.emplace(*name, &node);
}

std::shared_ptr<Sprite> Sketchbook::Draw(std::string_view name) const {
    const auto found = sprites.find(name);
    if (found == sprites.end()) throw XmlError{root.line, "there is no sprite \"" + std::string(name) + "\""};
    const XmlNode& node = *found->second;
    TextElement element(node);
    element.Text("name");
    const Vec2 size = element.Value("size", Vec2(32));
    if (!(size.x > 0 && size.y > 0 && size.x <= 1024 && size.y <= 1024))
        element.Fail("a sprite is up to 1024 units long");
    const Vec4 border = element.Size("border", Vec4(0));
    element.CheckAllRead();
    const int width = static_cast<int>(std::ceil(size.x * scale));
    const int height = static_cast<int>(std::ceil(size.y * scale));
    // On an empty sheet all of it is read, so a mistake shows now and not when somebody looks at the picture.
    Layer nothing(0, 0);
    const Transform whole{{scale, 0}, {0, scale}, {0, 0}};
    SketchPen(*this, 0, 0).DrawAll(node, whole, nothing);
    const auto paint = [book = shared_from_this(), &node, whole, width,
                        height](std::span<std::uint8_t> bytes) {
        Layer layer(width, height);
        SketchPen(*book, width, height).DrawAll(node, whole, layer);
        write_pixels(layer, bytes);
    };

    auto sprite = std::make_shared<Sprite>();
    sprite->texture = std::make_shared<Texture>(width, height, paint);
    sprite->area = {0, 0, static_cast<float>(width), static_cast<float>(height)};
    sprite->density = scale;
    sprite->border = Vec4(border.x, border.w, border.z, border.y) * scale;
    return sprite;
}

}  // namespace engine
