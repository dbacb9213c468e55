/*
 * Fills a title and a value when the component is enabled. The type picks one counter of the level
 * statistics, which becomes text. No event is listened to, so a counter that changes while the
 * line is seen shows its new value only after the next enabling.
 */
#include "gui/widgets/panels/gui_level_end_info.h"

#include "core/math/utils_math.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"

void GUILevelEndInfo::Describe(engine::Fields& fields) {
    fields("type", type);
    fields("titleLocalizationKey", titleLocalizationKey);
    fields.Optional("title", title);
    fields("valueText", valueText);
}

void GUILevelEndInfo::Enabled() {
    // An empty key leaves the title as the layout has it.
    if (!titleLocalizationKey.empty())
        GUIParts::SetText(title, GUIParts::Translated(titleLocalizationKey) + ":");
    GUIParts::SetText(valueText, value());
}

std::string GUILevelEndInfo::value() const {
    using namespace LevelsStatistics;
    using std::to_string;
    switch (type) {
        case LevelStatType::LevelExperience:
            return to_string(Experience());
        case LevelStatType::Killed:
            return to_string(Killed());
        case LevelStatType::DamageDealed:
            return to_string(DamageDealed());
        case LevelStatType::DamageRecieved:
            return to_string(DamageRecieved());
        case LevelStatType::DamageBlocked:
            return to_string(DamageBlocked());
        case LevelStatType::Healed:
            return to_string(Healed());
        case LevelStatType::PotionsUsed:
            return to_string(PotionsUsed());
        case LevelStatType::Time:
            return UtilsMath::GetTimeText(LevelTime(), UtilsMath::TimeStringType::Long);
        case LevelStatType::SecretsFound:
            // Found against total, such as 3/5. With no level instance the total counts as 0.
            return to_string(SecretsFound()) + "/" +
                   to_string(Level::Instance() ? Level::Instance()->TotalSecretsCount() : 0);
    }
    // Reached only by a type outside the listed ones, which leaves the value blank.
    return "";
}
