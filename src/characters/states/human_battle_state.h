#pragma once

#include "characters/states/character_battle_state.h"

class Human;

/// A human in his stance. It turns his attack button into blows: a tap strikes, taps in time add a second and
/// a third blow, and holding gathers a power blow. Enemies order the same blows directly.
class HumanBattleState : public CharacterBattleState {
public:
    HumanBattleState(Human& owner, engine::SceneObject* bone);

    /// -1 hits are a stomp.
    void ComboHit(int num_hits) override;
    void PowerAttack() override;
    void StompAttack() override { ComboHit(-1); }
    void SetHitBlocked() override;
    void RecieveHit(CharacterBase* from, HitType hit_type) override;

    void Start() override;
    void End() override;
    void Update() override;

protected:
    void endAttack() override;

private:
    static constexpr float block_break_time = 0.2f;  // seconds, after a blow from beside his guard

    void read_attack_button();
    void on_attack_pressed();
    void on_attack_released();
    void start_combo_animation();
    void hit();
    void order_attack(int clicks, bool is_power, float speed);
    void break_attack();
    void break_combo();
    void set_combo_clicks(int clicks);

    void turn();
    void show_attack_speeds() const;
    void show_stance() const;
    void show_guard();

    Human& human;
    int combo_clicks = 0;  // blows that follow the first one
    bool is_last_attack_button_down = false;
    float from_start_attack_timer = 0;  // how long the last press has been held
    bool is_fast_attack = true;
    bool is_attack_after_turn = false;
    float block_break_timer = block_break_time;
};
