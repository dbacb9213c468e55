#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/base/math.h"

namespace engine {

/// A picture that surfaces, sprites and the interface show. Its pixels live here and may be edited while the
/// game runs; the graphics card gets them at the next use. Works without a display.
class Texture {
public:
    enum class Kind {
        Color,     // bytes red, green, blue, alpha
        Coverage,  // one byte: glyphs, masks
        Target     // a camera draws into it; it has no pixels here
    };

    using Painter = std::function<void(std::span<std::uint8_t> pixels)>;

    Texture(int width_, int height_, Kind kind_ = Kind::Color);
    /// Of colours, and empty until somebody first looks at its pixels: then they are painted, on that thread.
    Texture(int width_, int height_, Painter painter_);
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    /// From the content of a PNG or JPEG file. Null when it can't be read. May be called from any thread.
    static std::shared_ptr<Texture> Decode(std::span<const std::byte> file);

    int Width() const { return width; }
    int Height() const { return height; }
    Kind GetKind() const { return kind; }

    /// Row by row, starting with the lowest.
    std::span<const std::uint8_t> Pixels() const {
        if (painter) std::call_once(painted, [this] { paint(); });
        return pixels;
    }
    /// Grows with each change.
    unsigned Version() const { return version; }
    /// The same for changing them; calling it announces a change.
    std::span<std::uint8_t> Edit() { return EditRows(0, height); }
    /// Still all pixels, but only these rows will change: large pictures get to the card much faster.
    std::span<std::uint8_t> EditRows(int first, int count) {
        Pixels();
        ++version;
        changed_from = std::min(changed_from, first);
        changed_to = std::max(changed_to, first + count);
        return pixels;
    }

    /// Enlarged pixels stay square.
    bool sharp = false;
    /// Coordinates beyond the edge start again at the other side.
    bool repeats = false;
    /// Shown small, it comes from a copy of half its size and from none that is smaller still: that would mix
    /// what lies side by side.
    bool halves_once = false;

private:
    friend class Uploads;

    void paint() const;

    int width, height;
    Kind kind;
    const Painter painter;  // null when the pixels are there from the beginning
    mutable std::once_flag painted;
    mutable std::vector<std::uint8_t> pixels;
    unsigned version = 1;
    // Rows that the card's copy lacks.
    mutable int changed_from = 0, changed_to = 0;
    std::shared_ptr<const char> life = std::make_shared<const char>();  // tells the card's copy when to go
};

/// A part of a texture, as an atlas names it.
struct Sprite {
    std::shared_ptr<const Texture> texture;
    Rect area;                // in pixels of the texture
    Vec4 border{0, 0, 0, 0};  // left, bottom, right, top: what a nine-part frame does not stretch
    float density = 1;        // pixels for each unit of the interface
};

}  // namespace engine
