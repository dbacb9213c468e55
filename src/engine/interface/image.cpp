#include "engine/interface/image.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/quads.h"
#include "engine/interface/painter.h"
#include "engine/interface/sheet.h"
#include "engine/templates/fields.h"

namespace engine {

void Image::Describe(Fields& fields) {
    fields("sprite", sprite);
    fields("color", color);
    fields("material", material);
    fields("fill", fill);
    fields("fillAmount", fill_amount);
    fields("keepShape", keep_shape);
    fields("hits", hits);
}

void Image::SetSprite(Asset<Sprite> value) {
    sprite = std::move(value);
}

void Image::SetMaterial(Asset<Material> value) {
    material = std::move(value);
    own_material.reset();
}

Material& Image::OwnMaterial() {
    if (!own_material) own_material = std::make_unique<Material>(material ? *material : Material());
    return *own_material;
}

float Image::PreferredLength(int axis) {
    if (!sprite) return 0;
    return (axis == 0 ? sprite->area.width : sprite->area.height) / sprite->density;
}

Image::Source Image::source() const {
    if (texture) return {texture.get(), {0, 0, 1, 1}, {texture->Width(), texture->Height()}};
    if (!sprite) return {&Sheet::Picture(), {Sheet::White().x, Sheet::White().y, 0, 0}, Vec2(0)};
    const Vec2 size(sprite->area.width, sprite->area.height);
    if (const Sheet::Area* area = Sheet::FindSprite(sprite)) return {&Sheet::Picture(), area->uv, size};
    return {sprite->texture.get(), PartOfTexture(*sprite), size};
}

void Image::apply_material(Paint& paint, Color& tint) const {
    const Material* const used = own_material ? own_material.get() : material.get();
    if (!used) return;
    if (const auto own = used->colors.find("_Color"); own != used->colors.end())
        tint = Times(tint, own->second);
    if (const auto glow = used->colors.find("_EmissionColor"); glow != used->colors.end())
        paint.glow = glow->second;
    if (const auto number = used->numbers.find("uncovered");
        number != used->numbers.end() && number->second > 0)
        paint.look = BatchLook::Uncovered;
}

void Image::Draw(Painter& painter, const NodeState& state) {
    Rect place = Node().PlacedRect();
    const float amount = fill == Fill::Whole ? 1 : std::clamp(fill_amount, 0.0f, 1.0f);
    if (amount <= 0 || place.width <= 0 || place.height <= 0) return;

    auto [from, uv, size] = source();
    Paint paint(from);
    Color tint = Times(color, state.tint);
    apply_material(paint, tint);
    const std::uint32_t packed = Pack(tint);
    if (!texture && sprite && sprite->border != Vec4(0))
        return draw_frame(painter, place, uv, size, paint, packed);

    if (keep_shape && size.x > 0) {
        const float scale = std::min(place.width / size.x, place.height / size.y);
        const Vec2 room(place.width - size.x * scale, place.height - size.y * scale);
        place = {place.x + room.x / 2, place.y + room.y / 2, size.x * scale, size.y * scale};
    }
    if (fill == Fill::Radial && amount < 1) return draw_radial(painter, place, uv, paint, packed);
    if (fill == Fill::Horizontal) {
        place.width *= amount;
        uv.width *= amount;
    } else if (fill == Fill::Vertical) {
        place.height *= amount;
        uv.height *= amount;
    }
    painter.AddRect(TurnOf(Object()), place, uv, paint, packed);
}

void Image::draw_frame(Painter& painter, const Rect& place, const Rect& uv, Vec2 texture_size,
                       const Paint& paint, std::uint32_t packed) const {
    const Vec4 border = sprite->border / sprite->density;  // left, bottom, right, top
    // Corners of a frame that is too small for them shrink evenly.
    const float shrink = std::min({1.0f, place.width / std::max(border.x + border.z, 0.001f),
                                   place.height / std::max(border.y + border.w, 0.001f)});
    const Vec2 uv_unit(uv.width / texture_size.x, uv.height / texture_size.y);
    float right = place.x + place.width, top = place.y + place.height;
    if (fill == Fill::Horizontal) right = place.x + place.width * std::clamp(fill_amount, 0.0f, 1.0f);
    if (fill == Fill::Vertical) top = place.y + place.height * std::clamp(fill_amount, 0.0f, 1.0f);
    const float xs[] = {place.x, place.x + border.x * shrink, place.x + place.width - border.z * shrink,
                        place.x + place.width};
    const float ys[] = {place.y, place.y + border.y * shrink, place.y + place.height - border.w * shrink,
                        place.y + place.height};
    const float us[] = {uv.x, uv.x + sprite->border.x * uv_unit.x,
                        uv.x + uv.width - sprite->border.z * uv_unit.x, uv.x + uv.width};
    const float vs[] = {uv.y, uv.y + sprite->border.y * uv_unit.y,
                        uv.y + uv.height - sprite->border.w * uv_unit.y, uv.y + uv.height};
    const Turn turn = TurnOf(Object());
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            Rect part{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]};
            Rect part_uv{us[column], vs[row], us[column + 1] - us[column], vs[row + 1] - vs[row]};
            if (part.width <= 0 || part.height <= 0) continue;
            const float wide = std::clamp((right - part.x) / part.width, 0.0f, 1.0f);
            const float high = std::clamp((top - part.y) / part.height, 0.0f, 1.0f);
            if (wide <= 0 || high <= 0) continue;
            part.width *= wide;
            part_uv.width *= wide;
            part.height *= high;
            part_uv.height *= high;
            painter.AddRect(turn, part, part_uv, paint, packed);
        }
    }
}

void Image::draw_radial(Painter& painter, const Rect& place, const Rect& uv, const Paint& paint,
                        std::uint32_t packed) const {
    // Points on the edge of the unit square around the middle, clockwise from the top.
    const auto edge = [](float part) {
        const float angle = part * 6.2831853f;
        const Vec2 way(std::sin(angle), std::cos(angle));
        return way * 0.5f / std::max(std::abs(way.x), std::abs(way.y));
    };
    constexpr float kCorners[] = {0.125f, 0.375f, 0.625f, 0.875f};
    std::vector<Vec2> points{edge(0)};
    for (const float corner : kCorners)
        if (corner < fill_amount) points.push_back(edge(corner));
    points.push_back(edge(fill_amount));

    const Turn turn = TurnOf(Object());
    BatchVertex* to = painter.Add((points.size() - 1) * 3, paint);
    const auto vertex = [&](Vec2 p) {
        p += 0.5f;
        return BatchVertex{turn({place.x + p.x * place.width, place.y + p.y * place.height}),
                           {uv.x + p.x * uv.width, uv.y + p.y * uv.height},
                           packed};
    };
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        *to++ = vertex({0, 0});
        *to++ = vertex(points[i]);
        *to++ = vertex(points[i + 1]);
    }
}

}  // namespace engine
