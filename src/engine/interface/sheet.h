#pragma once

#include <memory>

#include "engine/base/math.h"
#include "engine/drawing/texture.h"
#include "engine/interface/font.h"

/// One texture that holds every letter and every small sprite on the screen, so that a whole window is one
/// batch.
namespace engine::Sheet {

struct Area {
    Rect uv;
    Vec2 size{0};    // in pixels
    Vec2 offset{0};  // of letters: as in Font::Picture
};

void Reset();
const Texture& Picture();
/// Areas found earlier are void once this has changed: the sheet was full and has begun anew.
unsigned Generation();

/// A letter, moved right by `shift` quarters of a pixel.
const Area& FindLetter(const std::shared_ptr<const Font>& font, char32_t letter, float pixels, int shift,
                       float outline);
/// Null when the sprite is too large for the sheet, or one that changes while the game runs.
const Area* FindSprite(const std::shared_ptr<const Sprite>& sprite);
/// The middle of a white area, for plain colours.
Vec2 White();

}  // namespace engine::Sheet
