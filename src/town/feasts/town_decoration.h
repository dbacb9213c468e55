#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/shape.h"
#include "engine/scene/component.h"
#include "rules/game_season.h"
#include "town/feasts/holiday_event.h"

/// Dresses the street for the season and the holiday, in the town and behind the main menu. What it lists
/// starts switched off, but for the first season. The holiday `None` has what gives way to the others.
class TownDecoration : public engine::Component {
public:
    /// One of the current holiday's things that its event chooses. Nothing without a street or a holiday.
    static void SetManualHolidayObjectEnabled(std::string_view key, bool enabled);

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    using Objects = std::vector<engine::Ref<engine::SceneObject>>;

    struct DecorationMaterials {
        engine::Ref<engine::Shape> decorationRenderer;
        engine::Asset<engine::Material> material;

        void Describe(engine::Fields& fields);
    };
    struct SeasonSettings {
        GameSeason season = GameSeason::Summer;
        std::vector<DecorationMaterials> decorationMaterials;
        Objects seasonObjects;

        void Describe(engine::Fields& fields);
    };
    struct NamedHolidayObjects {
        std::string Key;
        engine::Ref<engine::SceneObject> HolidayObject;

        void Describe(engine::Fields& fields);
    };
    struct HolidaySettings {
        HolidayEventType holidayType = HolidayEventType::None;
        Objects holidayObjects;
        std::vector<NamedHolidayObjects> manualHolidayObjects;

        void Describe(engine::Fields& fields);
    };

    /// A season without settings keeps those that are there.
    void update_season(GameSeason season);
    void update_holiday_event(HolidayEventType type);

    std::vector<SeasonSettings> seasonDecorationMaterials;
    std::vector<HolidaySettings> holidaySettings;

    const SeasonSettings* current_season_settings = nullptr;
    const HolidaySettings* current_holiday_settings = nullptr;
};
