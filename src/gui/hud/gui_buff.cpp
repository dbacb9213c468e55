#include "gui/hud/gui_buff.h"

#include "core/number_forms.h"
#include "engine/base/enum_words.h"

GUIBuffType GUIBuff::GetGUIBuffType(std::string_view text) {
    const auto type = engine::ParseEnum<GUIBuffType>(NumberForms::Trim(text));
    return type && *type != GUIBuffType::Count ? *type : GUIBuffType::Unknown;
}
