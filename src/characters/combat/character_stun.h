#pragma once

#include "characters/character_types.h"

class CharacterBase;
struct Damage;

/// Throws a fighter down or staggers him, and knows how long ago he last lay.
class CharacterStun {
public:
    explicit CharacterStun(CharacterBase& owner) : character(owner) {}

    // False when he is dead, has no such state or is in it already.
    bool RecieveStun(const Damage& damage);
    bool RecieveIdleStun(float time);

    /// Also in his first seconds.
    bool IsStunCooldown() const { return stun_timer < stun_cooldown; }
    void Update();

private:
    static constexpr float stun_cooldown = 3;

    bool enter(CharacterStateType type, float time);

    CharacterBase& character;
    float stun_timer = 0;
};
