#pragma once

#include <deque>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>

/// A map that is walked in the order in which its keys were first added. Random picks and lists that the
/// player steps through depend on that order. References to values stay good while the map grows.
template <class Key, class Value>
class OrderedMap {
public:
    using key_type = Key;

    /// Adds the key when it is new.
    Value& operator[](const Key& key) {
        const auto [place, is_new] = places.try_emplace(key, entries.size());
        if (is_new)
            entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::tuple<>());
        return entries[place->second].second;
    }

    /// False when the key is there already; its value stays.
    bool Add(const Key& key, Value value) {
        const bool is_new = places.try_emplace(key, entries.size()).second;
        if (is_new) entries.emplace_back(key, std::move(value));
        return is_new;
    }

    /// Null when there is none. Text keys can be given as any kind of text.
    template <class K>
    const Value* Find(const K& key) const {
        const auto place = places.find(key);
        return place == places.end() ? nullptr : &entries[place->second].second;
    }
    template <class K>
    Value* Find(const K& key) {
        return const_cast<Value*>(std::as_const(*this).Find(key));
    }

    void Clear() {
        places.clear();
        entries.clear();
    }

    std::size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    struct Hash {
        using is_transparent = void;
        template <class K>
        std::size_t operator()(const K& key) const {
            if constexpr (std::is_convertible_v<const K&, std::string_view>)
                return std::hash<std::string_view>{}(key);
            else
                return std::hash<K>{}(key);
        }
    };

    std::deque<std::pair<const Key, Value>> entries;
    std::unordered_map<Key, std::size_t, Hash, std::equal_to<>> places;
};
