/*
 * Packs letters and small sprites into one texture, row by row, and remembers where each went. A
 * lookup that misses draws or checks the picture, calls make_room, copies the pixels with put and
 * only then records the area. When the texture is full everything is forgotten and the generation
 * goes up, so whoever keeps areas has to compare Generation. All functions share the one State.
 */
#include "engine/interface/sheet.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <unordered_map>

namespace engine::Sheet {
namespace {

constexpr int kWidth = 2048, kHeight = 2048;
constexpr int kLargestSprite = 320;  // pixels on a side
constexpr int kEdge = 3;             // pixels that a sprite at half its size mixes in

struct LetterKey {
    const Font* font;
    char32_t letter;
    int size, shift, outline;  // lengths in quarters of a pixel
    bool operator==(const LetterKey&) const = default;
};
struct HashLetter {
    // Equality compares every field, so a collision costs time but never yields a wrong letter.
    std::size_t operator()(const LetterKey& key) const {
        std::size_t hash = std::hash<const void*>()(key.font);
        for (const auto part : {static_cast<int>(key.letter), key.size, key.shift, key.outline})
            hash = hash * 1000003 + static_cast<std::size_t>(part);
        return hash;
    }
};

// The maps are keyed by bare addresses, and `held` owns the fonts and sprites behind them. The
// three are cleared together.
struct State {
    std::unique_ptr<Texture> texture;
    unsigned generation = 1;
    int x = 0, y = 0, row = 0;  // where the next area goes, and how high this row has become
    std::unordered_map<LetterKey, Area, HashLetter> letters;
    struct KnownSprite {
        Area area;
        unsigned version;  // of its texture
    };
    std::unordered_map<const Sprite*, KnownSprite> sprites;
    // Held, so that no other one gets an address that is known here.
    std::unordered_map<const void*, std::shared_ptr<const void>> held;
};

State& state() {
    static State only;
    return only;
}

/// Copies pixels with an edge around them, so that neighbours never shine through. `pixel(x, y)` gives the
/// four bytes; it is asked for those of the edge too.
template <class Pixel>
Area put(int width, int height, Pixel pixel) {
    State& all = state();
    // The edge on both sides is part of the width: after the white area has taken 8 by 8, a
    // picture of 20 by 30 takes 26 by 36, starts at pixel (11, 3) and moves x on to 34. The height
    // is not checked here, so make_room has to come first.
    if (all.x + width + 2 * kEdge > kWidth) {
        all.x = 0;
        all.y += all.row;
        all.row = 0;
    }
    const int left = all.x + kEdge, low = all.y + kEdge;
    const auto bytes = all.texture->EditRows(all.y, height + 2 * kEdge);
    for (int y = -kEdge; y < height + kEdge; ++y)
        for (int x = -kEdge; x < width + kEdge; ++x)
            std::memcpy(&bytes[4 * static_cast<std::size_t>((low + y) * kWidth + left + x)],
                        pixel(x, y).data(), 4);
    all.x += width + 2 * kEdge;
    all.row = std::max(all.row, height + 2 * kEdge);
    const Vec2 size(static_cast<float>(width), static_cast<float>(height));
    return {{static_cast<float>(left) / kWidth, static_cast<float>(low) / kHeight, size.x / kWidth,
             size.y / kHeight},
            size,
            {0, 0}};
}

void begin() {
    State& all = state();
    if (!all.texture) {
        all.texture = std::make_unique<Texture>(kWidth, kHeight);
        all.texture->halves_once = true;
    }
    all.letters.clear();
    all.sprites.clear();
    all.held.clear();
    all.x = all.y = all.row = 0;
    // Has to be the first area, since White relies on its fixed place. The texture itself is kept
    // and filled again.
    put(2, 2, [](int, int) { return std::array<std::uint8_t, 4>{255, 255, 255, 255}; });
}

/// Begins anew when so large a picture does not fit any more.
void make_room(int width, int height) {
    State& all = state();
    // Uses the same test for a full row as put, so both agree on where the picture will go.
    const int next_row = all.x + width + 2 * kEdge > kWidth ? all.y + all.row : all.y;
    if (all.texture && next_row + height + 2 * kEdge <= kHeight) return;
    // The first texture voids nothing, so only a restart raises the number.
    if (all.texture) ++all.generation;
    begin();
}

}  // namespace

void Reset() {
    const unsigned generation = state().generation;
    state() = State();
    // The count goes on instead of returning to 1; otherwise areas kept from before could pass as
    // current.
    state().generation = generation + 1;
}

const Texture& Picture() {
    // Starting here as well means that White has its pixels even if no letter was ever asked for.
    if (!state().texture) begin();
    return *state().texture;
}

unsigned Generation() {
    return state().generation;
}

Vec2 White() {
    // The area begins at pixel 3 and is 2 wide, so 4 is the border between its pixels, with white
    // all around.
    return {(kEdge + 1.0f) / kWidth, (kEdge + 1.0f) / kHeight};
}

const Area& FindLetter(const std::shared_ptr<const Font>& font, char32_t letter, float pixels, int shift,
                       float outline) {
    // Sizes are rounded to quarters: 12.1 and 12.0 pixels both become 48 and share the picture of
    // whichever was asked for first.
    const LetterKey key{font.get(), letter, static_cast<int>(std::lround(pixels * 4)), shift,
                        static_cast<int>(std::lround(outline * 4))};
    if (const auto found = state().letters.find(key); found != state().letters.end()) return found->second;
    const Font::Picture picture = font->Draw(letter, pixels, static_cast<float>(shift) / 4, outline);
    if (picture.width + 2 * kEdge > kWidth || picture.height + 2 * kEdge > kHeight)
        return state().letters[key];
    make_room(picture.width, picture.height);
    Area area = put(picture.width, picture.height, [&](int x, int y) {
        const bool inside = x >= 0 && y >= 0 && x < picture.width && y < picture.height;
        const std::uint8_t alpha = inside ? picture.rows[static_cast<std::size_t>(y * picture.width + x)] : 0;
        // Colour stays white and only alpha carries the shape, so the letter can be tinted with
        // any colour.
        return std::array<std::uint8_t, 4>{255, 255, 255, alpha};
    });
    area.offset = picture.offset;
    // Must follow make_room, which may empty `held` and the maps. The returned reference points
    // into the map and lasts until the sheet begins anew.
    state().held[font.get()] = font;
    return state().letters[key] = area;
}

const Area* FindSprite(const std::shared_ptr<const Sprite>& sprite) {
    // A known sprite whose texture has changed since gives null from then on, until the sheet
    // begins anew and it is copied afresh.
    if (const auto found = state().sprites.find(sprite.get()); found != state().sprites.end())
        return found->second.version == sprite->texture->Version() ? &found->second.area : nullptr;
    const int width = static_cast<int>(sprite->area.width), height = static_cast<int>(sprite->area.height);
    if (width < 1 || height < 1 || width > kLargestSprite || height > kLargestSprite ||
        sprite->texture->GetKind() != Texture::Kind::Color)
        return nullptr;
    make_room(width, height);
    const Texture& from = *sprite->texture;
    const int left = static_cast<int>(sprite->area.x), low = static_cast<int>(sprite->area.y);
    const Area area = put(width, height, [&](int x, int y) {
        // Outside the sprite its nearest border pixel is repeated, so mixing at the rim meets the
        // sprite's own colour: x = -3 reads column 0.
        x = left + std::clamp(x, 0, width - 1);
        y = low + std::clamp(y, 0, height - 1);
        std::array<std::uint8_t, 4> pixel;
        std::memcpy(pixel.data(), &from.Pixels()[4 * static_cast<std::size_t>(y * from.Width() + x)], 4);
        return pixel;
    });
    state().held[sprite.get()] = sprite;
    return &(state().sprites[sprite.get()] = {area, from.Version()}).area;
}

}  // namespace engine::Sheet
