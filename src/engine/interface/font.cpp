#include "engine/interface/font.h"

#include <cmath>
#include <cstring>
#include <stdexcept>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace engine {

struct Font::Face {
    std::string file;              // read from as long as the face lives
    FT_Library library = nullptr;  // its own, since fonts load on several threads
    FT_Face face = nullptr;
    FT_Stroker stroker = nullptr;
    float units = 1;

    ~Face() {
        if (stroker) FT_Stroker_Done(stroker);
        if (library) FT_Done_FreeType(library);
    }
};

Font::Font(std::string file) : face(std::make_unique<Face>()) {
    face->file = std::move(file);
    const auto* bytes = reinterpret_cast<const FT_Byte*>(face->file.data());
    if (FT_Init_FreeType(&face->library) ||
        FT_New_Memory_Face(face->library, bytes, static_cast<FT_Long>(face->file.size()), 0, &face->face) ||
        FT_Stroker_New(face->library, &face->stroker) || !FT_IS_SCALABLE(face->face))
        throw std::runtime_error("not a font that can be scaled");
    face->units = face->face->units_per_EM;
    ascent = static_cast<float>(face->face->ascender) / face->units;
    descent = static_cast<float>(-face->face->descender) / face->units;
    line_height = static_cast<float>(face->face->height) / face->units;
}

Font::~Font() = default;

float Font::Advance(char32_t letter) const {
    const auto [entry, is_new] = advances.try_emplace(letter, 0.0f);
    if (is_new && !FT_Load_Char(face->face, letter, FT_LOAD_NO_SCALE))
        entry->second = static_cast<float>(face->face->glyph->advance.x) / face->units;
    return entry->second;
}

float Font::Kerning(char32_t left, char32_t right) const {
    if (!FT_HAS_KERNING(face->face)) return 0;
    FT_Vector way{};
    FT_Get_Kerning(face->face, FT_Get_Char_Index(face->face, left), FT_Get_Char_Index(face->face, right),
                   FT_KERNING_UNSCALED, &way);
    return static_cast<float>(way.x) / face->units;
}

Font::Picture Font::Draw(char32_t letter, float pixels, float shift, float outline) const {
    Picture picture;
    FT_Glyph glyph = nullptr;
    if (FT_Set_Char_Size(face->face, 0, std::lround(pixels * 64), 72, 72) ||
        FT_Load_Char(face->face, letter, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) ||
        FT_Get_Glyph(face->face->glyph, &glyph))
        return picture;
    if (outline > 0) {
        FT_Stroker_Set(face->stroker, std::lround(outline * 64), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, face->stroker, false, true);
    }
    FT_Vector origin{std::lround(shift * 64), 0};
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &origin, true)) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        picture.width = static_cast<int>(bitmap.width);
        picture.height = static_cast<int>(bitmap.rows);
        picture.offset = {drawn->left, drawn->top - picture.height};
        picture.rows.resize(static_cast<std::size_t>(bitmap.width) * bitmap.rows);
        for (unsigned row = 0; row < bitmap.rows; ++row)
            std::memcpy(&picture.rows[(bitmap.rows - 1 - row) * bitmap.width],
                        bitmap.buffer + static_cast<std::ptrdiff_t>(row) * bitmap.pitch, bitmap.width);
    }
    FT_Done_Glyph(glyph);
    return picture;
}

}  // namespace engine
