/*
 * Keeps one pointer to a level that it does not own; while it is null, Info gives null and Id
 * gives 0, so IsIntro is false.
 */
#include "levels/map/current_level.h"

#include "levels/map/level_data.h"

namespace CurrentLevel {
namespace {

LevelData* chosen = nullptr;

}  // namespace

void Reset() {
    chosen = nullptr;
}

void Set(LevelData* level) {
    chosen = level;
}

LevelData* Data() {
    return chosen;
}

const LevelInfo* Info() {
    return chosen ? &chosen->Info() : nullptr;
}

std::uint16_t Id() {
    return chosen ? chosen->Info().Id() : std::uint16_t{0};
}

bool IsIntro() {
    return Id() == kIntroId;
}

}  // namespace CurrentLevel
