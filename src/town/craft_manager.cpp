#include "town/craft_manager.h"

#include "core/number_forms.h"
#include "engine/base/enum_words.h"

namespace CraftManager {

CraftRecipeType GetRecipeType(std::string_view text) {
    return engine::ParseEnum<CraftRecipeType>(NumberForms::Trim(text)).value_or(CraftRecipeType::Unknown);
}

}  // namespace CraftManager
