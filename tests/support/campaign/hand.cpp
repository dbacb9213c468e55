#include "support/campaign/hand.h"

#include <map>

#include "engine/scene/scene.h"
#include "support/screen.h"
#include "support/window_answers.h"
#include "town/masteries/mastery_manager.h"
#include "town/quests/quest_manager.h"
#include "town/salary_manager.h"

using Screen::Find;
using Stuck = ScriptedPlayer::Stuck;

namespace {

constexpr float kFade = 0.4f, kPatience = 12;  // seconds
constexpr int kMostClicks = 60;

/// What may lie on top comes first.
constexpr std::string_view kWaysOut[] = {"TakeButton", "GetButton", "NoButton", "OkButton"};

bool is_news_due() {
    return SalaryManager::NeedGetSalary() || MasteryManager::EndedTrainingMastery() ||
           QuestManager::HasQuestRewards();
}

}  // namespace

void Hand::Press(std::string_view names) {
    if (!game.RunUntil([&] { return try_to_press(Find(names)); }, kPatience))
        throw Stuck("he can't press " + std::string(names) + ScriptedPlayer::OpenWindows());
}

void Hand::PressInList(std::string_view list, std::size_t place) {
    const engine::SceneObject* const shown = Find(list);
    const bool is_there = shown && place < shown->Children().size();
    if (is_there) WindowAnswers::ScrollTo(game, *shown->Children()[place]);
    if (!is_there || !try_to_press(shown->Children()[place]))
        throw Stuck("he can't press place " + std::to_string(place) + " of " + std::string(list) +
                    ScriptedPlayer::OpenWindows());
}

void Hand::PressInBag(SlotIdentifier slot) {
    using enum SlotType;
    const std::map<SlotType, std::string> tabs = {
        {Weapons, "Weapons"}, {Items, "Items"}, {Gems, "Gems"}, {Potions, "Potions"}};
    if (!Find("InventoryWindow")) Press("InventoryButton");
    try_to_press(Find("InventoryWindow/" + tabs.at(slot.Type) + "Button"));  // it may be the chosen one
    PressInList("InventoryWindow/SlotsContainer", static_cast<std::size_t>(slot.Index));
}

void Hand::Open(BuildingType building) {
    for (int tries = 0; tries < 3; ++tries) {
        GoToTheStreet();
        newcomer.GoInto(building);
        game.Run(kFade);
        if (Find("Houses/MainTab") || Find("GateWindow")) return;
    }
    throw Stuck("he doesn't get into the " + std::string(engine::EnumText(building)));
}

void Hand::Open(BuildingType building, std::string_view tab) {
    Open(building);
    Press("MainTab/" + std::string(tab) + "Button");
}

void Hand::CloseWindows() {
    for (int clicks = 0; ScriptedPlayer::IsHeldUp(); ++clicks) {
        if (clicks == kMostClicks) throw Stuck("there is no way out" + ScriptedPlayer::OpenWindows());
        close_one_window();
    }
}

void Hand::GoToTheStreet() {
    do CloseWindows();
    while (is_news_due() && game.RunUntil(ScriptedPlayer::IsHeldUp, kPatience / 2));
}

bool Hand::try_to_press(const engine::SceneObject* control) {
    if (!control || !WindowAnswers::Click(game, *control)) return false;
    game.Run(kFade);
    return true;
}

void Hand::close_one_window() {
    for (const std::string_view button : kWaysOut)
        if (try_to_press(Find(button))) return;
    WindowAnswers::Escape(game);
    game.Run(kFade);
}
