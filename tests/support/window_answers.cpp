#include "support/window_answers.h"

#include <ranges>

#include "characters/game_player.h"
#include "engine/interface/interface.h"
#include "engine/scene/scene.h"
#include "gui/front/gui_keyboard.h"
#include "gui/front/gui_window.h"
#include "items/equipment/dress_item_data.h"
#include "support/running_game.h"
#include "support/screen.h"
#include "windows/hero/gui_chest_window.h"
#include "windows/items/gui_item_panel.h"

using namespace engine;

namespace WindowAnswers {
namespace {

/// The names of controls, those that he likes best first.
constexpr std::string_view kLikedControls[] = {"YesButton",  "OkButton",   "Cards/Left",
                                               "SkipButton", "NextButton", "CloseButton"};

SceneObject* find_control(const GUIWindow& window, std::string_view names) {
    const std::size_t slash = names.find('/');
    SceneObject* const first = window.Object().FindNamed(names.substr(0, slash));
    return first && slash != names.npos ? first->FindNamed(names.substr(slash + 1)) : first;
}

/// He takes all that a chest holds, and what lies on the ground, without putting it on where he has the
/// choice.
bool take_things(RunningGame& game, const GUIWindow& window) {
    const bool is_panel = dynamic_cast<const GUIItemPanel*>(&window);
    if (!is_panel && !dynamic_cast<const GUIChestWindow*>(&window)) return false;
    const SceneObject* const bottom = window.Object().FindNamed("BottomButton");
    if (bottom && Click(game, *bottom)) return true;
    for (const Button* button : window.Object().FindAllBelow<Button>())
        if (button->Object().Tag() == GUIKeyboard::kMainTag && Click(game, button->Object())) return true;
    return false;
}

}  // namespace

void Answer(RunningGame& game) {
    if (LeaveAdvice(game)) return;
    auto windows = Scene::FindAll<GUIWindow>();
    std::erase_if(windows, [](const GUIWindow* window) { return !window->IsOpen() || !window->IsShown(); });
    for (const GUIWindow* window : windows | std::views::reverse)
        if (take_things(game, *window)) return;
    for (const GUIWindow* window : windows)
        for (const std::string_view name : kLikedControls)
            if (const SceneObject* control = find_control(*window, name); control && Click(game, *control))
                return;
    if (windows.empty()) return;
    for (const bool down : {true, false}) {
        Input::Feed::KeyChanged(Key::Escape, down);
        game.Step();
    }
}

bool LeaveAdvice(RunningGame& game) {
    const SceneObject* const button = Screen::Find("AdviceScreen/ToDungeonButton");
    if (button) Click(game, *button);
    return button != nullptr;
}

bool Click(RunningGame& game, const SceneObject& control) {
    if (!control.IsActive() || !Interface::IsInteractable(control)) return false;
    if (const auto* button = control.Find<Control>(); button && !button->IsInteractable()) return false;
    const Rect place = control.Find<Rectangle>()->ScreenRect();
    const Vec2 middle{place.x + place.width / 2, place.y + place.height / 2};
    const SceneObject* const top = Interface::FindAt(middle);
    if (!top || !top->IsBelow(control)) return false;
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        Input::Feed::TouchChanged(kMouseTouch, middle, phase);
        game.Step();
    }
    return true;
}

void WearTheBest() {
    GamePlayer& hero = PlayerProfile::GamePlayer();
    HumanInventory& inventory = hero.PlayerInventory();
    for (const SlotType bag : {SlotType::Weapons, SlotType::Inventory}) {
        for (std::int32_t i = inventory.GetNumSlots(bag); i-- > 0;) {
            const auto item = std::dynamic_pointer_cast<DressItemData>(inventory.GetItem({bag, i}));
            if (!item || item->Level() > hero.PlayerStats().Level()) continue;
            const auto worn = inventory.FindClothesOfType(item->DressInfo().ClothesType(), {});
            if (worn.empty() || worn.front()->BuyPrice().value < item->BuyPrice().value)
                inventory.ToClothSlot({bag, i});
        }
    }
}

}  // namespace WindowAnswers
