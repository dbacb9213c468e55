#pragma once

#include <string_view>
#include <vector>

namespace engine {

/// A value over time, smooth through its keys and never beyond them. Texts write its keys as "0:0 0.3:1 1:0",
/// or as bare values that are spread evenly from 0 to 1: "0 1 0".
class Curve {
public:
    struct Key {
        float time, value;
    };

    Curve() = default;
    explicit Curve(std::vector<Key> sorted_keys);

    /// The first and last value hold beyond the ends; 0 without keys.
    float At(float time) const;
    bool Empty() const { return keys.empty(); }

    static bool TryParse(std::string_view text, Curve& curve);

private:
    std::vector<Key> keys;
    std::vector<float> slopes;  // one for each key
};

}  // namespace engine
