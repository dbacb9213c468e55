#pragma once

#include <memory>
#include <vector>

#include "town/tutorials/tutorial_base.h"

/// All eight, for `TutorialManager::Init`.
std::vector<std::unique_ptr<TutorialBase>> MakeLessons();

/// Lessons let their time pass only then: no bubble opens over a window, or over a hero who has fallen.
bool IsHeroPlaying();
