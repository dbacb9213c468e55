/*
 * Scans the quoted includes of the sources under src/ and compares the floors of the two sides. A
 * file may include from its own floor or a lower one; reaching higher takes a header listed as a
 * front. The first test walks the tree and also fails for a listed front that is no longer needed
 * from below. The second reads the fronts themselves and limits what they bring along. Paths are
 * relative to the working directory, so the tests have to run where src/ lies.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace {

/// The folders of src/, from the ground up. Those with one number may include each other.
const std::map<std::string, int> kFloors = {
    {"events", 0}, {"engine", 1},     {"platform", 2}, {"core", 3},      {"rules", 4}, {"save", 5},
    {"items", 6},  {"characters", 6}, {"ai", 7},       {"levels", 7},    {"town", 7},  {"services", 7},
    {"gui", 8},    {"windows", 9},    {"game", 10},    {"main.cpp", 11},
};

/// The fronts: the only headers that may be included from a lower floor. Add one only where an event won't
/// do.
const std::set<std::string> kFronts = {
    "ai/ai_manager.h",
    "levels/aids/adaptive_assist.h",
    "levels/level.h",
    "levels/level_events.h",
    "levels/levels_statistics.h",
    "levels/objects/player_start_point.h",
    "services/statistics/metrics.h",
    "town/masteries/mastery_data.h",
    "gui/cameras/game_camera.h",
    "gui/front/game_gui_base.h",
    "gui/front/hud_front.h",
    "gui/hud/attention_mark_base.h",
    "gui/input/game_controls.h",
    "gui/input/object_selector.h",
    "gui/map/game_map.h",
};

// Cuts at the first slash: "ai/ai_manager.h" gives "ai" and so 7. Without a slash the whole name
// is the key, which is why main.cpp stands in the table. A folder missing from the table makes
// at() throw, so a new one can't slip by.
int floor_of(const std::string& file) {
    return kFloors.at(file.substr(0, file.find('/')));
}

std::vector<std::string> includes_of(const std::string& file) {
    constexpr std::string_view kStart = "#include \"";
    std::vector<std::string> headers;
    std::ifstream text("src/" + file);
    // An indented include or one in angle brackets is passed over. For #include "a/b.h" the prefix
    // has 10 characters and the closing quote is at 15, which leaves the 5 of a/b.h.
    for (std::string line; std::getline(text, line);)
        if (line.starts_with(kStart))
            headers.push_back(line.substr(kStart.size(), line.rfind('"') - kStart.size()));
    return headers;
}

}  // namespace

TEST(Floors, OnlyFrontsAreIncludedFromBelow) {
    std::set<std::string> used;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (!entry.is_regular_file()) continue;
        const std::string file = entry.path().lexically_relative("src").generic_string();
        for (const std::string& header : includes_of(file)) {
            // Equal floors pass, so items and characters, both 6, may include each other.
            if (floor_of(header) <= floor_of(file)) continue;
            used.insert(header);
            EXPECT_TRUE(kFronts.contains(header)) << file << " includes " << header;
        }
    }
    for (const std::string& front : kFronts)
        EXPECT_TRUE(used.contains(front)) << front << " is no front any more";
}

TEST(Floors, AFrontIncludesNothingAboveTheRules) {
    for (const std::string& front : kFronts)
        for (const std::string& header : includes_of(front))
            EXPECT_LE(floor_of(header), kFloors.at("rules")) << front << " includes " << header;
}
