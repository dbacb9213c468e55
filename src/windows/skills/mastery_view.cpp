#include "windows/skills/mastery_view.h"

#include <string>

#include "core/texts/number_forms.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_info.h"

void MasteryView::ShowCurrent(const MasteryData& mastery, std::string_view caption_key) {
    show(mastery, caption_key, mastery.GetCurrentDescription());
}

void MasteryView::ShowNext(const MasteryData& mastery, std::string_view caption_key) {
    show(mastery, caption_key, mastery.GetDescription());
}

void MasteryView::Describe(engine::Fields& fields) {
    fields("icon", icon);
    fields("title", title);
    fields("levelInfo", levelInfo);
}

void MasteryView::show(const MasteryData& mastery, std::string_view caption_key,
                       std::string_view description) {
    GUIParts::SetSprite(icon, mastery.Info().Icon());
    const std::string caption = caption_key.empty() ? "" : GUIParts::Translated(caption_key) + ": ";
    GUIParts::SetText(title, caption + mastery.Info().Title());
    GUIParts::SetText(levelInfo, GUIParts::Translated("level") + " " + std::to_string(mastery.Level()) +
                                     "\n" + std::string(NumberForms::Trim(description)));
}
