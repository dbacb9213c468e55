#pragma once

#include <cstdint>

/// How a fighter goes; each has a speed of its own.
enum class MovementMode : std::int32_t { Walk, Run, Blocking, Unknown };
