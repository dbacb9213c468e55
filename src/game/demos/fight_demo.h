#pragma once

#include "engine/scene/component.h"
#include "engine/templates/template.h"
#include "game/demos/lent_things.h"

class CharacterBase;
class HumanAI;
namespace engine {
class GroundSurface;
}

/// Leads the human on its object in a plain fight: he walks up, takes his slot, strikes one to three times or
/// with power, and guards while he rests.
class SparringMind : public engine::Component {
public:
    void SetOpponent(CharacterBase& fighter);

    void Created() override;
    void Update() override;

private:
    enum class Step { WalkUp, CloseIn, Strike, Rest };

    void stand_down();
    void walk_up();
    void close_in();
    void strike();
    void rest();
    float distance() const;

    engine::Ref<HumanAI> self;
    engine::Ref<CharacterBase> opponent;
    Step step = Step::WalkUp;
    float rest_left = 0;  // seconds
    float side = 0;       // degrees by which he steps aside while he gives ground
};

/// A fight for its own sake: a new hero with lent things against one bandit. Whoever dies rises again. The
/// digits drink the potions. Nothing of it is saved.
class FightDemo : public engine::Component {
public:
    /// Null until the game's data are there.
    HumanAI* Bandit() const { return bandit; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void begin();
    void dress_bandit();
    void drink() const;
    void revive_hero() const;
    void revive_bandit();

    engine::Asset<engine::Template> opponent;
    engine::Ref<engine::SceneObject> opponentPlace;
    float opponentStunChance = 0;  // that his third blow or his power blow throws the hero down
    engine::Ref<engine::GroundSurface> ground;
    LentThings lent;

    engine::Ref<HumanAI> bandit;
    float hero_dead_time = 0, bandit_dead_time = 0;
};
