#include "town/tutorials/tutorial_manager.h"

#include <utility>

#include "core/save/saved_values.h"
#include "core/texts/number_forms.h"
#include "town/tutorials/tutorial_base.h"

namespace TutorialManager {
namespace {

/// By type.
constexpr std::string_view kWords[] = {"intro", "town1", "level",  "town2",
                                       "town3", "magic", "potion", "potions_tab"};

struct State {
    std::vector<std::unique_ptr<TutorialBase>> tutorials;
    bool is_any_tutorial_in_progress = false;
};
State state;

TutorialBase* find(TutorialType type) {
    const auto index = static_cast<std::size_t>(type);
    return index < state.tutorials.size() ? state.tutorials[index].get() : nullptr;
}

bool load_record(BinaryUnit& record) {
    record.Stream().Seek(0);
    SavedTutorial saved;
    if (!SaveReader(record.Stream())(saved)) return false;
    TutorialBase* const tutorial = find(static_cast<TutorialType>(saved.type));
    record.Stream().Seek(0);
    return tutorial && tutorial->Load(record);
}

}  // namespace

void Reset() {
    state = {};
}

void Init(std::vector<std::unique_ptr<TutorialBase>> lessons) {
    state.tutorials = std::move(lessons);
}

void Update() {
    state.is_any_tutorial_in_progress = false;
    for (const auto& tutorial : state.tutorials) {
        if (tutorial->State() != TutorialState::Running) continue;
        state.is_any_tutorial_in_progress = true;
        tutorial->Update();
    }
}

void StartTutorial(TutorialType type) {
    if (TutorialBase* const tutorial = find(type)) tutorial->Start();
}

void DoneTutorial(TutorialType type) {
    if (TutorialBase* const tutorial = find(type)) tutorial->Done();
}

TutorialState GetTutorialState(TutorialType type) {
    const TutorialBase* const tutorial = find(type);
    return tutorial ? tutorial->State() : TutorialState::None;
}

bool IsTutorialInProgress(TutorialType type) {
    return GetTutorialState(type) == TutorialState::Running;
}

bool IsAnyTutorialInProgress() {
    return state.is_any_tutorial_in_progress;
}

TutorialType GetTutorialType(std::string_view text) {
    for (int i = 0; i < std::ssize(kWords); ++i)
        if (NumberForms::EqualIgnoringCase(text, kWords[i])) return static_cast<TutorialType>(i);
    return TutorialType::Unknown;
}

void Save(BinaryUnit& unit) {
    for (const auto& tutorial : state.tutorials)
        tutorial->Save(unit.CreateChildUnit(BinaryUnitType::Tutorial));
}

bool Load(BinaryUnit& unit) {
    bool is_whole = true;
    for (int i = 0; i < unit.NumChildren(); ++i) is_whole &= load_record(unit.GetChild(i));
    return is_whole;
}

bool IsDoneIn(const BinaryUnit& unit, TutorialType type) {
    for (int i = 0; i < unit.NumChildren(); ++i) {
        DataStream record(unit.GetChild(i).Stream().GetBytes());
        SavedTutorial saved;
        if (SaveReader(record)(saved) && static_cast<TutorialType>(saved.type) == type)
            return static_cast<TutorialState>(saved.state) == TutorialState::Done;
    }
    return false;
}

void ClearState() {
    for (const auto& tutorial : state.tutorials) tutorial->ClearState();
}

}  // namespace TutorialManager
