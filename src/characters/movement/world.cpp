#include "characters/movement/world.h"

#include "core/files/game_log.h"
#include "core/screen/visualizer.h"
#include "core/texts/words.h"

using namespace engine;

void NavMeshGamePath::CalculatePath(Vec3 start, Vec3 end, int area_mask) {
    constexpr float kFindRadius = 5;
    path = Ground::FindPath(start, end, area_mask);
    if (path.status != PathStatus::Invalid) return;

    const auto near_start = Ground::Nearest(start, kFindRadius, area_mask);
    const auto near_end = Ground::Nearest(end, kFindRadius, area_mask);
    if (near_start && near_end)
        path = Ground::FindPath(*near_start, *near_end, area_mask);
    else
        GameLog::Warning("NavMeshGamePath::CalculatePath:: Start or end position is too far from nav mesh");
}

bool NavMeshGamePath::IsValid() const {
    return path.status != PathStatus::Invalid && !path.corners.empty();
}

float NavMeshGamePath::GetTotalLength() const {
    return path.Length();
}

void NavMeshGamePath::Draw(const Color& color, float duration) const {
    for (int i = 0; i < GetNumPoints(); ++i) {
        Visualizer::RenderPoint(GetPoint(i), color, duration);
        if (i > 0) Visualizer::RenderLine3D(GetPoint(i - 1), GetPoint(i), color, duration);
    }
}

int World::GetMoveArea(std::string_view text) {
    const auto kind = Words::ParseAnyCase<GroundKind>(text);
    return kind ? static_cast<int>(*kind) : 0;
}

void World::StartPath(Vec3 start, Vec3 end, int area_mask, const OnPathDelegate& callback) {
    const auto path = std::make_shared<NavMeshGamePath>();
    path->CalculatePath(start, end, area_mask);
    callback(path);
}
