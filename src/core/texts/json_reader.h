#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/math/ordered_map.h"

/// Flat JSON: one object of keys and texts, as the languages and the outside services use it.
namespace JsonReader {

using Dictionary = OrderedMap<std::string, std::string>;

/// Adds the pairs to `result`; numbers, true, false and null become the texts that spell them. It is lenient:
/// quotes may be missing, members of an inner object count as members, "//" opens a comment. Throws
/// std::invalid_argument for a key that `result` already has and for a broken escape; the pairs before it
/// stay.
void Parse(std::string_view json, Dictionary& result);

/// Pairs in order, written as one JSON object. They are written as they are: a quote or a backslash in them
/// must already be escaped.
class JsonDocument {
public:
    /// Keeps the place of a key that is there already.
    void SetNodeValue(std::string_view key, std::string_view value);
    /// False when there is no such key.
    bool RemoveNode(std::string_view key);
    void Clear() { nodes.clear(); }

    /// Replaces values that the dictionary already has.
    void ToDictionary(Dictionary& dictionary) const;
    std::string CreateString() const;

private:
    struct JsonNode {
        std::string key, value;
    };
    std::vector<JsonNode> nodes;
};

}  // namespace JsonReader
