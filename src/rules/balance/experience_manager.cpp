/*
 * Tells the experience for a level from a table, or from a formula when the table has no row for
 * it. The formula is (level * level_coeff + exponent_coeff * e^(level / exponent_divider)) /
 * divider. Load replaces just those formula numbers that the document names and adds its rows to
 * the table; Reset restores the defaults and empties the table.
 */
#include "rules/balance/experience_manager.h"

#include <cmath>
#include <limits>
#include <map>
#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/numbers.h"

namespace ExperienceManager {
namespace {

struct State {
    float exponent_divider = 5;
    std::uint64_t exponent_coeff = 200;
    std::uint64_t level_coeff = 700;
    std::uint64_t divider = 10;
    std::map<std::uint64_t, std::uint64_t> level_exp_info;
};
State state;

void load_formula(const XmlNode& vars) {
    if (const XmlNode* element = XmlExtensions::Find(vars, "ExponentDivider"))
        state.exponent_divider = XmlExtensions::GetValueFloat(*element);
    if (const XmlNode* element = XmlExtensions::Find(vars, "ExponentCoeff"))
        state.exponent_coeff = XmlExtensions::GetValueUlong(*element);
    if (const XmlNode* element = XmlExtensions::Find(vars, "LevelCoeff"))
        state.level_coeff = XmlExtensions::GetValueUlong(*element);
    if (const XmlNode* element = XmlExtensions::Find(vars, "Divider"))
        state.divider = XmlExtensions::GetValueUlong(*element);
}

}  // namespace

void Reset() {
    state = {};
}

void Load(const XmlNode& root) {
    if (root.name != "LevelExperience")
        throw AssetLoadException("ExperienceManager::Load: wrong xml tag: " + root.name);
    if (const XmlNode* vars = XmlExtensions::Find(root, "Vars")) load_formula(*vars);
    for (const XmlNode& row : root.children) {
        if (row.name != "Row") continue;
        const std::uint64_t level = XmlExtensions::GetAttributeUlong(row, "level");
        // try_emplace keeps the earlier row and reports false for a repeated level. Rows of an
        // earlier Load count too, so loading the same document again needs a Reset first.
        if (!state.level_exp_info.try_emplace(level, XmlExtensions::GetAttributeUlong(row, "exp")).second)
            throw AssetLoadException("ExperienceManager::Load: dublicate level = " + std::to_string(level));
    }
}

std::uint64_t GetExp(std::uint64_t level) {
    const auto row = state.level_exp_info.find(level);
    if (row != state.level_exp_info.end()) return row->second;

    // Tested after the table, so rows still count when the formula has no usable divider.
    if (state.divider == 0) return 0;
    // With the defaults, level 10 gives 10 / 5 = 2, and e^2 = 7.39 is rounded to 7. Then 10 * 700
    // + 200 * 7 = 8400, and divided by 10 that makes 840.
    const double exponent = static_cast<float>(level) / state.exponent_divider;
    const double growth = std::nearbyint(std::exp(exponent));  // halves go to the even neighbour
    std::uint64_t by_level, by_growth, sum;
    // If a product or the sum leaves 64 bits, the answer is the largest number, not a wrapped
    // small one, and the divider isn't applied to it.
    if (__builtin_mul_overflow(level, state.level_coeff, &by_level) ||
        __builtin_mul_overflow(state.exponent_coeff, engine::ToInteger<std::uint64_t>(growth).value_or(0),
                               &by_growth) ||
        __builtin_add_overflow(by_level, by_growth, &sum))
        return std::numeric_limits<std::uint64_t>::max();
    return sum / state.divider;
}

}  // namespace ExperienceManager
