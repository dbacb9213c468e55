#include "engine/drawing/renderer/enlarger.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/drawing/renderer/shaders.h"

namespace engine {
namespace {

constexpr unsigned kShifts = 16;  // pictures until the same places within a pixel come again

/// Spreads the numbers from 1 evenly between 0 and 1, wherever one stops.
float spread_out(unsigned number, unsigned base) {
    float sum = 0, share = 1;
    for (; number > 0; number /= base) {
        share /= static_cast<float>(base);
        sum += share * static_cast<float>(number % base);
    }
    return sum;
}

}  // namespace

Enlarger::Enlarger(glm::ivec2 small, glm::ivec2 large)
    : small_size(small), pictures{{large, GL_RGBA8}, {large, GL_RGBA8}} {}

Vec2 Enlarger::Shift() const {
    const unsigned number = count % kShifts + 1;
    return Vec2(spread_out(number, 2), spread_out(number, 3)) - 0.5f;
}

Mat4 Enlarger::Shifted(const Mat4& view) const {
    return glm::translate(Mat4(1), Vec3(2.0f * Shift() / Vec2(small_size), 0)) * view;
}

std::vector<Vec4> Enlarger::Remember(const Shape* shape, std::span<const Vec4> poses) {
    Shown& last = shown[shape];
    const bool is_known = last.in == count && last.poses.size() == poses.size();
    last.in = count + 1;
    std::vector<Vec4> before = std::exchange(last.poses, {poses.begin(), poses.end()});
    return is_known ? before : last.poses;
}

void Enlarger::Enlarge(const EnlargerShader& shader, const gl::TextureName& small,
                       const gl::TextureName& ways, const Mat4& view, const gl::TextureName& into) {
    if (!shader.program) return;
    const DrawTarget &now = pictures[count % 2], &before = pictures[(count + 1) % 2];
    now.DrawInto(into);
    shader.program.Use();
    gl::Uniform3f(shader.shift, Shift().x, Shift().y, count == 0 ? 1.0f : 0.0f);
    gl::Bind(0, small.Name());
    gl::Bind(1, ways.Name());
    gl::Bind(2, before.color.Name());
    gl::DrawArrays(GL_TRIANGLES, 0, 3);
    last_view = view;
    ++count;
    std::erase_if(shown, [&](const auto& entry) { return entry.second.in != count; });
}

EnlargerShader::EnlargerShader()
    : program("enlarged picture", shaders::kScreenVertex, shaders::kEnlargeFragment),
      shift(program.Place("shift")) {
    if (!program) return;
    program.Use();
    gl::Uniform1i(program.Place("ways"), 1);
    gl::Uniform1i(program.Place("before"), 2);
}

}  // namespace engine
