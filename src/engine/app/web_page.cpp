/*
 * Hands an address to SDL_OpenURL and logs a warning when that fails.
 */
#include "engine/app/web_page.h"

#include <SDL_misc.h>

#include "engine/base/log.h"

namespace engine {

void OpenWebPage(const std::string& address) {
    if (!address.empty() && SDL_OpenURL(address.c_str()) != 0) log::Warning("Can't open " + address);
}

}  // namespace engine
