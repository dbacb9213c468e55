#include "characters/skills/skill_data.h"
#include "characters/skills/skill_info.h"
#include "core/documents.h"
#include "gui/widgets/panels/gui_player_stat.h"
#include "gui/widgets/panels/gui_quest_task.h"
#include "gui/widgets/panels/gui_skill.h"
#include "gui/widgets/slots/gui_craft_slots.h"
#include "gui/widgets/slots/gui_iap_store_currency_slot.h"
#include "gui/widgets/slots/gui_inventory_slot.h"
#include "gui/widgets/slots/gui_loot_slots.h"
#include "gui/widgets/slots/item_icon.h"
#include "items/equipment/hand_item_info.h"
#include "items/gem_info.h"
#include "levels/levels_statistics.h"
#include "support/bare_mastery.h"
#include "town/quests/quest_manager.h"
#include "town/quests/tasks/task_base.h"
#include "windows/windows_scene.h"

using namespace Screen;

namespace {

struct Widgets : InTown {
    /// In the middle of the screen, under the name "Widget".
    template <class T = engine::Rectangle>
    T& Show(std::string_view address) {
        if (engine::SceneObject* last = Find("Widget")) last->SetActive(false);
        engine::SceneObject& object =
            engine::Instantiate(*engine::Assets::LoadNow<engine::Template>(address), Find("TownHud"));
        object.SetName("Widget");
        return *object.Find<T>();
    }
    static std::size_t Stars() { return Find("Widget/Stars")->FindAllBelow<engine::Image>().size(); }
};

TEST_F(Widgets, EachKindOfSlotWritesItsCountInItsOwnWay) {
    const auto potion = NewItem(108);
    for (const auto& [count, number] : {std::pair{1, std::string()}, {5, "5"}}) {
        Show<GUIInventorySlot>("GUI/Slots/Inventory").SetItem(potion, count, {});
        EXPECT_EQ(TextOf("Widget/Number"), number);
        Show<GUILootSlot>("GUI/Slots/Loot").SetItem({potion, count});
        EXPECT_EQ(TextOf("Widget/Count"), count > 1 ? "x5" : "");
        Show<GUIItemsPackSlot>("GUI/Slots/Pack").SetItem({potion, count});
        EXPECT_EQ(TextOf("Widget/Count"), count > 1 ? " x5" : "");
    }
    auto& ingredient = Show<GUICraftIngredientSlot>("GUI/Slots/Ingredient");
    for (const int owned : {2, 3}) {
        ingredient.SetItem(potion->Info(), owned, 3, owned, {});
        EXPECT_EQ(TextOf("Widget/Count"), "3/" + std::to_string(owned));
        EXPECT_EQ(Find("Widget/Count")->Find<engine::Text>()->GetColor() == GameGUIBase::BadColor(),
                  owned < 3);
    }
    auto& chance = Show<GUICatInBagSlot>("GUI/Lines/Chance");
    for (const auto& [value, text] : {std::pair{0.125f, "12.5%"}, {0.3f, "30%"}, {0.00333f, "0.33%"}}) {
        chance.Set("Gem", value);
        EXPECT_EQ(TextOf("Widget/ValueText"), text);
    }
    Show<GUICraftSlot>("GUI/Slots/Craft")
        .SetItem(NewItem(kSword), 1, SlotOf(ClothesSlotsIndex::Weapon), CraftMode::Melt);
    EXPECT_TRUE(Find("Widget/Dressed"));
    Show<GUIIAPStoreCurrencySlot>("GUI/Slots/CurrencyPack")
        .Set({CurrencyType::Diamond, 500, IAP::IAPProduct::DiamondsTier1});
    EXPECT_EQ(TextOf("Widget/CountText"), "x500");
    EXPECT_FALSE(Find("Widget/SalesObject"));
}

TEST_F(Widgets, TheAmuletsSlotShowsItsGemWithItsStars) {
    auto& slot = Show<GUIInventorySlot>("GUI/Slots/Inventory");
    const auto amulet = std::static_pointer_cast<DressItemData>(NewItem(601));
    const engine::Image& icon = *Find("Widget/Icon")->Find<engine::Image>();
    const auto gem =
        std::static_pointer_cast<GemData>(ItemsManager::GetInfo(701)->CreateData(3, ItemQuality::Common));
    amulet->InsertGem(gem);
    slot.SetItem(amulet, 1, SlotOf(ClothesSlotsIndex::Neck));
    EXPECT_EQ(icon.GetSprite(), gem->Info().Icon());
    EXPECT_EQ(Stars(), 2u);
    amulet->ExtractGem(0);
    slot.SetItem(amulet, 1, SlotOf(ClothesSlotsIndex::Neck));
    EXPECT_FALSE(icon.IsEnabled());
    EXPECT_EQ(Stars(), 0u);
}

TEST_F(Widgets, EpicLayersLieBehindTheIconFollowItsSizeAndAreMadeOnce) {
    Show("GUI/Slots/Item");
    auto& icon = *Find("Widget/Icon")->Find<engine::Image>();
    icon.Object().Add<ItemIcon>().Init(icon, 12);
    icon.Node().SetSize({30, 40});
    Run(0.1f);
    auto& background = *Find("Widget/EpicBackground")->Find<engine::Image>();
    EXPECT_EQ(background.GetSprite(),
              engine::Assets::LoadNow<engine::Sprite>("UI/Weapon/EpicIcons[epic_background_8]"));
    EXPECT_EQ(background.Object().Order() + 3, icon.Object().Order());
    EXPECT_EQ(background.Node().Size(), Vec2(30, 40));
    ItemIconManager::SetItem(&icon, ItemsManager::GetInfo(kSword));
    EXPECT_FALSE(Find("Widget/EpicBackground") || Find("Widget/EpicBackgroundGlow"));
}

TEST_F(Widgets, AnIconThatComesLateLeavesTheNextItemItsOwn) {
    StackableItemInfo late;
    late.Load(
        ParseDocument("<Info id='9999' type='Resource'><Icon atlas='UI/Portraits' icon='guard'/></Info>"));
    const auto guard = engine::Assets::LoadNow<engine::Sprite>(late.IconAddress());
    Show("GUI/Slots/Item");
    auto& icon = *Find("Widget/Icon")->Find<engine::Image>();
    ItemIconManager::SetItem(&icon, &late);
    ItemIconManager::SetItem(&icon, ItemsManager::GetInfo(kSword));
    Run(0.2f);
    EXPECT_EQ(icon.GetSprite(), ItemsManager::GetInfo(kSword)->Icon());
    ItemIconManager::SetItem(&icon, &late);
    Run(0.2f);
    EXPECT_EQ(icon.GetSprite(), guard);
}

TEST_F(Widgets, TheDamageLineFollowsWeaponAndStats) {
    const PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    Show("GUI/Lines/Parameter");
    const std::uint64_t attack = stats.GetUlongParameterValue(CharacterParameterType::Attack);
    EXPECT_EQ(TextOf("Widget/ValueText"), std::to_string(attack));
    const auto sword = std::static_pointer_cast<HandItemData>(NewItem(kSword));
    Bags().AddClothes(sword);
    Step();
    const RangeUlong damage = sword->HandItemParameters().damage;
    EXPECT_EQ(TextOf("Widget/ValueText"),
              std::to_string(attack + damage.Min) + "-" + std::to_string(attack + damage.Max));
}

TEST_F(Widgets, ThePlusSpendsPointsWhileThereAreSomeAndOnlyInTheTown) {
    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    auto& line = Show<GUIPlayerStat>("GUI/Lines/Stat");
    const std::uint64_t all_spent = stats.GetStat(PlayerStatType::Strength) + stats.StatPoints();
    while (stats.StatPoints() > 0) {
        const std::uint64_t before = stats.StatPoints();
        Click("PlusTrigger");
        ASSERT_EQ(stats.StatPoints(), before - 1);
    }
    EXPECT_EQ(TextOf("Widget/ValueText"), std::to_string(all_spent));
    EXPECT_FALSE(Find("Widget/PlusTrigger"));
    stats.IncStatPoints(1);
    EXPECT_TRUE(Find("Widget/PlusTrigger"));
    line.SetCanImprove(false);
    EXPECT_FALSE(Find("Widget/PlusTrigger"));
    AddFloor();
    line.SetCanImprove(true);
    EXPECT_FALSE(Find("Widget/PlusTrigger"));
    Click("Widget/Title");
    EXPECT_EQ(TextOf("BigMessageWindow/Text"), "More damage and health.");
}

TEST_F(Widgets, ATaskLineGetsItsMarkWhenTheTaskIsDone) {
    Quest& quest = *QuestManager::GetQuest("sell_trash");
    QuestManager::StartQuest(&quest, false);
    Show<GUIQuestTask>("GUI/Lines/QuestTask").SetTask(quest.GetTask(0));
    EXPECT_EQ(TextOf("Widget/Title"), "See what the smith will buy");
    EXPECT_FALSE(Find("Widget/MarkIcon"));
    quest.DoneTask(0);
    EXPECT_TRUE(Find("Widget/MarkIcon"));
}

TEST_F(Widgets, ALevelEndLineReadsTheRun) {
    LevelsStatistics::OnNewLevel();
    LevelsStatistics::AddKill();
    Show("GUI/Lines/LevelEnd");
    EXPECT_EQ(TextOf("Widget/Title") + TextOf("Widget/ValueText"), "Enemies killed:1");
}

TEST_F(Widgets, ASkillShowsItsLockUntilItIsLearned) {
    MasteryData mastery = BareMastery();
    const SkillInfo info;
    SkillData skill(mastery, info);
    auto& widget = Show<GUISkill>("GUI/Slots/Skill");
    widget.SetSkill(skill);
    EXPECT_TRUE(Find("Widget/Lock") && TextOf("Widget/Count").empty());
    skill.IncreaseLevel(1);
    EXPECT_TRUE(!Find("Widget/Lock") && TextOf("Widget/Count") == "1");
    widget.SetSkill(skill, 4);
    skill.ResetSkillPoints();
    EXPECT_EQ(TextOf("Widget/Count"), "4");
}

}  // namespace
