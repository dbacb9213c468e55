#include "platform/device.h"

#include <SDL2/SDL.h>
#include <sys/utsname.h>

#include <filesystem>
#include <fstream>

#include "engine/base/log.h"
#include "engine/drawing/renderer/gl.h"
#include "engine/drawing/window.h"
#include "engine/input/input.h"

namespace platform::Device {
namespace {

/// The rest of the first line that begins so; white space, colons, equal signs and quotes around it are left
/// out.
std::string line_of(const char* file, std::string_view start) {
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
        if (!line.starts_with(start)) continue;
        const auto first = line.find_first_not_of("\t :=\"", start.size());
        if (first == std::string::npos) return "";
        return line.substr(first, line.find_last_not_of("\t \"") + 1 - first);
    }
    return "";
}

void describe_graphics(DeviceInfo& info) {
    if (!engine::Window::IsOpen()) return;
    namespace gl = engine::gl;
    const auto text = [](GLenum name) {
        return std::string(reinterpret_cast<const char*>(gl::GetString(name)));
    };
    info.graphics_name = text(GL_RENDERER);
    info.graphics_vendor = text(GL_VENDOR);
    info.graphics_version = text(GL_VERSION);
    info.graphics_api = "OpenGL";
    gl::GetIntegerv(GL_MAX_TEXTURE_SIZE, &info.max_texture_size);
    gl::GetIntegerv(GL_MAX_DRAW_BUFFERS, &info.render_targets);
    info.texture_arrays = info.render_textures_3d = info.textures_3d = true;  // part of every OpenGL 3.3
    info.raw_shadow_depth = info.shadows = true;
    info.compute_shaders = SDL_GL_ExtensionSupported("GL_ARB_compute_shader");
    info.cubemap_arrays = SDL_GL_ExtensionSupported("GL_ARB_texture_cube_map_array");
    info.sparse_textures = SDL_GL_ExtensionSupported("GL_ARB_sparse_texture");
}

}  // namespace

DeviceInfo Describe() {
    DeviceInfo info;
    utsname system{};
    uname(&system);
    info.system = std::string(system.sysname) + " " + system.release;
    if (const std::string name = line_of("/etc/os-release", "PRETTY_NAME"); !name.empty())
        info.system = name + ", " + info.system;
    info.system_family = SDL_GetPlatform();
    info.processor = line_of("/proc/cpuinfo", "model name");
    if (info.processor.empty()) info.processor = system.machine;
    info.memory = SDL_GetSystemRAM();
    info.screen_width = static_cast<int>(ScreenSize().x);
    info.screen_height = static_cast<int>(ScreenSize().y);
    info.name = system.nodename;
    info.model = line_of("/sys/devices/virtual/dmi/id/product_name", "");
    info.type = "Desktop";
    info.vibration = engine::Input::HasPad();
    info.audio = SDL_WasInit(SDL_INIT_AUDIO) != 0;
    describe_graphics(info);
    return info;
}

std::string Locale() {
    SDL_Locale* const wanted = SDL_GetPreferredLocales();  // the most wanted first
    std::string locale;
    if (wanted && wanted->language) locale = wanted->language;
    if (wanted && wanted->language && wanted->country) locale += std::string("-") + wanted->country;
    SDL_free(wanted);
    return locale;
}

engine::Vec2 ScreenSize() {
    return engine::Vec2(engine::Window::Size());
}

std::string WritableFolder(std::string_view game) {
    char* const path = SDL_GetPrefPath(nullptr, std::string(game).c_str());
    if (!path) {
        const std::string here = std::filesystem::current_path().string();
        engine::log::Warning(std::string("There is no folder for the player's files (") + SDL_GetError() +
                             "); they go to " + here);
        return here;
    }
    std::string folder = path;
    SDL_free(path);
    folder.pop_back();  // the separator
    return folder;
}

}  // namespace platform::Device
