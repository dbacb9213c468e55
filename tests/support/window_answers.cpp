#include "support/window_answers.h"

#include <algorithm>
#include <optional>
#include <ranges>
#include <string>
#include <string_view>
#include <vector>

#include "characters/game_player.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/scene.h"
#include "gui/front/gui_keyboard.h"
#include "gui/front/gui_window.h"
#include "items/equipment/dress_item_data.h"
#include "rules/balance/game_variables.h"
#include "services/ads/game_ads.h"
#include "support/hero.h"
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
constexpr float kFade = 0.5f;  // seconds in which a window comes or goes

bool click_named(RunningGame& game, std::string_view names) {
    const SceneObject* const control = Screen::Find(names);
    return control && Click(game, *control);
}

bool click_and_wait(RunningGame& game, std::string_view names) {
    if (!click_named(game, names)) return false;
    game.Run(kFade);
    return true;
}

/// He takes all that a chest holds, and what lies on the ground, without putting it on where he has the
/// choice.
bool take_things(RunningGame& game, const GUIWindow& window) {
    const bool is_panel = dynamic_cast<const GUIItemPanel*>(&window);
    if (!is_panel && !dynamic_cast<const GUIChestWindow*>(&window)) return false;
    if (is_panel && Screen::Find("InventoryWindow")) return false;  // there the lower button throws it away
    const SceneObject* const bottom = window.Object().FindNamed("BottomButton");
    if (bottom && Click(game, *bottom)) return true;
    for (const Button* button : window.Object().FindAllBelow<Button>())
        if (button->Object().Tag() == GUIKeyboard::kMainTag && Click(game, button->Object())) return true;
    return false;
}

/// Something in his bags, and where the inventory shows it.
struct Carried {
    const ItemData* item;
    std::string_view tab;
    std::size_t slot;
};

std::vector<Carried> carried_gear() {
    using enum SlotType;
    std::vector<Carried> gear;
    for (const auto& [bag, tab] : {std::pair(Weapons, "WeaponsButton"), std::pair(Items, "ItemsButton")})
        for (std::int32_t i = 0; i < Hero::Bags().GetNumSlots(bag); ++i)
            if (const auto item = Hero::Bags().GetItem({bag, i}); item && item->IsDressItem())
                gear.push_back({item.get(), tab, static_cast<std::size_t>(i)});
    return gear;
}

struct Chore {
    Carried thing;
    std::vector<std::string_view> clicks;  // after the one on its slot
};

std::optional<Chore> next_chore(const Taste& is_better) {
    const std::vector<Carried> gear = carried_gear();
    for (const Carried& thing : gear)
        if (is_better(*thing.item)) return Chore{thing, {"ItemInfo/TopButton"}};
    if (gear.empty() || PlayerProfile::GamePlayer().OverweightStatus() <= OverweightStatus::NormalWeight)
        return {};
    const auto weight_for_money = [](const Carried& thing) {
        return thing.item->Info().Weight() / static_cast<float>(thing.item->BuyPrice().value + 1);
    };
    return Chore{std::ranges::max(gear, {}, weight_for_money), {"ItemInfo/BottomButton", "YesButton"}};
}

bool carry_out(RunningGame& game, const Chore& chore) {
    click_and_wait(game, chore.thing.tab);
    const SceneObject* const bag = Screen::Find("InventoryWindow/SlotsContainer");
    if (!bag) return false;
    const SceneObject& slot = *bag->Children()[chore.thing.slot];
    ScrollTo(game, slot);
    if (!Click(game, slot)) return false;
    game.Run(kFade);
    return std::ranges::all_of(chore.clicks,
                               [&](std::string_view control) { return click_and_wait(game, control); });
}

}  // namespace

void Answer(RunningGame& game) {
    if (LeaveAdvice(game)) return;
    auto windows = Scene::FindAll<GUIWindow>();
    std::erase_if(windows, [](const GUIWindow* window) { return !window->IsOpen(); });
    if (windows.empty() || !std::ranges::all_of(windows, &GUIWindow::IsShown)) return;
    for (const GUIWindow* window : windows | std::views::reverse) {
        if (take_things(game, *window)) return;
        for (const std::string_view name : kLikedControls)
            if (click_named(game, window->Object().Name() + '/' + std::string(name))) return;
    }
    Escape(game);
}

void Escape(RunningGame& game) {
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

bool GetUp(RunningGame& game) {
    const bool can_pay = Hero::Bags().Diamonds() >= GameVariables::Resurrection.DiamondsPrice;
    if (!Screen::Find("ResurrectionWindow") || !(can_pay || GameAds::IsRewardedAdReady())) return false;
    click_named(game, can_pay ? "ResurrectionWindow/DiamondsButton" : "ResurrectionWindow/AdsButton");
    return true;
}

bool IsBetter(const ItemData& item) {
    const auto* const dress = dynamic_cast<const DressItemData*>(&item);
    if (!dress || item.Level() > Hero::Stats().Level()) return false;
    return std::ranges::all_of(
        Hero::Bags().FindClothesOfType(dress->DressInfo().ClothesType(), {}),
        [&](const auto& worn) { return worn->BuyPrice().value < item.BuyPrice().value; });
}

bool WearTheBest(RunningGame& game, const Taste& is_better) {
    constexpr int kMostChores = 20;
    if (!next_chore(is_better)) return true;
    if (!click_and_wait(game, "InventoryButton")) return false;
    for (int done = 0; const auto chore = next_chore(is_better); ++done)
        if (done == kMostChores || !carry_out(game, *chore)) return false;
    return click_and_wait(game, "InventoryWindow/CloseButton");
}

void ScrollTo(RunningGame& game, const SceneObject& control) {
    constexpr int kMostNotches = 60;
    const ScrollView* const list = control.FindAbove<ScrollView>();
    if (!list) return;
    const Rect view = list->Object().Find<Rectangle>()->ScreenRect();
    for (int notches = 0; notches < kMostNotches; ++notches) {
        const Vec2 middle = control.Find<Rectangle>()->ScreenRect().Middle();
        if (std::abs(middle.y - view.Middle().y) < 0.45f * view.height) return;
        Input::Feed::PointerMoved(view.Middle());
        Input::Feed::WheelTurned(middle.y > view.Middle().y ? 1 : -1);
        game.Run(0.1f);
    }
}

bool Click(RunningGame& game, const SceneObject& control) {
    if (!control.IsActive() || !Interface::IsInteractable(control)) return false;
    if (const auto* button = control.Find<Control>(); button && !button->IsInteractable()) return false;
    const Rect place = control.Find<Rectangle>()->ScreenRect();
    const Vec2 middle = place.Middle();
    const SceneObject* const top = Interface::FindAt(middle);
    if (!top || !top->IsBelow(control)) return false;
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        Input::Feed::TouchChanged(kMouseTouch, middle, phase);
        game.Step();
    }
    return true;
}

}  // namespace WindowAnswers
