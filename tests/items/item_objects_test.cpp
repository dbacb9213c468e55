#include <gtest/gtest.h>

#include "game/saved_game.h"
#include "gui/input/object_selector.h"
#include "items/item_scene.h"
#include "items/objects/item.h"
#include "items/objects/item_tooltip.h"
#include "save/game_settings.h"

using namespace engine;

namespace {

struct Chooser : ObjectSelector {
    using ObjectSelector::select;
};

/// Items 1 stone, 2 ghost that always vanishes once the player has had one.
struct ItemObjects : testing::Test, ItemScene {
    ItemObjects() {
        LoadItems(
            "<Info id='1' type='Weapon' weaponType='Mace' address='Stone'><WeaponInfo/></Info>"
            "<Info id='2' type='Weapon' weaponType='Mace' "
            "address='Stone'><DisappearChance>1</DisappearChance>"
            "<WeaponInfo/></Info>");
        content.Write("Stone.xml",
                      "<Object name='Stone'><Body/><SphereCollider radius='0.1'/>"
                      "<Weapon itemRigidbody='.' dropColliders='.' soundMaterial='Stone'/></Object>");
    }

    void Select(Item* item) { chooser.select(item); }
    Chooser& chooser = Scene::Create("Selector").Add<Chooser>();

    static void ShowNames(bool on) {
        GameSettings::Parameters parameters;
        parameters.ShowItemNames = on;
        GameSettings::Apply(parameters);
    }
    static Item& Drop(std::uint16_t id, Vec3 position) {
        const auto data = NewItem(id);
        data->SetPosition(position);
        Item* made = nullptr;
        ItemInfo::CreateItemObjectAsync(data, [&](LoadResult, Item* item) { made = item; });
        Arrive();
        return *made;
    }
};

}  // namespace

TEST_F(ItemObjects, AreSavedWhereTheyCameToRestAndStartAtRestAgain) {
    content.Place("<Object layer='Ground'><BoxCollider size='20 1 20' center='0 -0.5 0'/></Object>");
    Item& stone = Drop(1, {0, 1, 0});
    stone.SetVelocity({2, 0, 0});
    Step(3);
    EXPECT_NEAR(stone.Position().y, 0.1f, 0.02f);
    EXPECT_GT(stone.Position().x, 0.3f);
    BinaryUnit unit(BinaryUnitType::Item);
    stone.Save(unit);
    unit.Stream().Seek(0);
    EXPECT_EQ(ItemsManager::GetInfo(1)->CreateData(unit)->Position(), stone.Position());

    stone.SetVelocity({5, 5, 5});
    stone.EndInteraction(nullptr);
    Item& again = Drop(1, {1, 2, 3});
    EXPECT_EQ(&again, &stone);
    EXPECT_EQ(again.Position(), Vec3(1, 2, 3));
    EXPECT_EQ(again.Object().Find<Body>()->Velocity(), Vec3(0));
}

TEST_F(ItemObjects, WithoutAnItemOrATemplateAreErrors) {
    LoadItems(
        "<Info id='1' type='Weapon' weaponType='Mace' address='Nothing'><WeaponInfo/></Info>"
        "<Info id='2' type='Weapon' weaponType='Mace' address='Air'><WeaponInfo/></Info>");
    content.Write("Air.xml", "<Object name='Air'/>");
    std::string heard;
    for (const std::uint16_t id : {1, 2})
        ItemInfo::CreateItemObjectAsync(NewItem(id), [&heard, id](LoadResult result, Item* item) {
            heard += std::to_string(id) + (result == LoadResult::Fail && !item ? " fails" : "?");
        });
    Arrive();
    EXPECT_EQ(heard, "1 fails");
    for (const char* line :
         {"can't create game object from Nothing", "should have item component! Prefab: Air"})
        EXPECT_NE(folder.Log().find(line), std::string::npos) << line;
}

TEST_F(ItemObjects, MayVanishWhenThePlayerHasHadOne) {
    SavedGame game;
    Item& ghost = Drop(2, {0, 0, 0});
    Select(&ghost);
    ghost.StartInteraction(&PlayerProfile::GamePlayer());
    EXPECT_TRUE(ghost.Object().IsActive());
    PlayersInventory().AddInventoryItem(NewItem(2));
    ghost.StartInteraction(&PlayerProfile::GamePlayer());
    EXPECT_FALSE(ghost.Object().IsActive());
    EXPECT_FALSE(ObjectSelector::Current());
}

TEST_F(ItemObjects, TellTheirNamesWhileSelected) {
    SavedGame game;
    auto& tooltip = content.Place(
        "<Object name='Tooltip'><ItemTooltip rotateObject='Turned'><showAnimation text='Turned' "
        "duration='0.1'/>"
        "</ItemTooltip><Object name='Turned'><WorldText color='1 1 1 0'/></Object></Object>");
    const auto* const text = tooltip.FindBelow<WorldText>();
    Item& stone = Drop(1, {1, 0, 2});
    stone.SetPhysicsEnabled(false);
    struct Case {
        const char* what;
        std::function<void()> happens;
        bool shown;
    };
    const Case cases[] = {
        {"nothing is selected", [] {}, false},
        {"selected", [&] { Select(&stone); }, true},
        {"names are switched off", [] { ShowNames(false); }, false},
        {"and on", [] { ShowNames(true); }, true},
        {"it is destroyed", [&] { stone.Object().Destroy(); }, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        c.happens();
        Step(0.3f);
        EXPECT_EQ(text->color.a, c.shown ? 1 : 0);
    }
    EXPECT_EQ(tooltip.Position(), Vec3(1, 0, 2));
    EXPECT_NE(text->Content(), "");
}
