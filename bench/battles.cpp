/*
 * Measures frames with a hundred bandits, fighting or just standing, and the recalculation of a
 * fully equipped hero. AddHundred places the bandits for both crowd measurements, and only the
 * fighting one gives them minds and opponents, so the difference between the two is the price of
 * the fight. Events count hits, falls and recalculations to show that the measured work took
 * place.
 */
#include <benchmark/benchmark.h>

#include <vector>

#include "ai/enemies/human_ai.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/documents.h"
#include "engine/scene/frame.h"
#include "fresh_game.h"
#include "game/demos/fight_demo.h"
#include "items/items_manager.h"
#include "items/potion_info.h"

using namespace engine;

namespace {

struct Yard : FreshGame {
    Yard() { AddFloor(80); }
};

/// Fifty pairs of dressed bandits, five metres apart, who can hit each other and never die.
std::vector<HumanAI*> AddHundred(const Yard& game) {
    std::vector<HumanAI*> men;
    for (int i = 0; i < 100; ++i) {
        HumanAI& man = *game.Place("Characters/Brawler").Find<HumanAI>();
        // Integer division makes a grid of ten by ten from -25 to 20 m. Men 0 and 1 stand at z -25
        // and -20 and face opposite ways, as do the two of every later pair.
        man.Teleport(Vec3(i / 10 - 5, 0, i % 10 - 5) * 5.f, i % 2 == 0 ? kForward : -kForward);
        man.SetLevelSettings("human");
        man.SetLevel(1);
        man.AddInventoryList("bandit", {1, 1});
        man.SetGodModeState(true);
        man.Stats().SetParameter(CharacterParameterType::StunChance, 0.5f);
        men.push_back(&man);
    }
    game.Run(1);
    return men;
}

/// A frame without drawing in which they walk, strike, guard and fall.
void HundredHumansFight(benchmark::State& state) {
    const Yard game;
    const auto men = AddHundred(game);
    double hits = 0, falls = 0;
    for (std::size_t i = 0; i < men.size(); ++i) {
        // Flipping the lowest bit pairs 0 with 1, 2 with 3 and so on, which needs an even number
        // of men.
        men[i]->Object().Add<SparringMind>().SetOpponent(*men[i ^ 1]);
        men[i]->GetEvent(CharacterCallback::HitRecieve).Connect([&] { ++hits; });
        men[i]->GetEvent(CharacterCallback::StunRecieve).Connect([&] { ++falls; });
    }
    for (auto _ : state) Frame::Step(1 / 60.f);
    state.counters["hits"] = hits;
    state.counters["falls"] = falls;
}
BENCHMARK(HundredHumansFight)->Iterations(1200)->Unit(benchmark::kMicrosecond);

void HundredHumansStand(benchmark::State& state) {
    const Yard game;
    AddHundred(game);
    for (auto _ : state) Frame::Step(1 / 60.f);
}
BENCHMARK(HundredHumansStand)->Iterations(1200)->Unit(benchmark::kMicrosecond);

// Walks the whole tree, so skills are found at any depth, and each is added as an effect list of
// its own.
void LearnSkills(const XmlNode& node, PlayerEffectsManager& effects) {
    if (node.name == "Skill") {
        EffectList skill;
        skill.Load(node, CharacterEffectInfo::EffectSource::Skill);
        effects.AddEffects(skill);
    }
    for (const XmlNode& child : node.children) LearnSkills(child, effects);
}

/// All 65 parameters anew, with nine worn things, 20 skills and three potions.
void HeroIsRecalculated(benchmark::State& state) {
    const Yard game;
    game.Dress(game.AddHero(), {430, 431, 432, 433, 434, 601, 1601});
    GamePlayer& hero = PlayerProfile::GamePlayer();
    for (const char* mastery : {"MasteryInfo/Swords", "MasteryInfo/Survival"})
        LearnSkills(ShippedDocument(mastery), hero.PlayerEffectsManager());
    // The cast is unchecked, so each of these ids must belong to a potion.
    for (const std::uint16_t id : {408, 508, 608})
        hero.OnPotionDrink(static_cast<const PotionInfo&>(*ItemsManager::GetInfo(id)));

    GameEvent::EventConnections counting;
    double passes = 0;
    // Connected only after the hero is equipped, so the passes caused by the preparation are not
    // counted.
    hero.PlayerEffectsManager().EventEffectsRecalculeted().Connect(counting, [&] { ++passes; });
    for (auto _ : state) hero.PlayerStats().SetLevel(10);
    // Divided by the number of iterations: 20000 passes in 20000 iterations show as 1, and more
    // would mean that one SetLevel recalculates several times.
    state.counters["passes"] = benchmark::Counter(passes, benchmark::Counter::kAvgIterations);
}
BENCHMARK(HeroIsRecalculated)->Iterations(20000)->Unit(benchmark::kMicrosecond);

}  // namespace
