/*
 * Turns lenient flat JSON into pairs, and pairs into JSON. Parse goes over the bytes once and
 * gathers a token: a colon makes it the key, a comma or closing brace adds the pair to the result.
 * The escape helpers leave the position on the last byte they used, because Parse's loop takes the
 * next step itself. JsonDocument works apart from that on its own list of nodes.
 */
#include "core/texts/json_reader.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <stdexcept>
#include <utility>

#include "core/texts/unicode.h"

namespace JsonReader {
namespace {

constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

std::invalid_argument broken_escape(std::string_view json, std::size_t at) {
    const auto line = 1 + std::ranges::count(json.substr(0, at), '\n');
    return std::invalid_argument("JsonReader::Parse: broken escape in line " + std::to_string(line));
}

/// Reads the four digits behind `at` and moves it to the last of them.
char16_t read_unit(std::string_view json, std::size_t& at) {
    const std::string_view digits = json.substr(at + 1, 4);
    std::uint16_t unit = 0;
    const auto read = std::from_chars(digits.data(), digits.data() + digits.size(), unit, 16);
    // Two ways to fail: the text ends before four digits, or reading stops early, as in "12G4"
    // after two.
    if (digits.size() < 4 || read.ptr != digits.data() + 4) throw broken_escape(json, at);
    at += 4;
    return unit;
}

/// `at` stands on the "u". Escapes in a row belong together: a character beyond 16 bits takes two.
std::string read_characters(std::string_view json, std::size_t& at) {
    std::u16string units{read_unit(json, at)};
    // D83D followed by DE00 is the pair for U+1F600; converted one by one, neither would be a
    // character.
    while (json.substr(at + 1).starts_with("\\u")) {
        // From the last digit over the backslash to the "u", where read_unit has to start.
        at += 2;
        units += read_unit(json, at);
    }
    return Unicode::ToUtf8(units);
}

/// `at` stands on the backslash and is moved to the end of the escape.
void read_escape(std::string_view json, std::size_t& at, std::string& text) {
    if (++at == json.size()) throw broken_escape(json, at);
    if (json[at] == 'u') {
        text += read_characters(json, at);
        return;
    }
    // Both strings run in step: "n" is at 2, where the line feed stands. Any other character, such
    // as a quote or a backslash, stands for itself.
    const std::size_t letter = std::string_view("bfnrt").find(json[at]);
    text += letter == std::string_view::npos ? json[at] : "\b\f\n\r\t"[letter];
}

/// The last byte of the character that begins at `at`.
std::size_t character_end(std::string_view json, std::size_t at) {
    while (at + 1 < json.size() && (json[at + 1] & 0xC0) == 0x80) ++at;
    return at;
}

}  // namespace

void Parse(std::string_view json, Dictionary& result) {
    std::string token, key;
    bool in_quotes = false;
    bool was_quoted = false;  // tells an empty text from no text
    for (std::size_t at = 0; at < json.size(); ++at) {
        const char c = json[at];
        // Holds inside quotes too: a text broken over two lines is joined without a space.
        if (c == '\r' || c == '\n') continue;
        if (json.substr(at).starts_with(kByteOrderMark)) {
            // One less than its length, as the loop adds the last step.
            at += kByteOrderMark.size() - 1;
            continue;
        }
        // In quotes only the closing quote and the backslash have a meaning; braces, commas and
        // "//" are plain text.
        if (in_quotes) {
            if (c == '"')
                in_quotes = false;
            else if (c == '\\')
                read_escape(json, at, token);
            else
                token += c;
            continue;
        }
        switch (c) {
            // Blanks outside quotes vanish, even between two bare words. An opening brace is
            // ignored, which is how inner objects become flat.
            case ' ':
            case '\t':
            case '{':
                break;
            case '"':
                in_quotes = was_quoted = true;
                break;
            case ':':
                key = std::exchange(token, {});
                // The quotes around the key must not count for the value.
                was_quoted = false;
                break;
            case ',':
            case '}':
                // In {"a": {"b": 1}} the first closing brace adds b with 1; the second finds no
                // token and adds nothing. The key a is lost when b takes its place. A comma before
                // a closing brace does no harm for the same reason.
                if ((!token.empty() || was_quoted) && !result.Add(key, token))
                    throw std::invalid_argument("JsonReader::Parse: key \"" + key + "\" is there already");
                key.clear();
                token.clear();
                was_quoted = false;
                break;
            case '\\':
                // Skips the whole character behind the backslash, so that no rest of a UTF-8
                // sequence gets into the token.
                at = character_end(json, at + 1);
                break;
            case '/':
                // A comment on the last line has no line break behind it; min turns that npos into
                // the end. A single slash is text.
                if (json.substr(at).starts_with("//"))
                    at = std::min(json.find_first_of("\r\n", at), json.size());
                else
                    token += c;
                break;
            default:
                token += c;
        }
    }
}

void JsonDocument::SetNodeValue(std::string_view key, std::string_view value) {
    const auto node = std::ranges::find(nodes, key, &JsonNode::key);
    if (node == nodes.end())
        nodes.push_back({std::string(key), std::string(value)});
    else
        node->value = value;
}

bool JsonDocument::RemoveNode(std::string_view key) {
    const auto node = std::ranges::find(nodes, key, &JsonNode::key);
    if (node == nodes.end()) return false;
    nodes.erase(node);
    return true;
}

void JsonDocument::ToDictionary(Dictionary& dictionary) const {
    for (const auto& node : nodes) dictionary[node.key] = node.value;
}

std::string JsonDocument::CreateString() const {
    std::string text = "{\n";
    for (const auto& node : nodes) {
        text += '"' + node.key + "\": \"" + node.value + '"';
        // Compares addresses, not contents, to find the last node, which JSON wants without a
        // comma.
        text += &node == &nodes.back() ? "\n" : ",\n";
    }
    return text + "}\n";
}

}  // namespace JsonReader
