#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "ai/controllers/ai_character.h"
#include "core/engine_types.h"

// For a game that has been started.

/// A kind of the data, of level 1 and facing south. Throws when it doesn't arrive.
AICharacter& AddEnemy(std::uint16_t info_id, Vec3 position);

/// From now on this address gives a behaviour tree with this content.
void DefineTree(std::string_view address, const std::string& content);
/// A further kind, with the given content of its "Behaviors". Gives its id.
std::uint16_t DefineEnemy(const std::string& behaviors, const std::string& type = "Beast",
                          const std::string& address = "Characters/Rat");
