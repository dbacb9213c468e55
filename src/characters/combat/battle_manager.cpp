/*
 * Keeps the list of running battles and moves fighters between them. SetBattle starts, joins or
 * merges battles, and Update drops the dead and dissolves what has one fighter or none left. A
 * battle leaves the list only after its fighters have been led out, except in Reset, which just
 * empties it.
 */
#include "characters/combat/battle_manager.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "characters/character_base.h"

namespace BattleManager {
namespace {

using Battle = std::shared_ptr<CharacterBattle>;

std::vector<Battle> battles;

// A battle that isn't in the list counts as none.
Battle battle_of(const CharacterBase& fighter) {
    const auto found = std::ranges::find(battles, fighter.CurrentBattle(), &Battle::get);
    return found == battles.end() ? nullptr : *found;
}

void join(CharacterBase& fighter, const Battle& battle) {
    if (fighter.CurrentBattle()) fighter.LeaveBattle();
    if (!battle->HasFighter(fighter)) battle->AddFighter(fighter);
    fighter.OnBattleStart(battle);
}

/// From the last to the first; the destroyed are struck off on the way.
template <class Action>
void for_each_fighter(CharacterBattle& battle, Action action) {
    // The action may shorten the list, so the index is cut to the new count: if two of three leave
    // at i = 2, the next is min(2, 1) - 1 = 0.
    for (int i = battle.NumFighters() - 1; i >= 0; i = std::min(i, battle.NumFighters()) - 1) {
        if (CharacterBase* fighter = battle.GetFighter(i))
            action(*fighter);
        else
            battle.RemoveFigher(i);
    }
}

void dissolve(const Battle& battle) {
    for_each_fighter(*battle, [](CharacterBase& fighter) { fighter.LeaveBattle(); });
    std::erase(battles, battle);
}

void merge(Battle kept, Battle absorbed) {
    // The smaller side moves; on a tie the first argument stays, which is the attacker's battle.
    if (kept->NumFighters() < absorbed->NumFighters()) std::swap(kept, absorbed);
    for_each_fighter(*absorbed, [&](CharacterBase& fighter) { join(fighter, kept); });
    kept->AddFun(absorbed->NumFuns());
    std::erase(battles, absorbed);
}

}  // namespace

void Reset() {
    battles.clear();
}

void SetBattle(CharacterBase& attacker, CharacterBase& target) {
    if (target.IsDead()) return;
    const Battle own = battle_of(attacker), other = battle_of(target);
    if (own && other) {
        if (own != other) merge(own, other);
    } else if (own) {
        join(target, own);
    } else if (other) {
        join(attacker, other);
    } else {
        const Battle battle = battles.emplace_back(std::make_shared<CharacterBattle>());
        join(attacker, battle);
        join(target, battle);
    }
}

void RemoveFighter(CharacterBattle& battle, const CharacterBase& fighter) {
    battle.RemoveFigher(fighter);
}

void Update() {
    for (std::size_t i = battles.size(); i > 0; i = std::min(i - 1, battles.size())) {
        // A copy, so that the battle outlives its removal from the list by dissolve.
        const Battle battle = battles[i - 1];
        for_each_fighter(*battle, [](CharacterBase& fighter) {
            if (fighter.IsDead()) fighter.LeaveBattle();
        });
        if (battle->NumFighters() <= 1) dissolve(battle);
    }
}

void Clear() {
    while (!battles.empty()) dissolve(Battle(battles.back()));
}

}  // namespace BattleManager
