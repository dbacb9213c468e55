/*
 * Gathers triangles in one vertex list, divided into runs of equal paint and clip, which Finish
 * turns into batches. The batches point into that list, so they hold only until it changes.
 */
#include "engine/interface/painter.h"

namespace engine {

Turn TurnOf(const SceneObject& object) {
    const Mat4& world = object.WorldMatrix();
    return {Vec2(world[0]), Vec2(world[1]), Vec2(world[3])};
}

void Painter::Clear() {
    vertices.clear();
    runs.clear();
    clip.reset();
}

// The pointer holds until the next Add, which may move the vertices.
BatchVertex* Painter::Add(std::size_t count, const Paint& paint) {
    if (runs.empty() || runs.back().paint != paint || runs.back().clip != clip)
        runs.push_back({vertices.size(), paint, clip});
    vertices.resize(vertices.size() + count);
    return vertices.data() + vertices.size() - count;
}

std::span<const Batch> Painter::Finish() {
    batches.clear();
    for (std::size_t i = 0; i < runs.size(); ++i) {
        // A run ends where the next begins, the last one at the end of the list.
        const std::size_t end = i + 1 < runs.size() ? runs[i + 1].begin : vertices.size();
        Batch batch;
        batch.vertices = {vertices.data() + runs[i].begin, end - runs[i].begin};
        batch.texture = runs[i].paint.texture;
        batch.look = runs[i].paint.look;
        batch.glow = runs[i].paint.glow;
        batch.clip = runs[i].clip;
        batches.push_back(batch);
    }
    return batches;
}

}  // namespace engine
