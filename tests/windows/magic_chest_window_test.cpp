#include "core/documents.h"
#include "engine/interface/text.h"
#include "gui/front/game_gui_base.h"
#include "support/calendar.h"
#include "town/feasts/magic_chest.h"
#include "windows/customer.h"

namespace {

using engine::Key;
using enum MagicChest::Mode;

constexpr std::uint16_t kMagicKey = 20, kWinterKey = 21;

struct MagicChestWindow : Customer {
    static int Opens(MagicChest::Mode mode = Magic) { return 20 - MagicChest::GetOpensBeforeEpic(mode); }
    static bool IsLidOpen() { return Screen::Find("MagicChestStage/Light"); }
    /// Without the diamonds that a shipped chest may give back.
    static void Fill(const std::string& lines) {
        MagicChest::Reset();
        MagicChest::LoadMagicChest(ParseDocument("<MagicChest>" + lines + "</MagicChest>"));
    }

    void TakeTheGoods() {
        ASSERT_TRUE(visit.RunUntil([] { return Screen::Find("ItemsDroppedWindow/TakeButton"); }, 12));
        visit.Run(0.5f);
        visit.Press("ItemsDroppedWindow/TakeButton");
    }
};

}  // namespace

TEST_F(MagicChestWindow, BothChestsOpenForKeysAndForDiamondsAndEachDeedOutlastsARestart) {
    Calendar::Set(2026, 12, 26);
    visit.Relaunch();
    visit.GoToTown();
    for (const auto& [mode, key] : {std::pair(Magic, kMagicKey), {Christmas, kWinterKey}}) {
        const auto open_window = [&] {
            while (GameGUIBase::Instance()->IsSomeWindowShown()) {  // the feast's greeting
                Screen::Tap(Key::Enter);
                Screen::Settle();
            }
            mode == Magic ? visit.Press("MagicChestButton") : visit.Open(BuildingType::Holiday);
        };
        Give(key, 3 - Count(key));
        SetPurse(0, 360);
        open_window();
        EXPECT_EQ(Screen::Find("TimeText") ? Screen::TextOf("TimeText") : "",
                  mode == Magic ? "" : "Days left: 12");
        EXPECT_EQ(Screen::TextOf("OpenButton1/PriceCount"), "1/3");
        EXPECT_EQ(Screen::TextOf("OpenButton2/PriceCount"), "360");
        visit.Press("OpenButton1");
        EXPECT_EQ(Screen::TextOf("OpenButton1/PriceCount"), "1/2");
        EXPECT_EQ(Screen::TextOf("MagicChestWindow/InfoText"), "Openings until the epic sword: 19");
        Restart();
        EXPECT_EQ(std::pair(Count(key), Opens(mode)), std::pair(2, 1));

        open_window();
        visit.Press("OpenButton2");
        visit.Press("SystemMessage/YesButton");
        EXPECT_LT(Bags().Diamonds(), 360u);
        TakeTheGoods();
        Restart();
        EXPECT_EQ(std::pair(Count(key), Opens(mode)), std::pair(2, 11));
    }
}

TEST_F(MagicChestWindow, TheButtonsRestUntilTheGoodsHaveBeenSeen) {
    const std::pair<const char*, const char*> cases[] = {{"<Query id='302' chance='1'/>", "RewardMessage"},
                                                         {"", nullptr}};
    Give(kMagicKey, 5);
    visit.Press("MagicChestButton");
    for (const auto& [lines, window] : cases) {
        Fill(lines);
        Screen::Click("OpenButton1");
        Screen::Click("OpenButton1");
        Screen::Click("InfoButton");
        Screen::Tap(Key::Enter);
        visit.Run(1.5f);
        EXPECT_EQ(Opens(), 1);
        EXPECT_TRUE(IsLidOpen());
        EXPECT_FALSE(Screen::Find("RewardMessage") || Screen::Find("MagicChestInfoWindow"));
        visit.Run(1);
        if (window) {
            EXPECT_TRUE(Screen::Find(window));
            Screen::Tap(Key::Enter);
        }
        visit.Run(1);
        EXPECT_FALSE(IsLidOpen());
    }
    visit.Press("OpenButton1");
    EXPECT_EQ(Count(kMagicKey), 2);
}

TEST_F(MagicChestWindow, ANoIsForgottenAtOnce) {
    SetPurse(0, 1000);
    visit.Press("MagicChestButton");
    visit.Press("OpenButton2");
    Screen::Click("SystemMessage/NoButton");
    // Somebody else asks before the question has faded.
    GameGUIBase::ShowSystemMessage("delete_item_confirmation");
    Screen::Settle();
    visit.Press("SystemMessage/YesButton");
    EXPECT_EQ(Opens(), 0);

    visit.Press("OpenButton1");
    const Vec2 yes = Screen::MiddleOf("SystemMessage/YesButton");
    Screen::ClickAt(yes);
    Screen::ClickAt(yes);
    EXPECT_EQ(std::pair(Opens(), Bags().Diamonds()), std::pair(1, 960ul));
}

TEST_F(MagicChestWindow, OneDiamondTooFewLeadsToTheOffers) {
    SetPurse(0, 39);
    visit.Press("MagicChestButton");
    visit.Press("OpenButton1");
    visit.Press("MessageWindow/OkButton");
    EXPECT_TRUE(Screen::Find("StoreWindow/OffersTab"));
    EXPECT_FALSE(Screen::Find("MagicChestWindow"));
    EXPECT_EQ(std::pair(Opens(), Bags().Diamonds()), std::pair(0, 39ul));
}

TEST_F(MagicChestWindow, TellsWhatMayBeInsideTheLikeliestFirst) {
    const auto rows = [this] {
        visit.Press("MagicChestWindow/InfoButton");
        std::string texts;
        for (auto* text : Screen::Find("InfoContainer")->FindAllBelow<engine::Text>())
            texts += text->Content() + "|";
        visit.Press("MagicChestInfoWindow/OkButton");
        return texts;
    };
    visit.Press("MagicChestButton");
    EXPECT_TRUE(rows().starts_with("Equipment|30%|2 potions|25%|"));
    Fill(
        "<Query id='302' count='7' chance='0.125' title='chest.steel'/><Query id='701' chance='0.875' "
        "title='chest.gem'/>");
    EXPECT_EQ(rows(), "A gem|87.5%|7 steel|12.5%|");
}

TEST_F(MagicChestWindow, KeysAloneReachEveryButton) {
    SetPurse(0, 360);
    Screen::Tap(Key::M);
    Screen::Settle();
    for (const char* button :
         {"MagicChestWindow/InfoButton", "MagicChestInfoWindow/OkButton", "OpenButton1",
          "SystemMessage/NoButton", "OpenButton2", "SystemMessage/YesButton", "MagicChestWindow/CloseButton"})
        PressByKeys(button);
    EXPECT_EQ(Opens(), 10);
    visit.Run(2);
    EXPECT_FALSE(Screen::Find("ItemsDroppedWindow")) << "he has left before the goods were listed";
    EXPECT_FALSE(IsLidOpen());
}
