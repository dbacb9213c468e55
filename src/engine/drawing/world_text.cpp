#include "engine/drawing/world_text.h"

#include "engine/interface/sheet.h"
#include "engine/templates/fields.h"

namespace engine {
namespace {

constexpr float kPixels = 48;  // of a letter's picture, enough for what stands a few metres away

}  // namespace

void WorldText::SetContent(std::string_view text) {
    content = text;
    parsed = ColoredText::Parse(content);
}

void WorldText::Describe(Fields& fields) {
    std::string text = content;
    fields("text", text);
    SetContent(text);
    fields("height", height);
    fields("color", color);
    fields("outlineColor", outlineColor);
    fields("outlineWidth", outlineWidth);
    fields("font", font);
}

const Texture* WorldText::GetTexture() const {
    return &Sheet::Picture();
}

void WorldText::AddTriangles(const Eye& eye, std::vector<QuadVertex>& triangles) const {
    if (!font || parsed.letters.empty()) return;
    const TextLayout layout =
        TextLayout::Arrange(parsed, *font, {.size = kPixels, .align = At::Center, .wrap = false}, Vec2(0));
    const float pixel = height * Object().Scale().y / kPixels;
    const Vec3 right = eye.right * pixel, up = eye.up * pixel;
    const auto add = [&](const TextLayout::Letter& letter, float outline, const Color& shown) {
        const Sheet::Area& area = Sheet::FindLetter(font, letter.letter, kPixels, 0, outline);
        const Vec2 corner = letter.place + area.offset;
        AddQuad(triangles, Object().Position() + right * corner.x + up * corner.y, right * area.size.x,
                up * area.size.y, area.uv, Pack(shown), {1, 0});
    };
    if (outlineWidth > 0)
        for (const auto& letter : layout.letters)
            add(letter, outlineWidth * kPixels,
                {outlineColor.r, outlineColor.g, outlineColor.b, outlineColor.a * color.a});
    for (const auto& letter : layout.letters) {
        Color shown = letter.color < 0 ? color : parsed.colors[static_cast<std::size_t>(letter.color)];
        if (letter.color >= 0) shown.a *= color.a;  // a text fades as a whole
        add(letter, 0, shown);
    }
}

}  // namespace engine
