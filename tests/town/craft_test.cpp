#include <gtest/gtest.h>

#include "characters/game_player.h"
#include "core/documents.h"
#include "items/equipment/hand_item_info.h"
#include "items/items_manager.h"
#include "support/running_game.h"
#include "town/craft/craft_manager.h"

namespace {

using CraftManager::CraftRecipe;

struct Recipes : testing::Test {
    ~Recipes() override { EXPECT_EQ(game.TakeErrors(), std::vector<std::string>{}); }

    static std::string Document(const std::string& sections) {
        return "<Craft><Recipes type='SteelWood'>" + sections + "</Recipes></Craft>";
    }
    static CraftRecipe Recipe(const std::string& lines) {
        CraftRecipe recipe;
        recipe.Load(ParseDocument("<Ingredients>" + lines + "</Ingredients>"));
        return recipe;
    }
    static std::shared_ptr<ItemData> Make(std::uint16_t id, std::uint64_t level = 1) {
        return ItemsManager::GetInfo(id)->CreateData(level, ItemQuality::Common);
    }

    RunningGame game;
    HumanInventory bags{InventoryGUISettings(20, 4, true)};
};

}  // namespace

TEST_F(Recipes, AWrongDocumentSaysWhatIsWrong) {
    const std::string two = "<Ingredients/><Ingredients/>";
    const std::pair<std::string, const char*> cases[] = {
        {"<Crafts/>", "wrong xml tag: Crafts"},
        {"<Craft><Recipes type='steelwood'/></Craft>", "unknown recipe type"},
        {"<Craft><Recipes type='WoodSteel'/><Recipes type=' WoodSteel'/></Craft>",
         "dublicate recipe type = WoodSteel"},
        {Document("<QualityUp>" + two + "</QualityUp>"),
         "for type SteelWood\nCraftRecipes::Load: dublicate startQuality in QualityUp recipes Ingredients"},
        {Document("<EpicImprove>" + two + "</EpicImprove>"), "dublicate startEpicLevel in EpicImprove"},
        {Document("<Melt>" + two + "</Melt>"), "dublicate quality in Melt"},
        {Document("<EpicMelt>" + two + "</EpicMelt>"), "dublicate epicLevel in EpicMelt"},
        {Document("<LevelUp><Deep><Ingredients><Query itemType='Stele'/></Ingredients></Deep></LevelUp>"),
         "asks for no item"},
        {Document("<LevelUp><Ingredients><Query id='302' count='-1'/></Ingredients></LevelUp>"), "below 0"},
    };
    for (const auto& [text, reason] : cases) {
        CraftManager::Reset();
        EXPECT_PRED_FORMAT2(testing::IsSubstring, reason, LoadError(CraftManager::Load, ParseDocument(text)));
    }
}

TEST_F(Recipes, AMissingOneIsLogged) {
    EXPECT_EQ(CraftManager::GetLevelUpRecipe(CraftRecipeType::WoodLeather), nullptr);
    EXPECT_EQ(CraftManager::GetQualityUpRecipe(CraftRecipeType::SteelWood, ItemQuality::Legendary), nullptr);
    EXPECT_EQ(CraftManager::GetMeltRecipe(CraftRecipeType::SteelWood, ItemQuality::Epic, 9), nullptr);
    const auto errors = game.TakeErrors();
    ASSERT_EQ(errors.size(), 3u);
    EXPECT_TRUE(errors[0].ends_with("find recipes WoodLeather"));
    EXPECT_TRUE(errors[1].ends_with("start_quality Legendary"));
    EXPECT_TRUE(errors[2].ends_with("epic level 9"));
}

TEST_F(Recipes, CountsAndPricesGrowWithTheLevelAndNeverWrap) {
    constexpr std::uint64_t kHighest = std::numeric_limits<std::uint64_t>::max();
    const std::tuple<std::string, std::uint64_t, std::int32_t> counts[] = {
        {"count='2' levelCoeff='0.5'", 1, 2},
        {"count='2' levelCoeff='0.5'", 9, 6},
        {"count='0' levelCoeff='0.3'", 3, 0},
        {"count='0' levelCoeff='0.7'", 10, 7},
        {"count='0' levelCoeff='0.9'", 10, 9},
        {"levelCoeff='2'", kHighest, std::numeric_limits<std::int32_t>::max()},
    };
    for (const auto& [values, level, count] : counts)
        EXPECT_EQ(Recipe("<Query id='302' " + values + "/>").GetIngredient(0).GetMeltIngredient(level).Count,
                  count)
            << values;

    const CraftRecipe recipe = Recipe("<Price goldCoeff='10' value='5'/>");
    EXPECT_EQ(recipe.GetLevelUpPrice(*Make(1110, 1)), (Price{40, CurrencyType::Gold}));
    EXPECT_EQ(recipe.GetLevelUpPrice(*Make(1110, 9)).value, 1000u);
    EXPECT_EQ(recipe.GetLevelUpPrice(*Make(701, kHighest)).value, kHighest);
    EXPECT_EQ(recipe.GetMeltPrice(*Make(1110, 9)), (CraftPrice{90, 5}));
}

TEST_F(Recipes, IngredientsAreCountedInAllBagsAndTakenFromThePotionsFirst) {
    const CraftRecipe recipe =
        Recipe("<Query itemType='Resource,Potion' level='0' count='4' levelCoeff='1'/>");
    bags.AddInventoryItems(Make(302), 3);
    bags.AddInventoryItems(Make(908), 2);
    EXPECT_EQ(recipe.GetIngredient(0).GetCraftIngredient(bags, 0).Owned, 5);
    EXPECT_TRUE(CraftManager::CheckHasAllIngredients(bags, 1, recipe));
    EXPECT_FALSE(CraftManager::CheckHasAllIngredients(bags, 2, recipe));

    CraftManager::UseIngredients(bags, 0, recipe);
    EXPECT_FALSE(bags.HasItem(ItemType::Potion));
    EXPECT_EQ(bags.GetNumItems({SlotType::Items, 0}), 1);
}

TEST_F(Recipes, AllThatTheSmithListsHasOneThatHisWindowsCanShow) {
    constexpr int kSlots = 4, kSlotsBesideTheGem = 2;
    const auto check = [this](const CraftRecipe* recipe, int slots) {
        ASSERT_TRUE(recipe);
        EXPECT_LE(recipe->NumIngredients(), slots);
        for (const auto& ingredient : recipe->Ingredients()) {
            EXPECT_TRUE(ingredient.GetCraftIngredient(bags, 1).Info);
            EXPECT_TRUE(!ingredient.IsGem() || ingredient.Level() > 0);
        }
    };
    int num_items = 0;
    for (const ItemInfo* info : ItemsManager::GetInfos({})) {
        const auto* const dress = dynamic_cast<const DressItemInfo*>(info);
        if (!dress) continue;
        SCOPED_TRACE(info->Title());
        const CraftRecipeType type = dress->CraftType();
        const auto item = info->CreateData(info->Level().Min, info->GetPossibleItemQuality().MinQuality);
        if (item->LevelCanBeIncreased()) check(CraftManager::GetLevelUpRecipe(type), kSlots);
        for (;; item->ImproveQuality()) {
            ++num_items;
            const ItemQuality quality = item->ItemQuality();
            if (item->CanBeMelted())
                check(CraftManager::GetMeltRecipe(type, quality, dress->EpicLevel()), kSlots);
            if (!item->QualityCanBeImproved()) break;
            if (quality == ItemQuality::Epic) {
                check(CraftManager::GetEpicImproveRecipe(type, dress->EpicLevel()), kSlotsBesideTheGem);
                EXPECT_TRUE(ItemsManager::GetInfo<DressItemInfo>(dress->EpicImprovedId()));
                break;
            }
            check(CraftManager::GetQualityUpRecipe(type, quality), kSlotsBesideTheGem);
        }
    }
    EXPECT_GT(num_items, 50);
}

TEST_F(Recipes, TheEpicSwordIsAThirdBetterThanACommonOne) {
    EXPECT_EQ(ItemsManager::GetInfo<HandItemInfo>(1120)->GetHandItemParameters(14).damage,
              (RangeUlong{24, 33}));
    EXPECT_EQ(ItemsManager::GetInfo<HandItemInfo>(1110)->GetHandItemParameters(14).damage,
              (RangeUlong{18, 25}));
}
