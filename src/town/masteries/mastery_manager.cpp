/*
 * Owns the definitions of the masteries and the hero's progress in them, in two arrays indexed by
 * type, and coordinates the one training that may run. Definitions are loaded and checked first;
 * loading a save then creates or clears the progress before filling it. Starting, breaking and
 * updating go through here, so the shared event runs after the mastery has changed. The mastery
 * whose training ended is remembered and saved until it is cleared or another training starts or
 * breaks.
 */
#include "town/masteries/mastery_manager.h"

#include <algorithm>
#include <array>
#include <memory>
#include <optional>
#include <ranges>
#include <string>
#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/save/binary_unit.h"
#include "engine/base/enum_words.h"
#include "save/save_blocks.h"
#include "town/masteries/mastery_info.h"
#include "town/masteries/training_info.h"

namespace MasteryManager {
namespace {

constexpr std::size_t kCount = static_cast<std::size_t>(MasteryType::Count);

struct State {
    // By MasteryType.
    std::array<std::unique_ptr<MasteryInfo>, kCount> mastery_info;
    // Declared after the definitions and so destroyed before them, which matters because each
    // MasteryData keeps a reference to its MasteryInfo.
    std::array<std::unique_ptr<MasteryData>, kCount> mastery_data;

    MasteryData* ended_training_mastery = nullptr;
    GameEvent::EventInvoker<> event_training_mastery_changed;
};
std::unique_ptr<State> state = std::make_unique<State>();

std::size_t place_of(MasteryType type) {
    return static_cast<std::size_t>(type);
}

std::string name_of(MasteryType type) {
    return std::string(engine::EnumText(type));
}

/// None before the save game is read.
auto masteries() {
    // The view is lazy and refers to the current state, so it must not be kept across Reset.
    return state->mastery_data | std::views::filter([](const auto& mastery) { return mastery != nullptr; });
}

void add(const XmlNode& element) {
    auto info = std::make_unique<MasteryInfo>();
    try {
        info->Load(element);
    } catch (AssetLoadException& error) {
        error.AddMessage("MasteryManager::Load: can't load mastery info");
        throw;
    }
    // The place is known only after loading, since the type comes from the element. A definition
    // that throws never reaches the array.
    auto& place = state->mastery_info[place_of(info->Type())];
    if (place) throw AssetLoadException("MasteryManager::Load: dublicate mastery = " + name_of(info->Type()));
    place = std::move(info);
}

// Existing progress is cleared in place rather than replaced, so pointers to it stay valid when
// another save is loaded. A mastery whose training table is missing gets no progress object.
void create_default_data() {
    for (const auto& info : state->mastery_info) {
        if (!info) continue;
        auto& mastery = state->mastery_data[place_of(info->Type())];
        if (mastery)
            mastery->ClearMasteryData();
        else if (const TrainingInfo* const table = TrainingInfoManager::GetTrainingInfo(info->TrainingInfo()))
            mastery = std::make_unique<MasteryData>(*info, *table);
    }
}

void write_type(BinaryUnit& unit, const MasteryData& mastery) {
    // The enum's number goes into the save, so changing the order of MasteryType would make old
    // saves name other masteries.
    unit.Stream().WriteByte(static_cast<std::uint8_t>(mastery.Info().Type()));
}

std::optional<MasteryType> read_type(BinaryUnit& unit) {
    std::uint8_t type;
    // Rewinds because the type is the first byte; afterwards the stream stands where
    // MasteryData::Load goes on.
    unit.Stream().Seek(0);
    if (!unit.Stream().ReadByte(type)) return {};
    // The byte may match no mastery. GetMasteryData checks the range, so an index of kCount or
    // more ends as null there.
    return static_cast<MasteryType>(type);
}

bool load_mastery(BinaryUnit& unit) {
    const std::optional<MasteryType> type = read_type(unit);
    // The type byte is read before the unit's kind is checked, but it is used only if both are
    // right.
    if (unit.Type() != BinaryUnitType::Mastery || !type) return false;
    MasteryData* const mastery = GetMasteryData(*type);
    if (!mastery) {
        GameLog::Error("MasteryManager::LoadMasteryData: Can't find mastery info with type = " +
                       std::to_string(place_of(*type)));
        return false;
    }
    if (mastery->Load(unit)) return true;
    GameLog::Error("MasteryManager::LoadMasteryData: Can't load mastery data with type = " + name_of(*type));
    return false;
}

}  // namespace

void Reset() {
    // Destroys definitions, progress and the event together, so pointers and references handed out
    // earlier become invalid.
    state = std::make_unique<State>();
}

void Load(const XmlNode& root) {
    if (root.name != "MasteryInfo")
        throw AssetLoadException("MasteryManager::Load: wrong xml tag: " + root.name);
    for (const XmlNode& child : root.children)
        if (child.name == "Mastery") add(child);
}

// Needs both the masteries and the training tables loaded. It stops at the first gap and names it,
// so create_default_data later finds a definition and a table for each type.
void CheckData() {
    for (std::size_t i = 0; i < kCount; ++i) {
        const std::string name = name_of(static_cast<MasteryType>(i));
        const auto& info = state->mastery_info[i];
        if (!info) throw AssetLoadException("MasteryManager::CheckData: no file in MasteryInfo has " + name);
        if (!TrainingInfoManager::GetTrainingInfo(info->TrainingInfo()))
            throw AssetLoadException("MasteryManager::CheckData: no file in TrainingInfo has the table \"" +
                                     info->TrainingInfo() + "\" of " + name);
    }
}

const MasteryInfo* GetMasteryInfo(MasteryType type) {
    // The cast to an unsigned index lets one comparison reject all values outside the array.
    return place_of(type) < kCount ? state->mastery_info[place_of(type)].get() : nullptr;
}

MasteryData* GetMasteryData(MasteryType type) {
    return place_of(type) < kCount ? state->mastery_data[place_of(type)].get() : nullptr;
}

bool TrySetMasteryLevel(std::string_view name, std::int32_t level) {
    // An unknown name becomes Unknown, for which no mastery is found, and the result is false. A
    // level out of range still counts as success, because SetLevel cuts it.
    MasteryData* const mastery = GetMasteryData(MasteryInfo::GetMasteryType(name));
    if (mastery) mastery->SetLevel(level);
    return mastery != nullptr;
}

bool CanImproveSomeSkill() {
    return std::ranges::any_of(masteries(), &MasteryData::NeedShowAttentionMark);
}

bool TryStartTraining(MasteryData& mastery) {
    // A refused start leaves the ended mastery remembered and runs no event.
    if (!mastery.TryStartTraining()) return false;
    state->ended_training_mastery = nullptr;
    state->event_training_mastery_changed.Run();
    return true;
}

void BreakTraining() {
    MasteryData* const mastery = TrainingMastery();
    if (!mastery) return;
    // Forgotten first, because breaking the training asks for a save and the ended mastery belongs
    // to it.
    state->ended_training_mastery = nullptr;
    mastery->BreakTraining();
    state->event_training_mastery_changed.Run();
}

void Update() {
    MasteryData* const mastery = TrainingMastery();
    if (!mastery) return;
    mastery->Update();
    // The pointer from before the update is needed here: once the training has ended,
    // TrainingMastery no longer finds this mastery. The event runs at the end of a training, not
    // at each update.
    if (!mastery->IsTrainingInProgress()) state->event_training_mastery_changed.Run();
}

// The first one found is enough, since a training can't start while another runs.
MasteryData* TrainingMastery() {
    for (const auto& mastery : masteries())
        if (mastery->IsTrainingInProgress()) return mastery.get();
    return nullptr;
}

GameEvent::Event<>& EventTrainingMasteryChanged() {
    return state->event_training_mastery_changed;
}

MasteryData* EndedTrainingMastery() {
    return state->ended_training_mastery;
}

void SetEndedTrainingMastery(MasteryData& mastery) {
    state->ended_training_mastery = &mastery;
}

void ClearEndedTrainingMastery() {
    state->ended_training_mastery = nullptr;
    // The ended mastery is part of the save, so without this it would come back at the next load.
    PlayerProfile::SaveMastery(true);
}

void SaveMasteryData(BinaryUnit& unit) {
    for (const auto& mastery : masteries()) {
        BinaryUnit& child = unit.CreateChildUnit(BinaryUnitType::Mastery);
        write_type(child, *mastery);
        mastery->Save(child);
    }
    // This byte goes into the unit's own stream, apart from the child units. With nothing ended
    // the stream stays empty, and read_type then returns no value on loading.
    if (state->ended_training_mastery) write_type(unit, *state->ended_training_mastery);
}

bool LoadMasteryData(BinaryUnit& unit) {
    // Comes first so that masteries absent from the save are left at level 0 instead of keeping
    // the previous game's progress.
    create_default_data();
    bool is_whole = true;
    // Goes on after a failed mastery, so the others are still loaded and the result reports the
    // loss.
    for (int i = 0; i < unit.NumChildren(); ++i) is_whole &= load_mastery(unit.GetChild(i));

    // A running training takes precedence, and the stored ended mastery is then ignored.
    const std::optional<MasteryType> ended = TrainingMastery() ? std::nullopt : read_type(unit);
    state->ended_training_mastery = ended ? GetMasteryData(*ended) : nullptr;
    if (TrainingMastery()) state->event_training_mastery_changed.Run();
    return is_whole;
}

void ClearMasteryData() {
    for (const auto& mastery : masteries()) mastery->ClearMasteryData();
    // The objects stay alive when cleared, so the pointer would still name an ended training of
    // the old game.
    state->ended_training_mastery = nullptr;
}

}  // namespace MasteryManager
