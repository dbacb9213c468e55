#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/engine_types.h"
#include "engine/scene/ref.h"

class CharacterBase;

/// Those who fight each other, and the slots on a ring around the target by which attackers spread out.
class CharacterBattle {
public:
    static constexpr int num_positions = 9;
    static constexpr float position_distance = 1.5f;
    static constexpr float PositionDistanceSqr = position_distance * position_distance;

    // In the order of joining. A fighter who has been destroyed reads null.
    int NumFighters() const { return static_cast<int>(fighters.size()); }
    CharacterBase* GetFighter(int num) const;
    bool HasFighter(const CharacterBase& fighter) const;
    void AddFighter(CharacterBase& fighter);
    void RemoveFigher(const CharacterBase& fighter);
    void RemoveFigher(int index);
    /// The nearest other fighter who lives, friend or foe.
    CharacterBase* GetNearestEnemy(const CharacterBase& character, float radius) const;

    /// Takes the slot; -1 when all are taken.
    int GetNearestFreePosition(const CharacterBase& fighter, const CharacterBase& target);
    void ResetPosition(int position);
    static Vec3 GetBattlePosition(const CharacterBase& target, int position);

    // Onlookers.
    void AddFun(int count) { funs_num += count; }
    void RemoveFun();
    int NumFuns() const { return funs_num; }
    int FreeFunsPositions() const { return max_fans - funs_num; }

private:
    static constexpr int max_fans = 5;
    static constexpr float position_angle = 360.f / num_positions;

    std::vector<engine::Ref<CharacterBase>> fighters;
    std::array<bool, num_positions> is_position_taken{};
    int funs_num = 0;
};

/// The battle that one fighter is in, and the slot that he holds there.
class BattleInfo {
public:
    /// Null outside of battles.
    CharacterBattle* Battle() const { return battle.get(); }
    void OnBattleStart(std::shared_ptr<CharacterBattle> joined);
    void LeaveBattle(const CharacterBase& fighter);
    CharacterBase* GetNearestEnemy(const CharacterBase& character, float radius) const;

    /// Exchanges his slot for the nearest free one; without a target he holds none.
    void UpdatePosition(const CharacterBase& fighter, const CharacterBase* target);
    void ResetPosition();
    bool HasBattlePosition() const { return battle && battle_position >= 0; }
    Vec3 GetBattlePosition(const CharacterBase& target) const;

private:
    std::shared_ptr<CharacterBattle> battle;
    int battle_position = -1;
};
