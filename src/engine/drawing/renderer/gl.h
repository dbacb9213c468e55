#pragma once

#include <cstddef>
#include <span>
#include <string_view>
#include <utility>

#include <GL/glcorearb.h>

#include "engine/drawing/texture.h"

/// The OpenGL 3.3 functions in use, found when the window opens, and owners for what lives on the card.
namespace engine::gl {

#define ENGINE_GL_FUNCTIONS(F)                                        \
    F(ActiveTexture, ACTIVETEXTURE)                                   \
    F(AttachShader, ATTACHSHADER)                                     \
    F(BindBuffer, BINDBUFFER)                                         \
    F(BindBufferBase, BINDBUFFERBASE)                                 \
    F(BindFramebuffer, BINDFRAMEBUFFER)                               \
    F(BindRenderbuffer, BINDRENDERBUFFER)                             \
    F(BindTexture, BINDTEXTURE)                                       \
    F(BindVertexArray, BINDVERTEXARRAY)                               \
    F(BlendFunc, BLENDFUNC)                                           \
    F(BlendFuncSeparate, BLENDFUNCSEPARATE)                           \
    F(BlitFramebuffer, BLITFRAMEBUFFER)                               \
    F(BufferData, BUFFERDATA)                                         \
    F(Clear, CLEAR)                                                   \
    F(ClearColor, CLEARCOLOR)                                         \
    F(ColorMaski, COLORMASKI)                                         \
    F(CompileShader, COMPILESHADER)                                   \
    F(CreateProgram, CREATEPROGRAM)                                   \
    F(CreateShader, CREATESHADER)                                     \
    F(DeleteBuffers, DELETEBUFFERS)                                   \
    F(DeleteFramebuffers, DELETEFRAMEBUFFERS)                         \
    F(DeleteProgram, DELETEPROGRAM)                                   \
    F(DeleteRenderbuffers, DELETERENDERBUFFERS)                       \
    F(DeleteShader, DELETESHADER)                                     \
    F(DeleteTextures, DELETETEXTURES)                                 \
    F(DeleteVertexArrays, DELETEVERTEXARRAYS)                         \
    F(DepthMask, DEPTHMASK)                                           \
    F(Disable, DISABLE)                                               \
    F(DrawArrays, DRAWARRAYS)                                         \
    F(DrawBuffer, DRAWBUFFER)                                         \
    F(DrawElementsInstanced, DRAWELEMENTSINSTANCED)                   \
    F(DrawBuffers, DRAWBUFFERS)                                       \
    F(Enable, ENABLE)                                                 \
    F(EnableVertexAttribArray, ENABLEVERTEXATTRIBARRAY)               \
    F(Finish, FINISH)                                                 \
    F(Flush, FLUSH)                                                   \
    F(FramebufferRenderbuffer, FRAMEBUFFERRENDERBUFFER)               \
    F(FramebufferTexture2D, FRAMEBUFFERTEXTURE2D)                     \
    F(FrontFace, FRONTFACE)                                           \
    F(GenBuffers, GENBUFFERS)                                         \
    F(GenFramebuffers, GENFRAMEBUFFERS)                               \
    F(GenRenderbuffers, GENRENDERBUFFERS)                             \
    F(GenTextures, GENTEXTURES)                                       \
    F(GenVertexArrays, GENVERTEXARRAYS)                               \
    F(GenerateMipmap, GENERATEMIPMAP)                                 \
    F(GetIntegerv, GETINTEGERV)                                       \
    F(GetProgramInfoLog, GETPROGRAMINFOLOG)                           \
    F(GetProgramiv, GETPROGRAMIV)                                     \
    F(GetShaderInfoLog, GETSHADERINFOLOG)                             \
    F(GetShaderiv, GETSHADERIV)                                       \
    F(GetString, GETSTRING)                                           \
    F(GetUniformBlockIndex, GETUNIFORMBLOCKINDEX)                     \
    F(GetUniformLocation, GETUNIFORMLOCATION)                         \
    F(LinkProgram, LINKPROGRAM)                                       \
    F(PixelStorei, PIXELSTOREI)                                       \
    F(ReadBuffer, READBUFFER)                                         \
    F(ReadPixels, READPIXELS)                                         \
    F(RenderbufferStorageMultisample, RENDERBUFFERSTORAGEMULTISAMPLE) \
    F(Scissor, SCISSOR)                                               \
    F(ShaderSource, SHADERSOURCE)                                     \
    F(TexBuffer, TEXBUFFER)                                           \
    F(TexImage2D, TEXIMAGE2D)                                         \
    F(TexParameteri, TEXPARAMETERI)                                   \
    F(TexSubImage2D, TEXSUBIMAGE2D)                                   \
    F(Uniform1f, UNIFORM1F)                                           \
    F(Uniform1i, UNIFORM1I)                                           \
    F(Uniform2f, UNIFORM2F)                                           \
    F(Uniform2fv, UNIFORM2FV)                                         \
    F(Uniform3f, UNIFORM3F)                                           \
    F(Uniform3i, UNIFORM3I)                                           \
    F(Uniform4f, UNIFORM4F)                                           \
    F(Uniform4fv, UNIFORM4FV)                                         \
    F(UniformBlockBinding, UNIFORMBLOCKBINDING)                       \
    F(UniformMatrix4fv, UNIFORMMATRIX4FV)                             \
    F(UseProgram, USEPROGRAM)                                         \
    F(VertexAttribIPointer, VERTEXATTRIBIPOINTER)                     \
    F(VertexAttribPointer, VERTEXATTRIBPOINTER)                       \
    F(Viewport, VIEWPORT)

#define ENGINE_GL_DECLARE(name, type) inline PFNGL##type##PROC name = nullptr;
ENGINE_GL_FUNCTIONS(ENGINE_GL_DECLARE)
#undef ENGINE_GL_DECLARE

/// Needs a current context; false when it lacks a function, which is logged.
bool FindFunctions();

/// Owns one thing on the card. `Kind` says how such things are made and deleted.
template <class Kind>
class Owned {
public:
    Owned() = default;
    Owned(Owned&& other) noexcept : name(std::exchange(other.name, 0)) {}
    Owned& operator=(Owned&& other) noexcept {
        std::swap(name, other.name);
        return *this;
    }
    ~Owned() { Release(); }
    void Release() {
        if (name && Kind::Delete()) Kind::Delete()(1, &name);
        name = 0;
    }

    /// Makes it at the first call.
    GLuint Name() const {
        if (!name) Kind::Generate()(1, &name);
        return name;
    }
    explicit operator bool() const { return name != 0; }

private:
    mutable GLuint name = 0;
};

#define ENGINE_GL_OWNED(kind)                            \
    struct kind##Kind {                                  \
        static auto Generate() { return Gen##kind##s; }  \
        static auto Delete() { return Delete##kind##s; } \
    };                                                   \
    using kind = Owned<kind##Kind>;
ENGINE_GL_OWNED(Buffer)
ENGINE_GL_OWNED(Framebuffer)
ENGINE_GL_OWNED(Renderbuffer)
ENGINE_GL_OWNED(VertexArray)
#undef ENGINE_GL_OWNED
struct TextureKind {
    static auto Generate() { return GenTextures; }
    static auto Delete() { return DeleteTextures; }
};
using TextureName = Owned<TextureKind>;

/// Shows a texture to the shaders at this place.
void Bind(int unit, GLuint texture);

/// What an attribute's place in a vertex is written as.
inline const void* Offset(std::size_t bytes) {
    return reinterpret_cast<const void*>(bytes);
}

/// New content for every frame.
template <class T>
void Fill(GLenum target, const Buffer& buffer, std::span<const T> content) {
    BindBuffer(target, buffer.Name());
    BufferData(target, static_cast<GLsizeiptr>(content.size_bytes()), content.data(), GL_STREAM_DRAW);
}

/// A shader program. One that the driver refuses is logged once, and what needs it isn't drawn.
class Program {
public:
    Program() = default;
    Program(std::string_view label, std::string_view vertex, std::string_view fragment);
    Program(Program&& other) noexcept : name(std::exchange(other.name, 0)) {}
    Program& operator=(Program&& other) noexcept {
        std::swap(name, other.name);
        return *this;
    }
    ~Program();

    explicit operator bool() const { return name != 0; }
    void Use() const { UseProgram(name); }
    /// -1 when it is not used.
    GLint Place(const char* uniform) const { return name ? GetUniformLocation(name, uniform) : -1; }
    void BindBlock(const char* block, GLuint place) const;

private:
    GLuint name = 0;
};

}  // namespace engine::gl
