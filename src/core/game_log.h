#pragma once

#include <string>
#include <string_view>

/// What the log tells of the machine.
struct DeviceInfo {
    std::string system, system_family;
    std::string processor;
    std::string graphics_name, graphics_vendor, graphics_version, graphics_api;
    int memory = 0, graphics_memory = 0;  // megabytes
    int screen_width = 0, screen_height = 0;
    int max_texture_size = 0, render_targets = 0;
    bool texture_arrays = false, render_textures_3d = false, textures_3d = false, compute_shaders = false,
         cubemap_arrays = false, raw_shadow_depth = false, shadows = false, sparse_textures = false;
    std::string name, model, type;
    bool vibration = false, motion_vectors = false, gyroscope = false, accelerometer = false, audio = false;
};

/// The log of this run, an HTML file beside the save game. Every line is on disk when the call returns; a
/// line that can't be written is lost in silence. Nothing is logged before `FileSystem::Init`. Any thread may
/// log.
///
/// Lines begin with the class and the operation: "AIBase::SetBehavior: can't set behaviour ".
namespace GameLog {

void Reset();

void Message(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);

/// For the head of the log, so before `FileSystem::Init`.
void SetDevice(DeviceInfo device);

/// From here on the engine's lines land in this log.
void TakeEngineLines();

}  // namespace GameLog
