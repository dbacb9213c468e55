#include "engine/base/enum_words.h"

namespace engine::detail {

std::vector<EnumWord> WordsFromList(std::string_view listed, int first) {
    // "... [with E = Kind; E ...V = {Kind::None, (Kind)1, ...}; ...]": values without a word are casts.
    std::vector<EnumWord> words;
    // Types without a named namespace bring braces of their own: "{anonymous}::Kind".
    constexpr std::string_view start = "V = {";
    std::size_t at = listed.find(start) + start.size();
    const std::size_t end = listed.rfind('}');
    for (int value = first; at < end; ++value) {
        std::size_t stop = listed.find(", ", at);
        if (stop > end) stop = end;
        std::string_view entry = listed.substr(at, stop - at);
        if (entry.front() != '(') {
            const std::size_t colon = entry.rfind(':');
            if (colon != std::string_view::npos) entry.remove_prefix(colon + 1);
            words.push_back({entry, value});
        }
        at = stop + 2;
    }
    return words;
}

}  // namespace engine::detail
