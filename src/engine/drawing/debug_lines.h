#pragma once

#include <span>

#include "engine/base/math.h"

/// Lines through the world that show developers what the game is thinking.
namespace engine::DebugLines {

enum class Behind { Hidden, Shown };  // what is behind solid things

struct Line {
    Vec3 from, to;
    Color color;
    float seconds;  // left to show it; 0 or less: only in this frame
    Behind behind;
};

void Reset();
void Add(const Line& line);
/// Those that the next picture shows.
std::span<const Line> All();

/// Called by the frame once the cameras have drawn.
void Age();

}  // namespace engine::DebugLines
