#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/math.h"

namespace engine {

/// A typeface: how much room its letters take, and their pictures at any size.
/// Once loaded it belongs to the main thread.
class Font {
public:
    /// Throws when the bytes are no font.
    explicit Font(std::string file);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    // All lengths are parts of the font's size.
    float Ascent() const { return ascent; }
    float Descent() const { return descent; }  // below the line, positive
    float LineHeight() const { return line_height; }
    float Advance(char32_t letter) const;
    float Kerning(char32_t left, char32_t right) const;

    struct Picture {
        int width = 0, height = 0;
        Vec2 offset{0};                   // its lower left corner from the letter's start on the line
        std::vector<unsigned char> rows;  // coverage, the lowest row first
    };
    /// `shift` moves it right by a part of a pixel. With an outline it is that much fatter all around.
    Picture Draw(char32_t letter, float pixels, float shift, float outline) const;

private:
    struct Face;
    std::unique_ptr<Face> face;
    float ascent = 0, descent = 0, line_height = 0;
    mutable std::unordered_map<char32_t, float> advances;
};

template <>
struct AssetKind<Font> {
    static constexpr std::string_view kExtensions[] = {".ttf", ".otf", ".woff"};
    static std::shared_ptr<Font> Read(const AssetFile& file) { return std::make_shared<Font>(file.Read()); }
};

}  // namespace engine
