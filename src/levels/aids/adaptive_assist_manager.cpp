/*
 * Reads the help for struggling players from XML, one set of figures for each difficulty, and
 * hands it out on request. Load fills the shared state through load_parameters, which reads each
 * of the three blocks only if it is there and enabled. GetParameters then searches that list, and
 * IsAssistAllowed decides apart from it whether help is given at all. Figures of a disabled block
 * keep their defaults, so a reader has to look at Enabled first.
 */
#include "levels/aids/adaptive_assist_manager.h"

#include <algorithm>
#include <string>
#include <vector>

#include "core/texts/xml_extensions.h"
#include "levels/level.h"
#include "levels/level_documents.h"
#include "levels/levels_statistics.h"
#include "levels/map/current_level.h"

using namespace XmlExtensions;

namespace AdaptiveAssistManager {
namespace {

struct State {
    std::vector<AssistParameters> parameters;
    // Stands until a document gives another number.
    std::int32_t disable_after_completes_count = 5;
};
State state;

// What is missing or can't be read stays as it is.
void read(const XmlNode& block, std::string_view name, float& value) {
    if (const XmlNode* node = Find(block, name)) value = GetValueFloat(*node, value);
}
void read(const XmlNode& block, std::string_view name, std::int32_t& value) {
    if (const XmlNode* node = Find(block, name)) value = GetValueInt(*node, value);
}
void read(const XmlNode& block, std::string_view name, std::uint16_t& value) {
    if (const XmlNode* node = Find(block, name)) value = GetValueUShort(*node, value);
}

void load(const XmlNode& block, RetryAssistConfig& config) {
    read(block, "MaxRetries", config.MaxRetries);
    read(block, "RetryTimeThreshold", config.RetryTimeThreshold);
    read(block, "DamageReceivedReduction", config.DamageReceivedReduction);
    read(block, "DamageDealtBonus", config.DamageDealtBonus);
    read(block, "DodgeChancePerRetry", config.DodgeChancePerRetry);
}

void load(const XmlNode& block, InLevelAssistConfig& config) {
    read(block, "EnemiesDefeatedThreshold", config.EnemiesDefeatedThreshold);
    read(block, "PlayerHPThreshold", config.PlayerHPThreshold);
    read(block, "DamageReceivedReduction", config.DamageReceivedReduction);
    read(block, "DamageDealtBonus", config.DamageDealtBonus);
    read(block, "CritChanceBonus", config.CritChanceBonus);
    read(block, "DodgeChance", config.DodgeChance);
}

void load(const XmlNode& block, ChestAssistConfig& config) {
    read(block, "EnemiesDefeatedThreshold", config.EnemiesDefeatedThreshold);
    read(block, "PlayerHPThreshold", config.PlayerHPThreshold);
    read(block, "PotionItemId", config.PotionItemId);
    read(block, "MaxExtraDrops", config.MaxExtraDrops);
}

// The type of the config picks which load runs, so a new kind of block needs an overload of its
// own.
template <class Config>
void load_if_enabled(const XmlNode& element, std::string_view name, Config& config) {
    const XmlNode* const block = Find(element, name);
    // A missing block counts as disabled, and the figures of a disabled one aren't even read.
    config.Enabled = block && GetAttributeBool(*block, "enabled");
    if (config.Enabled) load(*block, config);
}

void load_parameters(const XmlNode& element) {
    AssistParameters parameters;
    const std::string difficulty = GetAttributeString(element, "difficulty");
    parameters.Difficulty = DifficultyManager::GetDifficulty(difficulty);
    // The difficulty is the key that GetParameters searches by, so a set without a known one stops
    // the loading.
    if (parameters.Difficulty == LevelDifficulty::Unknown)
        throw AssetLoadException("AdaptiveAssistManager::Load: unknown difficulty " + difficulty);
    load_if_enabled(element, "RetryAssist", parameters.RetryAssist);
    load_if_enabled(element, "InLevelAssist", parameters.InLevelAssist);
    load_if_enabled(element, "ChestAssist", parameters.ChestAssist);
    // Added last, when everything has been read, so that an exception leaves no half-read set in
    // the list.
    state.parameters.push_back(parameters);
}

}  // namespace

void Reset() {
    // This also puts the limit of completed runs back to its default of 5.
    state = {};
}

void Load(const XmlNode& root) {
    LevelDocuments::ExpectTag(root, "AdaptiveAssistParameters",
                              "AdaptiveAssistManager::Load: wrong xml tag: ");
    // Old sets have to go first: the search takes the first match, so they would hide the new
    // ones.
    state.parameters.clear();
    if (const XmlNode* settings = Find(root, "GlobalSettings"))
        read(*settings, "DisableAfterRunsCount", state.disable_after_completes_count);
    LevelDocuments::LoadEach(root, "Parameters", "AdaptiveAssistManager::Load: cant load assist parameters",
                             load_parameters);
}

// The result refers to an element of the list or to the static empty set. Load and Reset
// invalidate the former, so copy it to keep it longer, as AdaptiveAssist does.
const AssistParameters& GetParameters(LevelDifficulty difficulty) {
    static constexpr AssistParameters kEmptyParameters;
    // If a difficulty is listed twice, the first set wins.
    const auto found = std::ranges::find(state.parameters, difficulty, &AssistParameters::Difficulty);
    return found == state.parameters.end() ? kEmptyParameters : *found;
}

bool IsAssistAllowed() {
    // The limit itself still counts: with 5, help is given at 5 completes and ends at 6.
    return !CurrentLevel::IsIntro() && !Level::IsArena() &&
           LevelsStatistics::TotalCompletes() <= state.disable_after_completes_count;
}

}  // namespace AdaptiveAssistManager
