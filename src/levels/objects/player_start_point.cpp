#include "levels/objects/player_start_point.h"

#include <string>
#include <vector>

#include "core/files/game_log.h"

namespace {

std::vector<PlayerStartPoint*> instances;

}  // namespace

engine::SceneObject* PlayerStartPoint::StartPoint() {
    if (instances.empty()) {
        GameLog::Error("PlayerStartPoint not found in the scene.");
        return nullptr;
    }
    if (instances.size() > 1)
        GameLog::Error("PlayerStartPoint: Too many start points in scene: " +
                       std::to_string(instances.size()));
    return &instances.front()->Object();
}

void PlayerStartPoint::Enabled() {
    instances.push_back(this);
}

void PlayerStartPoint::Disabled() {
    std::erase(instances, this);
}
