/*
 * Turns the command line into LaunchOptions or a message about the first mistake. Parse handles
 * the words without a value itself and looks the others up in the options table, whose readers
 * both store a value and judge it. Since a reader may store before it refuses, a failed parse
 * gives back nothing instead of a half-filled result.
 */
#include "engine/app/launch_options.h"

#include "engine/base/numbers.h"

namespace engine {
namespace {

/// Reads the value behind an option; an answer of false is an error about that option.
using Reader = bool (*)(LaunchOptions&, const std::string& value);

template <class T>
bool read_number(std::optional<T>& target, const std::string& value, T least) {
    // A number that is too small stays in the target; only the answer tells.
    target = ParseNumber<T>(value);
    return target && *target >= least;
}

/// As in 2027-01-20.
std::optional<std::chrono::sys_days> parse_date(const std::string& text) {
    if (text.size() != 10 || text[4] != '-' || text[7] != '-') return {};
    const auto part = [&](std::size_t at, std::size_t digits) {
        // An unreadable part becomes 0. As month or day that fails ok(), but chrono accepts the
        // year 0, which is why the year is tested apart.
        return ParseNumber<unsigned>(text.substr(at, digits)).value_or(0);
    };
    const auto date = std::chrono::year(static_cast<int>(part(0, 4))) / std::chrono::month(part(5, 2)) /
                      std::chrono::day(part(8, 2));
    if (!date.ok() || part(0, 4) == 0) return {};
    return date;
}

struct Option {
    const char* name;
    Reader read;
};

// A new option with a value needs a line here and one in Help; Parse finds it by its name.
const Option options[] = {
    {"--data", [](auto& o, auto& value) { return !(o.data = value).empty(); }},
    {"--save", [](auto& o, auto& value) { return !(o.save = value).empty(); }},
    {"--cloud", [](auto& o, auto& value) { return !(o.cloud = value).empty(); }},
    {"--scene", [](auto& o, auto& value) { return !(o.scene = value).empty(); }},
    {"--screenshot", [](auto& o, auto& value) { return !(o.screenshot = value).empty(); }},
    {"--script", [](auto& o, auto& value) { return !(o.script = value).empty(); }},
    {"--frames", [](auto& o, auto& value) { return read_number(o.frames, value, 0); }},
    {"--frame-time", [](auto& o, auto& value) { return read_number(o.frame_time, value, 0.0001f); }},
    {"--seed", [](auto& o, auto& value) { return (o.seed = ParseNumber<std::int32_t>(value)).has_value(); }},
    {"--date", [](auto& o, auto& value) { return (o.date = parse_date(value)).has_value(); }},
    {"--size",
     [](auto& o, auto& value) {
         const auto x = value.find('x');
         if (x == std::string::npos) return false;
         // Splits at the first x: 1280x720 gives 1280 and 720. Both must be at least 1 before
         // either is stored.
         const auto width = ParseNumber<int>(value.substr(0, x)),
                    height = ParseNumber<int>(value.substr(x + 1));
         if (!width || !height || *width < 1 || *height < 1) return false;
         o.width = *width;
         o.height = *height;
         return true;
     }},
};

}  // namespace

const char* LaunchOptions::Help() {
    return "./play                     start the game\n"
           "  --headless               without window and sound\n"
           "  --scene NAME             start in this scene\n"
           "  --screenshot FILE        write a picture of the last frame and leave (after --frames or "
           "--script, else at once)\n"
           "  --script FILE            take keys and pointer from a file\n"
           "  --frames N               leave after N frames\n"
           "  --frame-time SECONDS     let every frame take this long\n"
           "  --size WxH               size of the window\n"
           "  --full-screen            as Alt+Enter does while the game runs\n"
           "  --seed N                 start the random streams here\n"
           "  --date 2027-01-20        start the clock at noon of this day\n"
           "  --cloud DIR, --cloud off from now on keep the save in this shared folder too, or no longer\n"
           "  --data DIR, --save DIR   folders of the content and of what the player keeps\n";
}

std::optional<LaunchOptions> LaunchOptions::Parse(int count, const char* const* words, std::string& error) {
    LaunchOptions parsed;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--headless") {
            parsed.headless = true;
        } else if (word == "--full-screen") {
            parsed.full_screen = true;
        } else if (word == "--help") {
            // Parsing goes on, so a later mistake is still an error.
            parsed.help = true;
        } else {
            const Option* known = nullptr;
            for (const Option& option : options)
                if (word == option.name) known = &option;
            if (!known) {
                error = "unknown option " + word;
                return {};
            }
            // The test for a last word comes first, so the step to the value never leaves the
            // list.
            if (i + 1 == count || !known->read(parsed, words[++i])) {
                // If a value was read, i has moved on to it: --frames -1 gives "--frames can't be
                // -1". With none left, i still points to the option, and the message is that it
                // needs a value.
                error = word + (i < count && words[i] != word ? " can't be " + std::string(words[i])
                                                              : " needs a value");
                return {};
            }
        }
    }
    return parsed;
}

}  // namespace engine
