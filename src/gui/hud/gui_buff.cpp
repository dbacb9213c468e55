#include "gui/hud/gui_buff.h"

#include "core/texts/words.h"

GUIBuffType GUIBuff::GetGUIBuffType(std::string_view text) {
    const auto type = Words::Parse<GUIBuffType>(text).value_or(GUIBuffType::Unknown);
    return type == GUIBuffType::Count ? GUIBuffType::Unknown : type;
}
