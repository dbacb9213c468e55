#pragma once

#include <cstdint>
#include <memory>

class CharacterBase;
class GamePlayer;
class Player;
class TimedCharacterEffectInfo;
struct Damage;

/// Times the hero's guard. Raised just before the blow, it costs nothing and can stagger the attacker; raised
/// early, the blow costs stamina; held for long, it tires him by itself.
class PlayerBlock {
public:
    PlayerBlock(Player& figure, GamePlayer& hero);

    /// What is left of a blow that meets his guard.
    std::uint64_t BlockDamage(std::uint64_t damage) const;
    /// When such a blow has landed. The attacker may be gone.
    void OnBlockHit(CharacterBase* attacker, const Damage& damage);
    void Update();

private:
    float calc_block_stamina() const;
    void weaken(CharacterBase& attacker) const;

    Player& player;
    GamePlayer& game_player;
    float blocking_timer = 0;             // how long his guard has been up
    float after_success_block_timer = 0;  // how long his answer is still stronger
    std::shared_ptr<TimedCharacterEffectInfo> after_block_enemy_reduce_damage_effect;
};
