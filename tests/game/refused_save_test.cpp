#include <gtest/gtest.h>

#include <filesystem>

#include "core/files/file_system.h"
#include "gui/front/game_gui_base.h"
#include "save/save_blocks.h"
#include "support/screen.h"
#include "support/town_visit.h"

TEST(RefusedSave, ThePlayerHearsOfItOnceAndAgainOnlyAfterASaveHasWorked) {
    TownVisit visit;
    const std::filesystem::path in_the_way = FileSystem::RootPath() + "Data/Save.data.new";
    const auto hears = [&visit] {
        EXPECT_FALSE(PlayerProfile::SaveGame());
        visit.Run(0.5f);
        const bool is_told = Screen::Find("MessageWindow");
        if (is_told) {
            EXPECT_NE(Screen::TextOf("MessageWindow/Text").find("can't be saved"), std::string::npos);
            visit.Press("MessageWindow/OkButton");
        }
        return is_told;
    };
    std::filesystem::create_directories(in_the_way / "full");
    GameGUIBase::ShowHelpMessage("help_saved");
    EXPECT_FALSE(hears()) << "the lesson goes first";
    GameGUIBase::HideHelpMessage();
    Screen::Settle();
    EXPECT_TRUE(hears());
    EXPECT_FALSE(hears());

    std::filesystem::remove_all(in_the_way);
    EXPECT_TRUE(PlayerProfile::SaveGame());
    std::filesystem::create_directories(in_the_way / "full");
    EXPECT_TRUE(hears());
    visit.TakeErrors();
}
