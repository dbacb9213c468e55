#pragma once

#include <cstdint>
#include <vector>

class BinaryUnit;
namespace engine {
struct XmlNode;
}

/// What a level, a quest or an event pays.
struct Reward {
    std::uint64_t Gold = 0, Diamonds = 0, Exp = 0;
    std::vector<std::uint16_t> Items{};

    /// How many things a window has to show.
    int RewardsCount() const {
        return (Gold != 0) + (Diamonds != 0) + (Exp != 0) + static_cast<int>(Items.size());
    }
    bool IsEmpty() const { return RewardsCount() == 0; }

    /// From the children of an element. Throws an AssetLoadException.
    void Load(const engine::XmlNode& element);

    void Save(BinaryUnit& unit) const;
    /// Changes nothing when the unit holds too little.
    bool Load(BinaryUnit& unit);

    bool operator==(const Reward&) const = default;
};
