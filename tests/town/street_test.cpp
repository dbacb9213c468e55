#include <gtest/gtest.h>

#include <string>

#include "engine/content.h"
#include "engine/drawing/particles.h"
#include "engine/scene/scene.h"
#include "rules/game_state.h"
#include "support/screen.h"
#include "support/town_visit.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/town_building.h"

namespace {

const engine::Material* Named(const std::string& address) {
    return engine::Assets::LoadNow<engine::Material>("Materials/" + address).get();
}

struct TownStreet : testing::Test {
    ~TownStreet() override { EXPECT_EQ(visit.TakeErrors(), std::vector<std::string>{}); }

    static const engine::Shape& ShapeOf(const std::string& name) {
        return *Screen::Find("Buildings/" + name)->Find<engine::Shape>();
    }

    TownVisit visit;
};

TEST_F(TownStreet, TheSelectedBuildingShowsItsNameAndIsBrighterButForWindowsAndMetal) {
    const engine::Shape& tower = ShapeOf("Watchtower");
    const engine::Material* const second_part = &tower.GetMaterial(1);
    EXPECT_EQ(&tower.GetMaterial(), Named("Town/Outdoors"));
    EXPECT_FALSE(Screen::Find("Watchtower/NameSign"));

    visit.Press("Sign/RightButton");
    visit.Run(2);
    EXPECT_EQ(&tower.GetMaterial(), Named("Town/Selected"));
    EXPECT_EQ(Screen::Find("Watchtower/NameSign/Name")->Find<engine::WorldText>()->Content(), "Watchtower");
    EXPECT_FALSE(Screen::Find("Gate/NameSign"));

    SeasonsAndHolidaysManager::SetSeason(GameSeason::Winter);
    EXPECT_EQ(&tower.GetMaterial(), Named("Town/FrostySelected"));
    EXPECT_EQ(&tower.GetMaterial(1), second_part);
    EXPECT_EQ(&ShapeOf("Gate").GetMaterial(), Named("Town/Frosty"));
    EXPECT_TRUE(Screen::Find("Street/Winter"));
    EXPECT_FALSE(Screen::Find("Street/Summer"));
}

TEST_F(TownStreet, EachBuildingsModelBeginsWithTheMaterialThatIsExchanged) {
    for (const char* name : {"Gate", "Watchtower", "Blacksmith", "Store", "Inn", "Board"})
        EXPECT_EQ(ShapeOf(name).GetModel()->parts.at(0).material, "Materials/Town/Outdoors") << name;
}

TEST_F(TownStreet, ThePlateStepsOverTheFirWhileItIsAway) {
    for (const char* title : {"Watchtower", "Smith", "Store"}) {
        visit.Press("Sign/RightButton");
        visit.Run(2);
        EXPECT_EQ(Screen::TextOf("Sign/EnterButton/Text"), title);
    }
}

TEST_F(TownStreet, TheSmithWorksOnBehindAWindow) {
    visit.Open(BuildingType::Blacksmith);
    ASSERT_TRUE(GameState::IsPaused());
    const auto& sparks = *Screen::Find("Smith/Sparks")->Find<engine::Particles>();
    EXPECT_TRUE(visit.RunUntil([&] { return !sparks.IsAlive(); }, 10));
    EXPECT_TRUE(visit.RunUntil([&] { return sparks.IsAlive(); }, 10));
}

TEST(TownBuildings, TheSignWaitsForTheDataAndAMissingSeasonHasTheFirstMaterials) {
    GameState::Reset();
    engine::TestContent content;
    content.Write("Materials/Plain.xml", "<Material/>");
    content.Write("Materials/Bright.xml", "<Material/>");
    content.Write("Hut.xml", "<Model><Box material='Materials/Plain'/></Model>");
    content.Write("Materials/Palette.xml", "<Palette/>");
    engine::SceneObject& hut = content.Place(R"(
        <Object name='Hut'><Shape model='Hut'/>
          <TownBuilding sign='Sign' isSelected='true'><materialsSettings>
            <Pair Season='Summer' NormalMaterial='Materials/Plain' SelectedMaterial='Materials/Bright'/>
          </materialsSettings></TownBuilding>
          <Object name='Sign'/>
        </Object>)");
    hut.Find<TownBuilding>()->SetSeason(GameSeason::Winter);
    EXPECT_EQ(&hut.Find<engine::Shape>()->GetMaterial(), Named("Bright"));
    EXPECT_FALSE(Screen::Find("Hut/Sign"));
    GameState::OnDataLoaded();
    EXPECT_TRUE(Screen::Find("Hut/Sign"));
}

}  // namespace
