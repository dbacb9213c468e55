/*
 * Works the smithy's three jobs, raising an item's level, raising its quality and melting it down,
 * and compares what is shown, paid and owned. The fixture gives the hero plenty; a test adds its
 * items, opens a list, picks the first entry and presses the work button. The helpers start from
 * the town, so a test has to get back there, by leaving or by a restart, before it opens a list
 * again. A refused job must leave the belongings untouched, and a finished one must be paid once
 * and reach the save file whole.
 */
#include "core/documents.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/slots/gui_craft_slots.h"
#include "items/equipment/dress_item_data.h"
#include "save/save_file.h"
#include "town/craft/craft_manager.h"
#include "windows/customer.h"

namespace {

using engine::Key;
using enum ItemQuality;

constexpr std::uint16_t kWood = 301, kSteel = 302, kLeather = 303, kStone = 304;
constexpr std::uint16_t kRuby = 701, kEmerald = 702;
constexpr std::uint16_t kSword = 1110, kRustySword = 1100, kEpicSword = 1120, kBuckler = 501, kAmulet = 601;
constexpr SlotIdentifier kFirstInBag{SlotType::Weapons, 0};

enum class Work { LevelUp, QualityUp, Melt };

struct Smithy : Customer {
    // The level lies well above that of the items used here and the materials are ample, so a job
    // is refused only where a test takes something away. No gem is given: a Rare sword needs one
    // to rise further, so tests that do this bring their own.
    Smithy() {
        Bags().Clear();
        SetLevel(30);
        SetPurse(5000, 200);
        for (const std::uint16_t material : {kWood, kSteel, kLeather, kStone}) Give(material, 40);
    }

    static void SetLevel(std::uint64_t level) { PlayerProfile::GamePlayer().PlayerStats().SetLevel(level); }
    static std::vector<GUICraftSlot*> Listed() {
        return Screen::Find("CraftTab/SlotsContainer")->FindAllBelow<GUICraftSlot>();
    }
    static std::string Message() {
        return Screen::Find("MessageWindow") ? Screen::TextOf("MessageWindow/Body/Text") : "";
    }
    /// The counts in the item message.
    static std::vector<std::string> Told() {
        std::vector<std::string> counts;
        for (auto* slot : Screen::Find("ItemMessage/Slots")->FindAllBelow<GUIStarsItemSlot>())
            counts.push_back(slot->Object().FindBelow<engine::Text>()->Content());
        return counts;
    }

    void OpenList(Work work) {
        // The items a test has handed out are in memory until now; saving them here lets a later
        // restart begin with them.
        PlayerProfile::SaveGame();
        visit.Open(BuildingType::Blacksmith, "Smithy");
        visit.Press(work == Work::Melt ? "CraftModeTab/Melt/ModeButton" : "CraftModeTab/Upgrade/ModeButton");
    }
    /// Up to the window, for the first item of the list.
    void AskFor(Work work) {
        OpenList(work);
        visit.Press("CraftTab/Craft");
        // The bottom button means quality in the upgrade list and melting in the melting list, so
        // the mode chosen in OpenList decides what it does.
        visit.Press(work == Work::LevelUp ? "ItemInfo/TopButton" : "ItemInfo/BottomButton");
    }
    void Have(Work work) {
        AskFor(work);
        visit.Press("WorkButton");
    }
};

}  // namespace

TEST_F(Smithy, RaisesImprovesAndMeltsAWornSwordAndEachDeedOutlastsARestart) {
    // Taken with no sword in hand, to be compared again once the sword is melted: no bonus may
    // stay behind.
    const auto empty_handed = Numbers();
    Bags().AddClothes(Make(kSword, 10, Good));
    const auto before = Numbers();

    Have(Work::LevelUp);
    EXPECT_EQ(Bags().RightHandItem()->Level(), 11u);
    EXPECT_EQ(Bags().Gold(), 5000u - 181);
    EXPECT_EQ(Count(kSteel), 37);
    EXPECT_EQ(Told(), (std::vector<std::string>{"3", "181"}));
    EXPECT_TRUE(Screen::Find("ItemMessage/AnvilWork"));
    EXPECT_EQ(Screen::TextOf("ItemInfo/LevelText"), "Level: 11");
    EXPECT_NE(Numbers(), before);
    Restart();

    Have(Work::QualityUp);
    EXPECT_EQ(Bags().RightHandItem()->ItemQuality(), Rare);
    EXPECT_EQ(Bags().Diamonds(), 176u);
    EXPECT_EQ(Told(), (std::vector<std::string>{"6", "3", "24"}));
    Restart();

    int melted = 0;
    GameEvent::EventConnections hearing;
    PlayerProfile::GamePlayer().EventPlayerAction().Connect(
        hearing, [&](PlayerActionEvent action) { melted += action == PlayerActionEvent::MeltItem; });
    Have(Work::Melt);
    EXPECT_EQ(melted, 1);
    // 40 less 3 for the level and 6 for the quality is 31, and melting gives back 9. The gold
    // below still counts the 181 paid two restarts ago.
    EXPECT_EQ(Count(kSteel), 31 + 9);
    EXPECT_EQ(Bags().Gold(), 5000u - 181 - 22);
    EXPECT_TRUE(Listed().empty());
    EXPECT_FALSE(Screen::Find("ItemInfo"));
    EXPECT_EQ(Numbers(), empty_handed);
    hearing.DisconnectAll();
    Restart();
}

TEST_F(Smithy, LeavesAShieldOnTheBackAndNothingOnTheHeroWhenItComesOff) {
    const auto empty_handed = Numbers();
    const auto shield = Make(kBuckler, 5, Good);
    Bags().AddClothes(shield);
    Bags().SetShieldPosition(ShieldPosition::OnBack);
    Have(Work::LevelUp);
    Screen::Tap(Key::Escape);
    Screen::Settle();
    visit.Press("ItemInfo/BottomButton");
    visit.Press("WorkButton");
    // Both jobs change the item in place, so the pointer from before the work still tells its
    // level and quality.
    EXPECT_EQ(std::pair(shield->Level(), shield->ItemQuality()), std::pair(6ul, Rare));
    EXPECT_EQ(Bags().BackItem(), shield);

    Bags().TakeItem(SlotOf(ClothesSlotsIndex::Shield));
    // If a job had added the new bonus without taking off the old one, some of it would be left
    // here.
    EXPECT_EQ(Numbers(), empty_handed);
}

TEST_F(Smithy, TakesTheEpicSwordThroughItsForms) {
    Bags().AddClothes(Make(kEpicSword, 14));
    // Two rubies, of level 2 and level 3, one for each of the two improvements.
    Give(kRuby, 1, 2);
    Give(kRuby, 1, 3);
    for (const int form : {kEpicSword + 1, kEpicSword + 2}) {
        Have(Work::QualityUp);
        EXPECT_EQ(Bags().RightHandItem()->Info().Id(), form);
        Restart();
    }
    EXPECT_EQ(Bags().Diamonds(), 40u);
    EXPECT_EQ(Count(kRuby), 0);
    OpenList(Work::QualityUp);
    EXPECT_TRUE(Listed().empty()) << "the last form is finished";
    // The list is still open, and Have has to begin in the town.
    visit.Leave();

    Have(Work::Melt);
    // The two improvements took 2 and 4 stones, and melting returns 6. The bag had no ruby left,
    // so the gem checked below comes out of the sword.
    EXPECT_EQ(Count(kStone), 40 - 2 - 4 + 6);
    EXPECT_EQ(Bags().GetItem({SlotType::Gems, 0})->Level(), 3u);
    Restart();
}

TEST_F(Smithy, TakesNothingWhenOneThingIsMissing) {
    const auto take = [](std::uint16_t id, int count) {
        Bags().TakeItems(SlotType::Items, {.Id = id}, 0, count);
    };
    // Adds a second sword of the same kind and takes the first away. The open window then shows an
    // item he no longer owns, and the click must not fall on its twin.
    const auto other_item = [] {
        Give(kSword);
        Bags().TakeItem(kFirstInBag);
    };
    const std::string poor = "You cannot afford this.", missing = "Something is missing.";
    const std::string low = "The item would be above your own level.";
    struct Case {
        Work work;
        std::uint16_t id;
        std::function<void()> spoil;
        std::string message;
    };
    // The order of the refusals counts: in the third case the purse is empty as well, yet the
    // level is named, since raising the sword from 14 to 15 would pass a hero of level 14. An
    // empty message means that the click is ignored without a word.
    const Case cases[] = {
        {Work::LevelUp, kSword, [] { SetPurse(336, 200); }, poor},
        {Work::LevelUp, kSword, [&] { take(kSteel, Count(kSteel) - 3); }, missing},
        {Work::LevelUp, kSword, [] { SetLevel(14), SetPurse(0, 0); }, low},
        {Work::LevelUp, kSword, other_item, ""},
        {Work::QualityUp, kSword, [] { SetPurse(5000, 24); }, poor},
        {Work::QualityUp, kSword, [&] { take(kStone, Count(kStone)); }, missing},
        {Work::QualityUp, kSword, [] { Bags().RemoveAllItems({.Id = kRuby}); }, "You have no fitting gem."},
        {Work::QualityUp, kSword, other_item, ""},
        {Work::QualityUp, kEpicSword, [] { SetLevel(20); }, low},
        {Work::Melt, kSword, [] { SetPurse(27, 200); }, poor},
        {Work::Melt, kSword, other_item, ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(&c - cases);
        Bags().Clear();
        SetLevel(30);
        SetPurse(5000, 200);
        for (const std::uint16_t id : {kSteel, kStone, kRuby}) Give(id, id == kRuby ? 1 : 40);
        Bags().AddInventoryItem(Make(c.id, 14, Rare));
        AskFor(c.work);
        // Spoiled only after the window has opened in good order, so the check has to be made at
        // the click. The belongings are noted afterwards, so that this loss isn't taken for a
        // payment.
        c.spoil();
        const auto belongings = Belongings();
        visit.Press("WorkButton");
        EXPECT_EQ(Message(), c.message);
        EXPECT_EQ(Belongings(), belongings);
        visit.GoToTown();
    }
}

TEST_F(Smithy, ADoubleClickPaysOnceAndTheFileNeverHoldsHalfADeed) {
    for (const auto& [work, gold, diamonds] :
         {std::tuple(Work::LevelUp, 6u, 0u), {Work::QualityUp, 0, 10}, {Work::Melt, 3, 0}}) {
        SetPurse(100, 100);
        Give(kSword);
        AskFor(work);
        const std::string file = SaveFile::Read();
        GameEvent::EventConnections quest;  // one that saves whenever it hears something
        // This handler tries to save in the middle of the job, when the price may be gone and the
        // item not yet changed. The file must stay as it was until the job is whole; right after
        // the click it must differ.
        Bags().EventInventoryChanged().Connect(quest, [&file] {
            PlayerProfile::SavePlayer(true);
            EXPECT_TRUE(SaveFile::Read() == file);
        });
        const Vec2 button = Screen::MiddleOf("WorkButton");
        Screen::ClickAt(button);
        EXPECT_FALSE(SaveFile::Read() == file);
        Screen::ClickAt(button);
        Screen::Tap(Key::Enter);
        EXPECT_EQ(std::pair(Bags().Gold(), Bags().Diamonds()), std::pair(100ul - gold, 100ul - diamonds));
        // The handler refers to the file text of this pass, and it would also hear the next sword
        // being given.
        quest.DisconnectAll();
        visit.GoToTown();
    }
}

TEST_F(Smithy, ListsWhatHeCanWorkOnAndNeverTheWornAmulet) {
    Bags().AddClothes(Make(kAmulet));
    Bags().AddClothes(Make(kSword));
    Give(kRustySword);
    for (const ItemQuality quality : {Rare, Legendary}) {
        // These two have no level left to gain, so being listed for an upgrade depends on their
        // quality.
        const auto sword = Make(kSword, 1, quality);
        while (sword->LevelCanBeIncreased()) sword->IncreaseLevel();
        Bags().AddInventoryItem(sword);
    }
    OpenList(Work::LevelUp);
    EXPECT_EQ(Listed().size(), 2u);
    EXPECT_TRUE(Listed()[0]->Object().FindNamed("Dressed")->IsActive());
    EXPECT_FALSE(Listed()[1]->Object().FindNamed("Dressed")->IsActive());

    visit.Press("BlacksmithWindow/BackButton");
    visit.Press("CraftModeTab/Melt/ModeButton");
    EXPECT_EQ(Screen::TextOf("CraftTitle"), "Melt down");
    EXPECT_EQ(Listed().size(), 3u);
    // One step back leads from the list to the choice of mode, the next to the first page of the
    // building.
    visit.Press("BlacksmithWindow/BackButton");
    visit.Press("BlacksmithWindow/BackButton");
    EXPECT_TRUE(Screen::Find("SmithyButton"));
}

TEST_F(Smithy, AnAmuletHasNoArmourToRaise) {
    Give(kAmulet);
    AskFor(Work::LevelUp);
    EXPECT_EQ(Screen::TextOf("ItemLevelUpWindow/After/Level"), "Level: 2");
    EXPECT_FALSE(Screen::Find("After/Row/Value") || Screen::Find("After/Row/Sign"));
}

TEST_F(Smithy, TellsWhatGrowsWithTheLevelAndIsGreenOnlyThere) {
    struct Case {
        std::uint16_t id;
        std::uint64_t level;
        const char *before, *after;
    };
    constexpr std::uint16_t kCap = 410;
    // From level 1 to 2 the cap still shows 1, so the value stays plain. From 2 to 3 it goes from
    // 1 to 2 and is coloured.
    for (const Case& c : {Case{kCap, 1, "1", "1"}, {kCap, 2, "1", "<color=#8FD05AFF>2</color>"}}) {
        Bags().Clear();
        Give(c.id, 1, c.level);
        AskFor(Work::LevelUp);
        EXPECT_EQ(Screen::TextOf("Before/Row/Value"), c.before);
        EXPECT_EQ(Screen::TextOf("After/Row/Value"), c.after);
        EXPECT_FALSE(Screen::Find("After/Effects"));
        visit.GoToTown();
    }

    Bags().Clear();
    Give(kLeather, 40);
    SetPurse(5000, 0);
    const auto amulet = std::static_pointer_cast<DressItemData>(Make(kAmulet, 4, Legendary));
    // Reads the effects anew at each call, so the second call gives the values after the work, to
    // be held against what the window promised. Cutting off the last line break needs at least one
    // effect besides Dodge.
    const auto effects_text = [&amulet] {
        std::string text;
        for (const auto& effect : amulet->Effects())
            if (effect->EffectType() != EffectType::Dodge) text += effect->Description() + "\n";
        text.pop_back();
        return text;
    };
    Bags().AddInventoryItem(amulet);
    AskFor(Work::LevelUp);
    EXPECT_EQ(Screen::TextOf("Before/Effects"), effects_text());
    const std::string promised = Screen::TextOf("After/Effects");
    visit.Press("WorkButton");
    EXPECT_EQ(promised, effects_text());
}

TEST_F(Smithy, OffersEachKindOfGemOnceAndTakesTheChosenOne) {
    Bags().AddInventoryItem(Make(kSword, 1, Rare));
    Give(kRuby);
    Give(kRuby, 1, 2);
    Give(kEmerald);
    Give(kRuby);
    AskFor(Work::QualityUp);
    const auto shows = [](std::uint16_t id) {
        return Screen::Find("GemSlot/Icon")->Find<engine::Image>()->GetSprite() ==
               ItemsManager::GetInfo(id)->Icon();
    };
    // Begins at the ruby, whichever kind is shown first. With two kinds on offer either arrow
    // leads to the emerald, and the same arrow once more leads back. A ruby offered twice, for its
    // number or its level, would break this round.
    if (!shows(kRuby)) visit.Press("RightArrow");
    for (const char* arrow : {"RightArrow", "LeftArrow"}) {
        visit.Press(arrow);
        EXPECT_TRUE(shows(kEmerald));
        visit.Press(arrow);
        EXPECT_TRUE(shows(kRuby));
    }
    visit.Press("LeftArrow");

    // One short of the 45 it costs, so the first click is refused and the second goes through. The
    // emerald is used up and the three rubies stay.
    SetPurse(0, 44);
    visit.Press("WorkButton");
    visit.Press("MessageWindow/CloseButton");
    SetPurse(0, 45);
    visit.Press("WorkButton");
    EXPECT_EQ(std::pair(Count(kEmerald), Count(kRuby)), std::pair(0, 3));
    EXPECT_EQ(Told(), (std::vector<std::string>{"6", "", "", "45"})) << "the refused click has listed no gem";
    EXPECT_EQ(Listed().at(0)->Object().FindNamed("Quality")->Find<engine::Image>()->GetColor(),
              GameGUIBase::GetItemQualityColor(Legendary));
}

TEST_F(Smithy, TheGemOfAMeltedAmuletGoesIntoTheBag) {
    const auto amulet = std::static_pointer_cast<DressItemData>(Make(kAmulet));
    amulet->InsertGem(std::static_pointer_cast<GemData>(Make(kRuby, 4)));
    Bags().AddInventoryItem(amulet);
    Have(Work::Melt);
    EXPECT_TRUE(Bags().GetItem(kRuby, 4));
    EXPECT_EQ(Told().size(), 3u);
    Restart();
}

TEST_F(Smithy, WithoutARecipeHeOnlyShowsTheItem) {
    Give(kSword);
    // Without recipes the window still opens, but the click does nothing except report one error,
    // which is taken out in each pass so that the next count starts at zero.
    CraftManager::Reset();
    const auto belongings = Belongings();
    for (const Work work : {Work::LevelUp, Work::QualityUp, Work::Melt}) {
        AskFor(work);
        Screen::Click("WorkButton");
        EXPECT_EQ(Belongings(), belongings);
        EXPECT_EQ(visit.TakeErrors().size(), 1u);
        visit.GoToTown();
    }
}

TEST_F(Smithy, MeltingWithTooFewDiamondsTakesNoGold) {
    CraftManager::Reset();
    // This recipe asks for 201 diamonds and he has 200, with gold to spare. Both prices have to be
    // checked before either is taken, or the gold would be gone for nothing.
    CraftManager::Load(
        ParseDocument("<Craft><Recipes type='SteelWood'><Melt><Ingredients>"
                      "<Price goldCoeff='2' value='201'/></Ingredients></Melt></Recipes></Craft>"));
    Give(kSword);
    Have(Work::Melt);
    EXPECT_EQ(Bags().Gold(), 5000u);
    EXPECT_EQ(Count(kSword), 1);
}

TEST_F(Smithy, KeysAloneReachEveryButton) {
    Bags().AddInventoryItem(Make(kSword, 1, Rare));
    Give(kRuby);
    Give(kEmerald);
    // The last button of a row brings up the item message, and the Enter after it closes that
    // message so that the next row can begin.
    const auto press = [](std::initializer_list<const char*> buttons) {
        for (const char* button : buttons) PressByKeys(button);
        Screen::Tap(Key::Enter);  // for the message
        Screen::Settle();
    };
    visit.Open(BuildingType::Blacksmith, "Smithy");
    press({"Upgrade/ModeButton", "CraftTab/Craft", "ItemInfo/TopButton", "ItemLevelUpWindow/CloseButton",
           "ItemInfo/TopButton", "WorkButton"});
    // Left and then right comes back to the gem shown first, and both arrows have been reached by
    // key.
    press({"ItemInfo/BottomButton", "LeftArrow", "RightArrow", "WorkButton"});
    EXPECT_EQ(Bags().GetItem(kFirstInBag)->Level(), 2u);
    EXPECT_EQ(Bags().GetItem(kFirstInBag)->ItemQuality(), Legendary);
    press({"BlacksmithWindow/BackButton", "Melt/ModeButton", "CraftTab/Craft", "ItemInfo/BottomButton",
           "WorkButton"});
    EXPECT_EQ(Count(kSword), 0);
}
