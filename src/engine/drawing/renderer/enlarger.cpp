#include "engine/drawing/renderer/enlarger.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/drawing/renderer/shaders.h"

namespace engine {
namespace {

constexpr unsigned kShifts = 16;  // pictures until the same places within a pixel come again
constexpr std::size_t kMostWays = 128;

/// Spreads the numbers from 1 evenly between 0 and 1, wherever one stops.
float spread_out(unsigned number, unsigned base) {
    float sum = 0, share = 1;
    for (; number > 0; number /= base) {
        share /= static_cast<float>(base);
        sum += share * static_cast<float>(number % base);
    }
    return sum;
}

/// As a share of the picture.
Vec2 place_in(const Mat4& view, Vec3 place) {
    const Vec4 point = view * Vec4(place, 1);
    return Vec2(point) / std::max(point.w, 0.1f) * 0.5f;
}

}  // namespace

Enlarger::Enlarger(glm::ivec2 small, glm::ivec2 large)
    : small_size(small), pictures{{large, GL_RGBA8}, {large, GL_RGBA8}} {}

Vec2 Enlarger::shift() const {
    const unsigned number = count % kShifts + 1;
    return Vec2(spread_out(number, 2), spread_out(number, 3)) - 0.5f;
}

Mat4 Enlarger::Shifted(const Mat4& view) const {
    return glm::translate(Mat4(1), Vec3(2.0f * shift() / Vec2(small_size), 0)) * view;
}

int Enlarger::Follow(Vec3 from, Vec3 to, const Mat4& view) {
    if (ways.size() + 1 >= kMostWays) return 0;
    ways.push_back(place_in(last_view, from) - place_in(view, to));
    return static_cast<int>(ways.size());
}

void Enlarger::Enlarge(const EnlargerShader& shader, const gl::TextureName& small,
                       const gl::TextureName& depths, const Mat4& view, const gl::TextureName& into) {
    if (!shader.program) return;
    const DrawTarget &now = pictures[count % 2], &before = pictures[(count + 1) % 2];
    now.DrawInto(into);
    shader.program.Use();
    const Mat4 back(glm::dmat4(last_view) * glm::inverse(glm::dmat4(view)));
    gl::UniformMatrix4fv(shader.back, 1, GL_FALSE, &back[0][0]);
    gl::Uniform3f(shader.shift, shift().x, shift().y, count == 0 ? 1.0f : 0.0f);
    if (!ways.empty()) gl::Uniform2fv(shader.ways, static_cast<GLsizei>(ways.size()), &ways[0].x);
    gl::Bind(0, small.Name());
    gl::Bind(1, depths.Name());
    gl::Bind(2, before.color.Name());
    gl::DrawArrays(GL_TRIANGLES, 0, 3);
    last_view = view;
    ways.clear();
    ++count;
}

EnlargerShader::EnlargerShader()
    : program("enlarged picture", shaders::kScreenVertex, shaders::kEnlargeFragment),
      back(program.Place("back")),
      shift(program.Place("shift")),
      ways(program.Place("ways")) {
    if (!program) return;
    program.Use();
    gl::Uniform1i(program.Place("depths"), 1);
    gl::Uniform1i(program.Place("before"), 2);
}

}  // namespace engine
