/*
 * Keeps the list of those in one fight and hands out the nine slots of the ring on which attackers
 * stand around a target. A fighter's BattleInfo shares ownership of the battle and remembers the
 * index of his slot, while the battle holds the taken flags, so the two must change together.
 * UpdatePosition and LeaveBattle therefore give the old slot back first.
 */
#include "characters/combat/character_battle.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "characters/character_base.h"
#include "characters/combat/battle_manager.h"
#include "core/math/directions.h"
#include "core/math/utils_math.h"
#include "engine/base/numbers.h"

using namespace UtilsMath;

namespace {

constexpr Vec3 kNorth = engine::kForward;  // where slot 0 lies

}  // namespace

CharacterBase* CharacterBattle::GetFighter(int num) const {
    return fighters.at(static_cast<std::size_t>(num));
}

bool CharacterBattle::HasFighter(const CharacterBase& fighter) const {
    return std::ranges::any_of(fighters, [&](const CharacterBase* listed) { return listed == &fighter; });
}

void CharacterBattle::AddFighter(CharacterBase& fighter) {
    fighters.emplace_back(fighter);
}

void CharacterBattle::RemoveFigher(const CharacterBase& fighter) {
    std::erase_if(fighters, [&](const CharacterBase* listed) { return listed == &fighter; });
}

void CharacterBattle::RemoveFigher(int index) {
    fighters.erase(fighters.begin() + index);
}

CharacterBase* CharacterBattle::GetNearestEnemy(const CharacterBase& character, float radius) const {
    CharacterBase* nearest = nullptr;
    float least = Sqr(radius);
    for (CharacterBase* fighter : fighters) {
        if (!fighter || fighter == &character || fighter->IsDead()) continue;
        const float distance = SqrLength(fighter->Position() - character.Position());
        // Someone exactly at the radius still counts, and of two at the same distance the later in
        // the list wins.
        if (distance > least) continue;
        least = distance;
        nearest = fighter;
    }
    return nearest;
}

int CharacterBattle::GetNearestFreePosition(const CharacterBase& fighter, const CharacterBase& target) {
    const float angle = NormalizeAngle360(SignedAngle(kNorth, fighter.Position() - target.Position()));
    // Slots lie 40 degrees apart, so an angle of 350 gives 8.75 and rounds to 9; the modulo below
    // turns that into slot 0.
    const int nearest = engine::ToInteger<int>(std::nearbyint(angle / position_angle)).value_or(0);
    // Steps outward by up to four slots to each side, which covers all nine. With slot 0 nearest
    // it tries 0, 8, 1, 7, 2 and so on, and exchange marks a slot as taken in the same step that
    // tests it.
    for (int steps = 0; steps <= num_positions / 2; ++steps) {
        for (const int side : {-1, 1}) {
            const int position = (nearest + side * steps + num_positions) % num_positions;
            if (!std::exchange(is_position_taken[static_cast<std::size_t>(position)], true)) return position;
        }
    }
    return -1;
}

void CharacterBattle::ResetPosition(int position) {
    is_position_taken.at(static_cast<std::size_t>(position)) = false;
}

Vec3 CharacterBattle::GetBattlePosition(const CharacterBase& target, int position) {
    return target.Position() +
           Turned(kNorth, static_cast<float>(position) * position_angle) * position_distance;
}

void CharacterBattle::RemoveFun() {
    funs_num = std::max(0, funs_num - 1);
}

void BattleInfo::OnBattleStart(std::shared_ptr<CharacterBattle> joined) {
    battle = std::move(joined);
    battle_position = -1;
}

void BattleInfo::LeaveBattle(const CharacterBase& fighter) {
    if (!battle) return;
    // Needs the battle pointer, so it has to run before that is cleared.
    ResetPosition();
    BattleManager::RemoveFighter(*battle, fighter);
    battle = nullptr;
}

CharacterBase* BattleInfo::GetNearestEnemy(const CharacterBase& character, float radius) const {
    return battle ? battle->GetNearestEnemy(character, radius) : nullptr;
}

void BattleInfo::UpdatePosition(const CharacterBase& fighter, const CharacterBase* target) {
    // Giving up his own slot first makes it free for the search, so he can keep it if it is still
    // the nearest.
    ResetPosition();
    if (battle && target) battle_position = battle->GetNearestFreePosition(fighter, *target);
}

void BattleInfo::ResetPosition() {
    if (HasBattlePosition()) battle->ResetPosition(battle_position);
    battle_position = -1;
}

Vec3 BattleInfo::GetBattlePosition(const CharacterBase& target) const {
    return CharacterBattle::GetBattlePosition(target, battle_position);
}
