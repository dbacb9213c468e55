#include "engine/base/curve.h"

#include <algorithm>

#include "engine/base/values.h"

namespace engine {

Curve::Curve(std::vector<Key> sorted_keys) : keys(std::move(sorted_keys)), slopes(keys.size(), 0.0f) {
    const auto rise = [&](std::size_t i) {
        return (keys[i + 1].value - keys[i].value) / (keys[i + 1].time - keys[i].time);
    };
    if (keys.size() < 2) return;
    slopes.front() = rise(0);
    slopes.back() = rise(keys.size() - 2);
    // The harmonic mean never lets the curve leave the range between two keys; at a peak it is flat.
    for (std::size_t i = 1; i + 1 < keys.size(); ++i) {
        const float before = rise(i - 1), after = rise(i);
        if (before * after > 0) slopes[i] = 2 * before * after / (before + after);
    }
}

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    if (!(time > keys.front().time)) return keys.front().value;
    if (time >= keys.back().time) return keys.back().value;
    const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float t, const Key& key) { return t < key.time; });
    const auto i = static_cast<std::size_t>(next - keys.begin()) - 1;
    const Key &a = keys[i], &b = keys[i + 1];
    const float length = b.time - a.time, t = (time - a.time) / length;
    const float eased = t * t * (3 - 2 * t);
    return a.value + (b.value - a.value) * eased +
           length * t * (1 - t) * (slopes[i] * (1 - t) - slopes[i + 1] * t);
}

bool Curve::TryParse(std::string_view text, Curve& curve) {
    std::vector<Key> keys;
    bool has_times = false;
    for (std::string_view word; !(word = TakeWord(text)).empty();) {
        const std::size_t colon = word.find(':');
        const bool has_time = colon != std::string_view::npos;
        const auto time = ParseNumber<float>(has_time ? word.substr(0, colon) : "0");
        const auto value = ParseNumber<float>(has_time ? word.substr(colon + 1) : word);
        if (!time || !value || (!keys.empty() && has_time != has_times)) return false;
        if (has_time && !keys.empty() && *time <= keys.back().time) return false;
        has_times = has_time;
        keys.push_back({*time, *value});
    }
    if (!has_times && keys.size() > 1)
        for (std::size_t i = 0; i < keys.size(); ++i)
            keys[i].time = static_cast<float>(i) / static_cast<float>(keys.size() - 1);
    curve = Curve(std::move(keys));
    return true;
}

}  // namespace engine
