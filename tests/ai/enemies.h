#pragma once

#include "ai/ai_manager.h"
#include "characters/effects/effect_data_list.h"
#include "characters/player.h"
#include "characters/stats/character_stats.h"
#include "engine/scene/scene.h"
#include "items/objects/item.h"
#include "rules/game_layer.h"
#include "support/enemies.h"
#include "support/game_test.h"

/// A hero who can't die, in the middle of a bare floor.
struct Enemies : GameTest {
    static constexpr Vec3 kSouth{0, 0, -1};

    Enemies() : hero((AddFloor(), AddHero())) {
        hero.SetGodModeState(true);
        hero.GetEvent(CharacterCallback::HitRecieve).Connect([this] { ++hits_taken; });
        hero.Stats().SetParameter(CharacterParameterType::Dodge, 0.0f);
    }

    /// With its mind, so many metres north of the hero. It faces him.
    static CharacterBase& Spawn(std::uint16_t info_id, float distance) {
        return *AddEnemy(info_id, {0, 0, distance}).CurrentCharacter();
    }

    /// The same without a mind: it does what the test says.
    template <class Kind = CharacterBase>
    Kind& Puppet(const std::string& name, float distance) {
        Kind& enemy = *Place("Characters/" + name, {0, 0, distance}).Find<Kind>();
        enemy.SetCharacterId(AIManager::GenerateId());
        enemy.SetLevelSettings("beast");
        enemy.SetLevel(1);
        enemy.Teleport(enemy.Position(), kSouth);
        enemy.SetAttackTarget(&hero);
        return enemy;
    }

    /// A blow of the hero that does no harm but throws it down.
    void KnockDown(CharacterBase& enemy) {
        Damage blow(DamageType::Physical, 1, CharacterGroup::Player);
        blow.hitComboType = HitComboType::Area;
        blow.CanStun = true;
        blow.StunTime = 1;
        enemy.Hit(&hero, blow, {});
    }

    /// The things on the floor that the player can take.
    static int LooseItems() {
        int count = 0;
        for (const Item* item : engine::Scene::FindAll<Item>())
            count += item->Object().Layer() == GameLayer::Item && !item->Object().Parent();
        return count;
    }

    Player& hero;
    int hits_taken = 0;
};
