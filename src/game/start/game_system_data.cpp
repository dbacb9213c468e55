/*
 * Reads the content phase by phase and hands each document to the manager that owns its root
 * element. start_phase requests all labels of a phase; each one reports to on_label_loaded, which
 * counts them down and starts the next phase when none is left. Language texts are matched by file
 * name, while other documents are XML and go through kLoaders. An error gathers the names of file
 * and label on its way up, and its text stays in the shared state for Failure().
 */
#include "game/start/game_system_data.h"

#include <algorithm>
#include <array>
#include <span>
#include <string>
#include <utility>

#include "ai/ai_manager.h"
#include "ai/controllers/ai_settings_managers.h"
#include "ai/enemy_lists_manager.h"
#include "ai/trees/behaviour_lists_manager.h"
#include "characters/combat/hits_manager.h"
#include "core/assets/asset_load_exception.h"
#include "core/assets/xml_document.h"
#include "core/files/game_log.h"
#include "core/texts/localization.h"
#include "core/texts/unicode.h"
#include "engine/base/xml_audit.h"
#include "items/back_item_settings.h"
#include "items/dressing/face_manager.h"
#include "items/equipment/item_parameters_manager.h"
#include "items/inventory/inventory_manager.h"
#include "items/items_manager.h"
#include "levels/aids/adaptive_assist_manager.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/generation/level_cell.h"
#include "levels/generation/level_scheme.h"
#include "levels/map/levels_manager.h"
#include "levels/objects/traps_settings_manager.h"
#include "rules/balance/difficulty_manager.h"
#include "rules/balance/effects_power_coeffs_manager.h"
#include "rules/balance/experience_manager.h"
#include "rules/balance/game_variables.h"
#include "services/purchases/iap_store.h"
#include "town/craft/craft_manager.h"
#include "town/feasts/magic_chest.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/masteries/mastery_manager.h"
#include "town/masteries/training_info.h"
#include "town/quests/daily_challenge_manager.h"
#include "town/quests/quest_manager.h"
#include "town/salary_manager.h"
#include "town/stores/stores_manager.h"

namespace GameSystemData {
namespace {

/// Its files are one text for each language.
constexpr std::string_view kLocalizationLabel = "Localization";

constexpr std::string_view kFirstLabels[] = {"System"};
constexpr std::string_view kSecondLabels[] = {
    "FaceInfo",       "HitInfo",    "Localization", "InventoryLists", "ItemParameters",
    "BehaviourLists", "Levels",     "LevelSchemes", "LevelCells",     "StoresInfo",
    "TrainingInfo",   "QuestsInfo", "Chests"};
constexpr std::string_view kThirdLabels[] = {"GameInfo", "CharacterInfo", "MasteryInfo"};
/// Later documents speak of things from earlier phases.
constexpr std::array<std::span<const std::string_view>, 3> kPhases{kFirstLabels, kSecondLabels, kThirdLabels};

// The progress of one load. phase is an index into kPhases until it reaches 3, the number of
// phases, which means that all is loaded. labels_running counts the labels of the current phase
// that have not yet reported Ok.
struct State {
    OnAsyncResult callback;  // empty once it has been called
    std::size_t phase = 0;
    std::size_t labels_running = 0;
    std::string failure;
    bool audits = false;
};
State state;

void report(LoadResult result) {
    // Taken out before the call, so that it runs once and the empty member tells labels still
    // under way that the load is over. Were it cleared afterwards, a callback that starts a new
    // load would lose the new callback.
    const OnAsyncResult callback = std::exchange(state.callback, {});
    try {
        if (callback) callback(result);
    } catch (const std::exception& error) {
        GameLog::Error(error.what());
    }
}

/// What can be missed only when all documents have been read.
bool is_content_whole() {
    try {
        MasteryManager::CheckData();
        return true;
    } catch (const AssetLoadException& error) {
        state.failure = error.what();
        GameLog::Error(error.what());
        return false;
    }
}

void start_phase();

void on_label_loaded(LoadResult result) {
    if (!state.callback) return;  // another label has failed
    if (result != LoadResult::Ok) return report(LoadResult::Fail);
    // The second phase, for example, starts at 13: twelve reports only count down, and the
    // thirteenth goes on to the next step.
    if (--state.labels_running > 0) return;
    // Checked in the last phase only, where 2 + 1 equals 3, and before phase moves on: if the
    // check fails, IsLoaded stays false.
    if (state.phase + 1 == kPhases.size() && !is_content_whole()) return report(LoadResult::Fail);
    ++state.phase;
    if (IsLoaded()) return report(LoadResult::Ok);
    start_phase();
}

void start_phase() {
    const auto labels = kPhases[state.phase];
    // The full number is set before the first request. If labels were counted as they are
    // requested, one that reports early could bring the count to zero and start the next phase too
    // soon.
    state.labels_running = labels.size();
    for (const std::string_view label : labels) LoadAsync(label, on_label_loaded);
}

struct Loader {
    std::string_view root_name;
    void (*load)(const XmlNode& root);
};
// LoadAsset takes the first entry that fits, so a root name must occur only once. The order of the
// entries does not decide the order of loading, which comes from the phases. A new kind of
// document needs an entry here.
constexpr Loader kLoaders[] = {
    {"AdaptiveAssistParameters", AdaptiveAssistManager::Load},
    {"AILevelSettings", AILevelSettingsManager::Load},
    {"AISignalSettings", AISignalsSettingsManager::Load},
    {"BackItemSettings", BackItemSettingsManager::Load},
    {"BehaviourLists", BehaviourListsManager::Load},
    {"Characters", AIManager::LoadCharactersInfo},
    {"ChristmasChest", MagicChest::LoadChristmasChest},
    {"ChristmasHoliday", SeasonsAndHolidaysManager::Load},
    {"Craft", CraftManager::Load},
    {"DailyChallenge", DailyChallengeManager::Load},
    {"DifficultyParameters", DifficultyManager::Load},
    {"EffectsPowerCoeffs", EffectsPowerCoeffsManager::Load},
    {"EnemyLists", EnemyListsManager::Load},
    {"Faces", FaceManager::Load},
    {"GameInfo", ItemsManager::Load},
    {"GameVariables", GameVariables::Load},
    {"GuildSalary", SalaryManager::Load},
    {"Hits", HitsManager::Load},
    {"IAPStore", IAPStore::Load},
    {"InventoryLists", InventoryManager::Load},
    {"ItemParameters", ItemParametersManager::Load},
    {"LevelCells", LevelCellsManager::Load},
    {"LevelExperience", ExperienceManager::Load},
    {"Levels", LevelsManager::Load},
    {"LevelSchemes", LevelSchemesManager::Load},
    {"LocalizationInfo", Localization::LoadLocalizationInfo},
    {"MagicChest", MagicChest::LoadMagicChest},
    {"MapLevels", LevelsManager::LoadMapLevels},
    {"MasteryInfo", MasteryManager::Load},
    {"QuestsInfo", QuestManager::Load},
    {"ShrineCards", ShrineCardsManager::Load},
    {"Stores", StoresManager::Load},
    {"TrainingInfo", TrainingInfoManager::Load},
    {"TrapsSettings", TrapsSettingsManager::Load},
};

std::string file_name(const std::string& address) {
    // "Levels/Cave" gives "Cave". Without a slash rfind returns npos, npos + 1 wraps round to 0
    // and the whole address is kept.
    return address.substr(address.rfind('/') + 1);
}

void load_and_audit(const std::string& name, const XmlNode& root) {
    // Created before LoadAsset so that it exists while the loader reads. Its findings are logged
    // but do not fail the load.
    const engine::XmlAudit audit;
    LoadAsset(root);
    for (const std::string& finding : audit.Findings(root)) GameLog::Error(name + ".xml:" + finding);
}

void load_document(const std::string& name, const XmlDocument& document) {
    try {
        const XmlNode& root = document.Root(name);
        state.audits ? load_and_audit(name, root) : LoadAsset(root);
    } catch (AssetLoadException& error) {
        // The error is caught by a reference that is not const, so the message is added to the
        // object itself; the bare throw passes that same object on to load_all, which adds the
        // label.
        error.AddMessage("AssetLoader::LoadAsset: can't load asset from: " + name);
        throw;
    }
}

/// The file's name ends with that of its language.
void load_localization(const std::string& name, const std::string& json) {
    const std::string lower_name = Unicode::ToLower(name);
    for (int i = 0; i < Localization::NumLangs(); ++i) {
        const std::string lang = Unicode::ToLower(Localization::GetLangInfo(i)->Name());
        // Both sides are in lower case: with a language named "English", "Texts_English" fits as
        // "texts_english". The first language that fits wins, so the order matters if one name
        // ends with another.
        if (!lower_name.ends_with(lang)) continue;
        try {
            return Localization::LoadJson(lang, json);
        } catch (AssetLoadException& error) {
            error.AddMessage("AssetLoader::LoadLocalization: can't load localization from: " + name);
            throw;
        }
    }
    // A text without a language is passed over with this warning; the label still succeeds.
    GameLog::Warning("Can't find lang for " + name);
}

template <class T>
using LoadOne = void (*)(const std::string& name, const T& asset);

template <class T>
void load_all(const std::string& label, const std::vector<engine::NamedAsset<T>>& assets, LoadOne<T> load) {
    try {
        // The first document that throws ends the label: those before it stay loaded, those after
        // it are not read.
        for (const auto& [address, asset] : assets) load(file_name(address), *asset);
    } catch (AssetLoadException& error) {
        error.AddMessage("AssetLoader::LoadAsync: can't load text asset from " + label);
        throw;
    }
}

template <class T>
void load_label(const std::string& label, LoadOne<T> load, OnAsyncResult callback) {
    // Label, load function and callback are captured by value, because the lambda may run after
    // this function has returned.
    AssetsManager::LoadAllAsync<T>(label, [=](LoadResult result, const auto& assets) {
        try {
            if (result != LoadResult::Ok)
                throw AssetLoadException("AssetLoader::LoadAsync: can't load text assets from " + label);
            load_all<T>(label, assets, load);
        } catch (const std::exception& error) {
            // Labels of one phase run side by side; the first error is kept, so that a later one
            // does not hide it.
            if (state.failure.empty()) state.failure = error.what();
            callback(LoadResult::Fail);
            throw;  // into the log
        }
        // Stands outside the try: an exception from the callback, which may start the next phase,
        // must not be taken for a failure of this label and reported a second time.
        callback(LoadResult::Ok);
    });
}

}  // namespace

void Reset() {
    state = {};
}

void LoadDataAsync(OnAsyncResult callback) {
    // Only audits outlives the former load. The callback must not be empty, since on_label_loaded
    // ignores results without one and the load would stop after the first phase.
    state = {.callback = std::move(callback), .failure = {}, .audits = state.audits};
    start_phase();
}

void AuditDocuments() {
    state.audits = true;
}

bool IsLoaded() {
    return state.phase == kPhases.size();
}

const std::string& Failure() {
    return state.failure;
}

void LoadAsync(std::string_view label, OnAsyncResult callback) {
    if (label == kLocalizationLabel)
        load_label<std::string>(std::string(label), load_localization, std::move(callback));
    else
        load_label<XmlDocument>(std::string(label), load_document, std::move(callback));
}

void LoadAsset(const XmlNode& root) {
    const auto loader = std::ranges::find(kLoaders, root.name, &Loader::root_name);
    // An unknown root name is not skipped: under LoadDataAsync it makes the label, and with it the
    // whole load, fail.
    if (loader == std::end(kLoaders))
        throw AssetLoadException("AssetLoader::LoadAsset: unknown asset xml tag: " + root.name);
    loader->load(root);
}

}  // namespace GameSystemData
