#pragma once

#include <string>
#include <string_view>

#include "engine/base/math.h"

/// The machine that the game runs on.
namespace platform {

/// What the log tells of it.
struct DeviceInfo {
    std::string system, system_family;
    std::string processor;
    std::string graphics_name, graphics_vendor, graphics_version, graphics_api;
    int memory = 0;  // megabytes
    int screen_width = 0, screen_height = 0;
    int max_texture_size = 0, render_targets = 0;
    bool texture_arrays = false, render_textures_3d = false, textures_3d = false, compute_shaders = false,
         cubemap_arrays = false, raw_shadow_depth = false, shadows = false, sparse_textures = false;
    std::string name, model, type;
    bool vibration = false, motion_vectors = false, gyroscope = false, accelerometer = false, audio = false;
};

namespace Device {

/// Complete once window and sound are open.
DeviceInfo Describe();

/// The player's language and his country if it is known, "pt-BR".
std::string Locale();

/// In pixels, and how many of them count as an inch.
engine::Vec2 ScreenSize();
inline constexpr float kDensity = 96;

/// The folder for what this game keeps for the player. It exists.
std::string WritableFolder(std::string_view game);

}  // namespace Device
}  // namespace platform
