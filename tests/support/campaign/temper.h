#pragma once

#include <vector>

#include "rules/item_type.h"
#include "support/scripted_player.h"
#include "town/masteries/mastery_type.h"

class ItemData;

/// What kind of player he is: how he fights, and what he wants.
struct Temper {
    enum class Kind { Careful, Bold, Lazy };
    static Temper Of(Kind kind);

    /// Only for comparing things that are worn in the same place. 0 for what he would never wear.
    float Worth(const ItemData& item) const;
    /// By how much it is worth more than what he wears in its place: 1.2 for a fifth.
    float Gain(const ItemData& item) const;
    /// He can wear it, and would.
    bool IsBetter(const ItemData& item) const;
    /// He will soon have grown into it.
    bool IsWorthKeeping(const ItemData& item) const;

    ScriptedPlayer::Style style;
    std::vector<WeaponType> weapons;  // all others are worth less to him
    bool wants_shield = true;
    bool uses_the_town = true;           // else only its trader, until he is beaten
    std::vector<MasteryType> masteries;  // those he likes best first
};
