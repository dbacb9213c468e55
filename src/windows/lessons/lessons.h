#pragma once

#include <memory>
#include <vector>

#include "town/tutorials/tutorial_base.h"

/// All eight, for `TutorialManager::Init`.
std::vector<std::unique_ptr<TutorialBase>> MakeLessons();
