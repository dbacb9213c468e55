#include "items/key_info.h"

#include "core/game_log.h"
#include "engine/base/enum_words.h"

std::uint16_t KeyInfo::GetKeyId(KeyType type) {
    GameLog::Error("Key with type " + std::string(engine::EnumText(type)) + " was not found!");
    return 0;
}
