#include "town/craft_manager.h"

#include "core/texts/words.h"

namespace CraftManager {

CraftRecipeType GetRecipeType(std::string_view text) {
    return Words::Parse<CraftRecipeType>(text).value_or(CraftRecipeType::Unknown);
}

}  // namespace CraftManager
