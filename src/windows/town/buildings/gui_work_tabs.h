#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/interface/image.h"
#include "rules/building_type.h"
#include "windows/town/buildings/gui_building_tab.h"

/// The quest that a holiday has given to a keeper: he offers it, or asks how it goes.
class GUIWorkTab : public GUIBuildingTab {
public:
    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;
    bool IsOfUse() const override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    void agree();

    BuildingType building = BuildingType::Unknown;
    engine::Ref<GUIInteractableButton> agreeButton;
};

/// One of the captain's missions. A `Button` stands on the same object.
class GUITownWarriorsMission : public engine::Component {
public:
    void Show(std::string_view title_key, std::int32_t gold);
    /// Starts its level, whose whole reward is that gold.
    void OnClick();
    /// Neither too easy nor too hard.
    bool IsForHero() const;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    std::uint16_t loadLevel = 0;
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> recommendedLevelText;
    engine::Ref<engine::Text> rewardText, rewardCountText;
    std::string rewardKey;

    std::int32_t gold_reward = 0;
};

/// The captain's two missions, which can be taken again and again.
class GUIWarriorsWorkTab : public GUIBuildingTab {
public:
    void Show() override;

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<GUITownWarriorsMission> mission1, mission2;
};
