#include "windows/arena/gui_fight_info_window.h"

#include <string>

#include "core/texts/unicode.h"
#include "engine/base/enum_words.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "town/arena/arena_manager.h"

void GUIFightInfoWindow::Init() {
    GUIWindow::Init();
    on_click(okButton, [this] { HideIfOpen(); });
}

void GUIFightInfoWindow::Show(ArenaManager::FightDifficulty difficulty) {
    Show();
    const std::string name = Unicode::ToLower(engine::EnumText(difficulty));
    GUIParts::SetTextKey(title, "arena.title." + name);
    GUIParts::SetTextKey(info, "arena.info." + name);
    GUIParts::SetShown(okButton, true);
}

void GUIFightInfoWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, okButton);
}

void GUIFightInfoWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("title", title);
    fields("info", info);
    fields("okButton", okButton);
}
