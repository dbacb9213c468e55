/*
 * Keeps a table of difficulties read from XML and picks one by the dungeon's recommended level
 * minus the player's. The order of the document matters: the first entry whose range fits wins,
 * the front one serves differences below its own range, and the last one serves the rest. Load
 * appends, so Reset has to come first when the table is to be replaced.
 */
#include "rules/balance/difficulty_manager.h"

#include <algorithm>
#include <vector>

#include "core/assets/asset_load_exception.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"

namespace DifficultyManager {
namespace {

std::vector<DifficultyParameters> parameters;

DifficultyParameters load_parameters(const XmlNode& element) {
    DifficultyParameters entry;
    const XmlNode* const difficulty = XmlExtensions::Find(element, "Difficulty");
    const std::string text = difficulty ? difficulty->InnerText() : "";
    entry.Difficulty = GetDifficulty(text);
    // The difficulty is the one element an entry can't do without; the others keep their defaults
    // when missing.
    if (entry.Difficulty == LevelDifficulty::Unknown)
        throw AssetLoadException("DifficultyParameters:: Load: unknown difficulty " + text);

    if (const XmlNode* range = XmlExtensions::Find(element, "LevelRange"))
        entry.LevelRange = XmlExtensions::GetValueRangeInt(*range, entry.LevelRange);
    if (const XmlNode* multiplier = XmlExtensions::Find(element, "ExpMultiplier"))
        entry.ExpMultiplier = XmlExtensions::GetValueFloat(*multiplier, entry.ExpMultiplier);
    if (const XmlNode* key = XmlExtensions::Find(element, "LocalizationKey"))
        entry.LocalizationKey = key->InnerText();
    return entry;
}

}  // namespace

void Reset() {
    parameters.clear();
}

void Load(const XmlNode& root) {
    if (root.name != "DifficultyParameters")
        throw AssetLoadException("DifficultyManager::Load: wrong xml tag: " + root.name);
    for (const XmlNode& child : root.children) {
        if (child.name != "Parameters") continue;
        try {
            parameters.push_back(load_parameters(child));
        } catch (AssetLoadException& error) {
            error.AddMessage("DifficultyManager:: Load: cant load diffivulty parameters");
            throw;
        }
    }
}

DifficultyParameters GetDifficultyParameters(std::uint64_t player_level,
                                             std::uint64_t dungeon_recommended_level) {
    // Without a table the answer is the default: Unknown, with a multiplier of 1.
    if (parameters.empty()) return {};
    // Unsigned subtraction wraps, and the cast brings the sign back: 3 - 5 becomes -2.
    const auto difference =
        static_cast<std::int32_t>(static_cast<std::uint32_t>(dungeon_recommended_level - player_level));
    for (const auto& entry : parameters)
        if (entry.LevelRange.Include(difference)) return entry;

    // A copy, so that lowering the multiplier leaves the table as it is.
    DifficultyParameters first = parameters.front();
    if (difference >= first.LevelRange.Min) return parameters.back();
    // Subtracted in 64 bits, where two 32-bit numbers can't overflow.
    const auto levels_below = static_cast<float>(std::int64_t{first.LevelRange.Min} - difference);
    // With a minimum of -5, a difference of -8 is 3 levels below, and a multiplier of 1 becomes
    // 0.7. From 9 levels on it stays at 0.1.
    first.ExpMultiplier -= std::min(first.ExpMultiplier - 0.1f, 0.1f * levels_below);
    return first;
}

LevelDifficulty GetDifficulty(std::string_view text) {
    return Words::Parse<LevelDifficulty>(text).value_or(LevelDifficulty::Unknown);
}

}  // namespace DifficultyManager
