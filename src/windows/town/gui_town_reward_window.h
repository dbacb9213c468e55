#pragma once

#include <string_view>
#include <vector>

#include "engine/interface/image.h"
#include "gui/front/gui_window.h"
#include "windows/arena/gui_warriors_prize_tab.h"
#include "windows/town/building_persons.h"

/// One of the town's people shows the hero what he has been given. Only the prize tab's button closes it.
class GUITownRewardWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    /// For a building without a keeper the layout's own portrait shows.
    void Show(BuildingType person, std::string_view text_key, const std::vector<CountedItemData>& items);

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Image> personImage;
    engine::Ref<GUIWarriorsPrizeTab> rewardTab;
    std::vector<BuildingPerson> buldingPersons;

    engine::Asset<engine::Sprite> defaultSprite;
};
