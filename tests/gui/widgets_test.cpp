#include <gtest/gtest.h>

#include "characters/effects/effect_data_list.h"
#include "characters/effects/kinds/timed_parameter_effects.h"
#include "engine/content.h"
#include "engine/interface/interface.h"
#include "game/components.h"
#include "gui/widgets/gui_attention_mark.h"
#include "gui/widgets/gui_effects.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_movable_icon.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "items/inventory/chest_inventory.h"
#include "items/item_scene.h"

using namespace engine;

namespace {

struct EffectsWindow : Component {
    void Describe(Fields& fields) override { effects.Describe(fields); }
    GUIEffects effects;
};

struct Widgets : testing::Test {
    /// It covers the screen.
    SceneObject& Place(const std::string& components) {
        return *content
                    .Place("<Object name='Screen'><Canvas/><Object name='Widget'>" + components +
                           "</Object></Object>")
                    .Children()[0];
    }
    static void Send(TouchPhase phase) {
        Interface::Arrange();
        Interface::SendPointer({0, {50, 50}, phase});
    }
    static void Click() {
        Send(TouchPhase::Began);
        Send(TouchPhase::Ended);
    }

    TestContent content;
    int clicks = 0;
};

TEST_F(Widgets, ATextButtonThatOnlyLooksDisabledStillAnswers) {
    SceneObject& object = Place(
        "<Button/><Text/><CanvasGroup/><GUIInteractableButton button='.' text='.' canvasGroup='.' "
        "textKey='buy'/>");
    auto& button = *object.Find<GUIInteractableButton>();
    EXPECT_EQ(object.Find<Text>()->Content(), "buy") << "also in a window that never shows its buttons";
    button.EventClick().Connect([&] { ++clicks; });
    button.SetText("sold");
    button.Hide();
    Click();
    button.Show();
    EXPECT_EQ(object.Find<Text>()->Content(), "buy");
    button.SetFakeDisabled(true);
    EXPECT_EQ(object.Find<CanvasGroup>()->Alpha(), 0.5f);
    Click();
    button.SetDisabled(true);
    Click();
    EXPECT_EQ(clicks, 1);
}

TEST_F(Widgets, APictureButtonShowsItsStateWithThePicturesItHas) {
    SceneObject& object = Place("<Image/><GUITripleStateButton image='.'/>");
    auto& button = *object.Find<GUITripleStateButton>();
    const Image& image = *object.Find<Image>();
    const auto plain = std::make_shared<Sprite>(), lit = std::make_shared<Sprite>(),
               grey = std::make_shared<Sprite>();
    button.EventClick().Connect([&] { ++clicks; });
    button.SetSpriteList({plain, lit, grey});
    Send(TouchPhase::Began);
    EXPECT_EQ(image.GetSprite(), lit);
    Send(TouchPhase::Ended);
    EXPECT_EQ(image.GetSprite(), plain);
    button.SetActive(true);
    button.SetDisabled(true);
    Click();
    EXPECT_EQ(image.GetSprite(), grey);
    button.SetSpriteList({plain, lit, nullptr});
    EXPECT_EQ(image.GetSprite(), lit);
    EXPECT_EQ(clicks, 1);
}

TEST_F(Widgets, OfTwoMarksWithOneKeyTheFirstCounts) {
    const std::string mark = "<GUIAttentionMark key='bag' animationObject='.'/>";
    SceneObject &first = Place(mark), &second = Place(mark);
    first.Find<GUIAttentionMark>()->Init();
    second.Find<GUIAttentionMark>()->Init();
    EXPECT_FALSE(first.IsActive());
    EXPECT_TRUE(second.IsActive());
    EXPECT_EQ(&AttentionMarkBase::GetMark("bag")->Object(), &first);
}

TEST_F(Widgets, AListOfEffectsUsesItsLinesAgain) {
    content.Write("Line.xml",
                  "<Object name='Line'><Text/><GUICharacterEffect effectText='.'>"
                  "<activeAnimation text='.' minValue='0.5'/></GUICharacterEffect></Object>");
    Components::Register([](ComponentList& list) {
        AddGameplayComponents(list);
        list.Add<EffectsWindow>();
    });
    SceneObject& lines = Place("<EffectsWindow effectsContainer='.' effectPrefab='Line'/>");
    GUIEffects& shown = lines.Find<EffectsWindow>()->effects;
    const ParameterTimedEffectInfo info({}, {}, CharacterParameterType::Armor, {});
    for (const std::size_t count : {5u, 3u, 0u}) {
        EffectDataList effects;
        for (std::size_t i = 0; i < count; ++i) effects.AddEffect(info.CreateData(1, {}, {}));
        shown.SetEffects(&effects);
        EXPECT_EQ(lines.FindAllBelow<Text>().size(), count);
        EXPECT_EQ(lines.Children().size(), 5u);
    }
    shown.SetEffectActive(1, false, true);
    shown.SetEffectActive(5, false, true);
    EXPECT_EQ(lines.Children()[1]->Find<Text>()->GetColor().a, 0.5f);
}

struct DraggedIcon : testing::Test, ItemScene {};

TEST_F(DraggedIcon, MovesItsItemsOnlyOntoASlot) {
    LoadItems("<Info id='1' type='Key' keyType='Key1'/>");
    SceneObject& icon =
        content.Place("<Object name='Dragged'><Text/><Object name='Icon'><Image/></Object></Object>");
    GUIMovableIcon dragged(icon, Scene::Create("Window"));
    ChestInventory from({4, 4, false}), to({4, 4, false});
    const SlotIdentifier slot = *from.AddInventoryItem(NewItem(1));
    for (const int index : {-1, 2}) {
        dragged.StartMove(from, slot, 1, nullptr);
        EXPECT_EQ(icon.LocalScale(), Vec3(1));
        dragged.EndMove(to, {slot.Type, index});
        EXPECT_EQ(icon.LocalScale(), Vec3(0));
        EXPECT_EQ(to.IsEmpty(), index < 0);
    }
}

}  // namespace
