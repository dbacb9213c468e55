#include "levels/objects/level_action.h"

#include <gtest/gtest.h>

#include "engine/content.h"

TEST(LevelAction, SwitchesItsObjectsAndThenNamesTheNextActions) {
    engine::TestContent content;
    const engine::SceneObject& hall = content.Place(R"(<Object name='Hall'>
      <OnLevelAction levelAction='lever' activateObjects='Bridge' deactivateObjects='Bars' eventNames='rumble, dust'/>
      <OnLevelAction levelAction='rumble' eventNames='echo'/>
      <Object name='Bridge' active='false'/><Object name='Bars'/></Object>)");
    std::string heard;
    GameEvent::EventConnections listening;
    LevelActionBase::EventLevelAction().Connect(listening, [&](std::string_view name) {
        EXPECT_TRUE(hall.FindChild("Bridge")->IsActive());
        EXPECT_FALSE(hall.FindChild("Bars")->IsActive());
        heard += std::string(name) + ' ';
    });
    LevelActionBase::RunLevelAction("");
    LevelActionBase::RunLevelAction("lever");
    EXPECT_EQ(heard, "echo rumble dust lever ");  // this listener is the last in line
}

TEST(LevelAction, AnswersToATriggerOfItsName) {
    engine::TestContent content;
    const engine::SceneObject& room = content.Place(R"(<Object name='Room'>
      <OnLevelAction levelAction='threshold' activateObjects='Dust'/><Object name='Dust' active='false'/></Object>)");
    LevelEvents::RunEnter("gate");
    EXPECT_FALSE(room.FindChild("Dust")->IsActive());
    LevelEvents::RunEnter("threshold");
    EXPECT_TRUE(room.FindChild("Dust")->IsActive());
}
