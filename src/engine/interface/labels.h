#pragma once

#include <span>
#include <string>

#include "engine/interface/font.h"

/// Plain texts over the finished picture, for developers. Each lasts one frame: components add theirs in the
/// step DrawOverlay.
namespace engine::Labels {

struct Label {
    Vec2 place;  // pixels from the upper left corner of the screen
    std::string text;
    Color color;
    Asset<Font> font;  // without one the label stays unseen
};

void Add(Label label);
/// Those of the last finished frame.
std::span<const Label> Shown();

/// Called by the frame only.
void Draw();

}  // namespace engine::Labels
