#pragma once

#include <gtest/gtest.h>

#include <string>

#include "ai/enemies/human_ai.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/documents.h"
#include "engine/animation/animator.h"
#include "rules/balance/game_variables.h"
#include "support/game_test.h"

/// The hero, and in his reach a bandit who only does what the test tells him. No luck is involved.
struct Duel : GameTest {
    using Parameter = CharacterParameterType;
    using Key = engine::Key;

    Duel() {
        GameVariables::Load(
            ParseDocument("<GameVariables><AI><BlockChance>1</BlockChance></AI></GameVariables>"));
        bandit.SetHP(1000);
        bandit.SetAttackTarget(&hero);
        bandit.SetBattle(hero);
        for (const Parameter chance : {Parameter::CritChance, Parameter::Dodge, Parameter::StunChance})
            stats.SetParameter(chance, 0.f);
        Run(0.5f);
    }

    static void Tap() {
        Hold(Key::J, 0.05f);
        Run(0.05f);
    }
    /// The state of the layer that holds the blows.
    static std::string BlowOf(const CharacterBase& human) { return human.Animator()->State(2); }
    /// Orders a blow and waits until it has landed.
    void BanditStrikes() {
        bandit.Teleport(hero.Position() + hero.CurrentDirection() * 1.2f, -hero.CurrentDirection());
        bool has_landed = false;
        GameEvent::EventConnections waiting;
        hero.GetEvent(CharacterCallback::HitRecieve).Connect(waiting, [&] { has_landed = true; });
        bandit.MeleeAttack(&hero, 1, false);
        EXPECT_TRUE(RunUntil([&] { return has_landed; }, 1));
    }

    Player& hero = (AddFloor(), AddHero());
    HumanAI& bandit = AddBandit({0, 0, 1.1f});
    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
};
