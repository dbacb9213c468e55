#include "engine/base/values.h"

#include <algorithm>
#include <charconv>

namespace engine {
namespace {

constexpr std::string_view kSpace = " \t\r\n";

}  // namespace

std::string_view Trimmed(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(kSpace), text.size()));
    return text.substr(0, text.find_last_not_of(kSpace) + 1);
}

std::vector<std::string_view> SplitList(std::string_view text) {
    std::vector<std::string_view> parts;
    if (Trimmed(text).empty()) return parts;
    while (true) {
        const std::size_t comma = text.find(',');
        parts.push_back(Trimmed(text.substr(0, comma)));
        if (comma == std::string_view::npos) return parts;
        text.remove_prefix(comma + 1);
    }
}

std::vector<std::string_view> SplitWords(std::string_view text) {
    std::vector<std::string_view> words;
    for (std::string_view word; !(word = TakeWord(text)).empty();) words.push_back(word);
    return words;
}

std::string_view TakeWord(std::string_view& text) {
    text.remove_prefix(std::min(text.find_first_not_of(kSpace), text.size()));
    const std::string_view word = text.substr(0, text.find_first_of(kSpace));
    text.remove_prefix(word.size());
    return word;
}

bool ParseRow(std::string_view text, float* values, int count) {
    float read[4];
    for (int i = 0; i < count; ++i) {
        const auto value = ParseNumber<float>(TakeWord(text));
        if (!value) return false;
        read[i] = *value;
    }
    if (!TakeWord(text).empty()) return false;
    std::copy_n(read, count, values);
    return true;
}

bool ParseValue(std::string_view text, bool& value) {
    if (text != "true" && text != "false") return false;
    value = text == "true";
    return true;
}

bool ParseValue(std::string_view text, Color& value) {
    if (!text.starts_with('#')) {
        Color read;
        if (!ParseRow(text, &read.r, 4)) {
            read.a = 1;
            if (!ParseRow(text, &read.r, 3)) return false;
        }
        value = read;
        return true;
    }
    text.remove_prefix(1);
    std::uint32_t bits = 0;
    const auto end = text.data() + text.size();
    if ((text.size() != 6 && text.size() != 8) || std::from_chars(text.data(), end, bits, 16).ptr != end)
        return false;
    if (text.size() == 6) bits = bits << 8 | 0xff;
    const auto part = [&](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255.0f; };
    value = {part(24), part(16), part(8), part(0)};
    return true;
}

bool ParseValue(std::string_view text, Quat& value) {
    Vec3 degrees;
    if (!ParseValue(text, degrees)) return false;
    value = FromEuler(degrees);
    return true;
}

bool ParseValue(std::string_view text, LayerMask& value) {
    LayerMask read;
    if (const auto bits = ParseNumber<std::uint32_t>(text)) {
        read.bits = *bits;
    } else {
        for (const std::string_view name : SplitList(text)) {
            const auto layer = Layers::Find(name);
            if (!layer) return false;
            read.bits |= 1u << *layer;
        }
    }
    value = read;
    return true;
}

}  // namespace engine
