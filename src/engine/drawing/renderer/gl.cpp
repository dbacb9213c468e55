#include "engine/drawing/renderer/gl.h"

#include <string>

#include <SDL2/SDL.h>

#include "engine/base/log.h"

namespace engine::gl {
namespace {

std::string read_log(GLuint name, PFNGLGETSHADERINFOLOGPROC read) {
    char text[1024] = "";
    read(name, sizeof text, nullptr, text);
    const std::string_view lines = text;
    return std::string(lines.substr(0, lines.find('\n')));
}

GLuint compile(std::string_view label, GLenum stage, std::string_view text) {
    const GLuint shader = CreateShader(stage);
    const char* start = text.data();
    const auto length = static_cast<GLint>(text.size());
    ShaderSource(shader, 1, &start, &length);
    CompileShader(shader);
    GLint good = 0;
    GetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    log::Error("The graphics driver refuses the shader \"" + std::string(label) +
               "\", what needs it is not drawn: " + read_log(shader, GetShaderInfoLog));
    DeleteShader(shader);
    return 0;
}

}  // namespace

bool FindFunctions() {
    const char* missing = nullptr;
#define ENGINE_GL_FIND(name, type)                                                 \
    name = reinterpret_cast<PFNGL##type##PROC>(SDL_GL_GetProcAddress("gl" #name)); \
    if (!name) missing = "gl" #name;
    ENGINE_GL_FUNCTIONS(ENGINE_GL_FIND)
#undef ENGINE_GL_FIND
    if (missing) log::Error(std::string("The graphics driver lacks ") + missing);
    return !missing;
}

void Bind(int unit, GLuint texture) {
    ActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    BindTexture(GL_TEXTURE_2D, texture);
}

Program::Program(std::string_view label, std::string_view vertex, std::string_view fragment) {
    const GLuint vertex_stage = compile(label, GL_VERTEX_SHADER, vertex);
    const GLuint fragment_stage = vertex_stage ? compile(label, GL_FRAGMENT_SHADER, fragment) : 0;
    if (fragment_stage) {
        name = CreateProgram();
        AttachShader(name, vertex_stage);
        AttachShader(name, fragment_stage);
        LinkProgram(name);
        GLint good = 0;
        GetProgramiv(name, GL_LINK_STATUS, &good);
        if (!good) {
            log::Error("The graphics driver can't join the shader \"" + std::string(label) +
                       "\", what needs it is not drawn: " + read_log(name, GetProgramInfoLog));
            DeleteProgram(name);
            name = 0;
        }
        DeleteShader(fragment_stage);
    }
    if (vertex_stage) DeleteShader(vertex_stage);
}

Program::~Program() {
    if (name && DeleteProgram) DeleteProgram(name);
}

void Program::BindBlock(const char* block, GLuint place) const {
    const GLuint index = name ? GetUniformBlockIndex(name, block) : GL_INVALID_INDEX;
    if (index != GL_INVALID_INDEX) UniformBlockBinding(name, index, place);
}

}  // namespace engine::gl
