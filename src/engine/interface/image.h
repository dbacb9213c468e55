#pragma once

#include <memory>

#include "engine/drawing/sprite.h"
#include "engine/interface/node_part.h"
#include "engine/models/material.h"

namespace engine {

struct Paint;

/// A picture in a node's rectangle: a sprite, a nine-part frame, a texture that changes while the game runs,
/// or without any of them plain colour.
class Image : public NodePart {
public:
    enum class Fill { Whole, Horizontal, Vertical, Radial };

    const Asset<Sprite>& GetSprite() const { return sprite; }
    void SetSprite(Asset<Sprite> value);
    /// For cameras' targets and pictures that code draws.
    void SetTexture(std::shared_ptr<const Texture> value) { texture = std::move(value); }
    Color GetColor() const { return color; }
    void SetColor(const Color& value) { color = value; }

    /// Its "_Color" tints, its "_EmissionColor" is added; with the number "uncovered" the colour shows where
    /// a texture of one channel is empty, as fog does over a map.
    void SetMaterial(Asset<Material> value);
    /// A private copy of the material, made for the first call.
    Material& OwnMaterial();
    void SetTakesHits(bool on) { hits = on; }

    /// How much of it shows, 0 to 1: from the left, from below, or clockwise from the top.
    float FillAmount() const { return fill_amount; }
    void SetFillAmount(float amount) { fill_amount = amount; }
    void SetFill(Fill value) { fill = value; }

    void Describe(Fields& fields) override;
    void Draw(Painter& painter, const NodeState& state) override;
    bool TakesHits() const override { return hits; }
    float PreferredLength(int axis) override;

private:
    struct Source {
        const Texture* picture;
        Rect uv;
        Vec2 size;  // in its pixels; 0 for plain colour
    };

    Source source() const;
    void apply_material(Paint& paint, Color& tint) const;
    void draw_frame(Painter& painter, const Rect& place, const Rect& uv, Vec2 texture_size,
                    const Paint& paint, std::uint32_t packed) const;
    void draw_radial(Painter& painter, const Rect& place, const Rect& uv, const Paint& paint,
                     std::uint32_t packed) const;

    Asset<Sprite> sprite;
    Asset<Material> material;
    std::unique_ptr<Material> own_material;
    std::shared_ptr<const Texture> texture;
    Color color;
    Fill fill = Fill::Whole;
    float fill_amount = 1;
    bool keep_shape = false;  // as large as fits without stretching it
    bool hits = true;
};

}  // namespace engine
