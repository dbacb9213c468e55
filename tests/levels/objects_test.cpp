#include <set>

#include "core/documents.h"
#include "core/saved_units.h"
#include "items/items_manager.h"
#include "levels/aids/adaptive_assist.h"
#include "levels/aids/adaptive_assist_manager.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/dungeon.h"
#include "levels/levels_statistics.h"
#include "levels/objects/chest.h"
#include "levels/objects/door.h"
#include "levels/objects/level_trigger.h"
#include "levels/objects/shrine.h"
#include "levels/objects/traps_settings_manager.h"

using namespace engine;

namespace {

constexpr SlotIdentifier kFirstPlace{SlotType::Inventory, 0};

/// At the start of the old library.
struct LevelObjects : Dungeon {
    LevelObjects() { Enter(2); }

    SceneObject& Place(const std::string& address) {
        SceneObject& object = Instantiate(*Assets::LoadNow<Template>(address), {0, 0, 3}, kNoRotation);
        Step();
        return object;
    }
    Chest& PlaceChest(const std::string& name = "Low") {
        return *Place("Pieces/Chests/" + name).Find<Chest>();
    }

    /// Windows stop the time.
    static void Use(IInteractable& thing) {
        thing.StartInteraction(Profile());
        GameState::SetPaused(false);
    }
    static std::shared_ptr<ItemData> NewItem(std::uint16_t id) {
        return ItemsManager::GetInfo(id)->CreateData(1, ItemQuality::Common);
    }
};

}  // namespace

TEST_F(LevelObjects, LuckAddsToAChestsGoldOnce) {
    int openings = 0;
    Profile()->EventPlayerAction().Connect(
        [&](PlayerActionEvent action) { openings += action == PlayerActionEvent::OpenDungeonChest; });
    for (const auto& [gold, with_luck] : {std::pair{10, 12}, {6, 8}}) {
        Chest& chest = PlaceChest();
        Profile()->PlayerStats().SetParameter(CharacterParameterType::AdditionalGold, 0.25f);
        chest.AddItem(NewItem(1), gold);
        Use(chest);
        Use(chest);
        EXPECT_EQ(chest.Inventory().GetNumItems(kFirstPlace), with_luck);
    }
    EXPECT_EQ(openings, 2);
}

TEST_F(LevelObjects, ALockedChestStaysShut) {
    Chest& chest = PlaceChest();
    chest.SetLocked(true);
    chest.StartInteraction(Profile());
    EXPECT_FALSE(chest.WasOpened());
    chest.SetLocked(false);
    chest.StartInteraction(Profile());
    EXPECT_TRUE(chest.WasOpened());
}

TEST_F(LevelObjects, AChestIsOutOfTheWayOnceItIsEmpty) {
    Chest& chest = PlaceChest();
    chest.AddItem(NewItem(1), 10);
    Use(chest);
    EXPECT_TRUE(chest.IsActive());
    chest.Inventory().ClearSlot(kFirstPlace);
    EXPECT_FALSE(chest.IsActive());
}

TEST_F(LevelObjects, APoisonedChestSpringsOnce) {
    const std::pair<const char*, std::uint64_t> cases[] = {
        {"<Period value='2'/><TriggerChance value='1'/>", 8 + 5},  // an effect of level 0 is a little weaker
        {"<TriggerChance value='1'/>", 8},
        {"<Period value='2'/>", 0},
    };
    for (const auto& [values, damage] : cases) {
        SCOPED_TRACE(values);
        TrapsSettingsManager::Load(
            ParseDocument("<TrapsSettings><DamageMultiplierByPlayerLevel/><Traps><Trap type='Poison' "
                          "effect_type='Poisoning'>"
                          "<InitialDamage value='8'/><Damage value='3'/><Duration value='5'/>" +
                          std::string(values) + "</Trap></Traps></TrapsSettings>"));
        Profile()->HPRestore();
        Chest& chest = PlaceChest("Poisoned");
        Use(chest);
        Use(chest);
        Run(6);
        EXPECT_EQ(Hero().MaxHP() - Hero().HP(), damage);
    }

    TrapsSettingsManager::Load(
        ParseDocument("<TrapsSettings><DamageMultiplierByPlayerLevel/><Traps><Trap type='Poison' "
                      "effect_type='Poisoning'><InitialDamage value='8'/><TriggerChance value='1'/></Trap>"
                      "</Traps></TrapsSettings>"));
    Hero().SetHP(5);
    PlaceChest("Poisoned").StartInteraction(Profile());
    EXPECT_FALSE(GameState::IsPaused()) << "the dead look into no chest";
}

TEST_F(LevelObjects, ALockedDoorTakesItsKey) {
    Door& door = *Place("Pieces/Parts/LeverGrate").Find<Door>();
    int openings = 0;
    GameEvent::EventConnections listening;
    Door::EventDoorOpened().Connect(listening, [&] { ++openings; });
    door.StartInteraction(nullptr);
    Use(door);
    EXPECT_TRUE(door.DoorCollider()->IsActive());

    const std::uint16_t key = KeyInfo::GetKeyId(KeyInfo::KeyType::Key1);
    Profile()->PlayerInventory().AddInventoryItem(NewItem(key));
    Use(door);
    EXPECT_FALSE(door.DoorCollider()->IsActive());
    EXPECT_FALSE(Profile()->PlayerInventory().GetItem(key, 0));
    EXPECT_EQ(openings, 1);
}

TEST_F(LevelObjects, ASecretIsFoundOnce) {
    for (const Vec3 place : {Vec3(48, 0, 19.6f), Vec3(48, 0, 23), Vec3(48, 0, 19.6f)}) Visit(place);
    EXPECT_EQ(LevelsStatistics::SecretsFound(), 1);
}

TEST_F(LevelObjects, TheWaysOutAskAgainOnlyAfterAWhile) {
    Hero().SetGodModeState(true);
    const Vec3 door = First<StartLevelTrigger>().Object().Position(), start = Hero().Position();
    const auto asks = [&] {
        Visit(start);
        Visit(door);
        const bool has_asked = GameState::IsPaused();
        GameState::SetPaused(false);
        return has_asked;
    };
    EXPECT_TRUE(asks());
    EXPECT_FALSE(asks());
    Run(3);
    EXPECT_TRUE(GameState::IsPaused()) << "he still stands there";
}

TEST_F(LevelObjects, AShrineHealsOnce) {
    Shrine::SetShowCards(false);
    Hero().SetHP(10);
    Use(First<Shrine>());
    Run(6);
    EXPECT_GT(Hero().HP(), 10u);
    EXPECT_FALSE(GameState::IsPaused()) << "no cards";

    Use(First<Shrine>());
    EXPECT_EQ(LevelsStatistics::ShrineActivations(), 1);
}

TEST_F(LevelObjects, CardsRiseToThreeAndGoWithTheRun) {
    using namespace ShrineCardsManager;
    const std::uint64_t health = Hero().MaxHP();
    for (const std::uint64_t bonus : {12, 24, 42}) {
        IncreaseCardLevel(ShrineCardType::Earth);
        EXPECT_EQ(Hero().MaxHP(), health + bonus);
    }
    const auto offer = GetRandomCards(8);
    EXPECT_EQ(std::set(offer.begin(), offer.end()).size(), 8u);
    EXPECT_EQ(std::ranges::count(offer, GetCard(ShrineCardType::Earth)), 0);
    EXPECT_EQ(GetRandomCards(9).size(), 8u);
    EXPECT_EQ(TakeErrors().size(), 1u);

    BinaryUnit saved = SavedBy(Save);
    EXPECT_EQ(saved.Stream().Length(), 13);
    ClearEffects();
    Cut(saved, 12);
    EXPECT_FALSE(Load(saved));
    EXPECT_EQ(GetCardLevel(ShrineCardType::Earth), 0);
    EXPECT_EQ(Hero().MaxHP(), health);
}

TEST_F(LevelObjects, EachCardGivesWhatItsTextSays) {
    using namespace ShrineCardsManager;
    using Parameter = CharacterParameterType;
    const std::pair<ShrineCardType, Parameter> cases[] = {
        {ShrineCardType::Gold, Parameter::AdditionalGold},
        {ShrineCardType::Blood, Parameter::AttackSpeedModifier},
        {ShrineCardType::Earth, Parameter::AdditionalHealth},
        {ShrineCardType::Fate, Parameter::Crit},
        {ShrineCardType::Iron, Parameter::AdditionalBlock},
        {ShrineCardType::Nature, Parameter::PotionsHealing},
        {ShrineCardType::Rock, Parameter::NoBlockingThirtyBlockChance},
        {ShrineCardType::Sky, Parameter::Dodge},
    };
    const PlayerStats& stats = Profile()->PlayerStats();
    for (const auto& [card, parameter] : cases) {
        const auto shown = [&] {
            return stats.GetParameterValueType(parameter) == CharacterParameterValueType::Float
                       ? 100 * stats.GetFloatParameterValue(parameter)
                       : static_cast<float>(stats.GetUlongParameterValue(parameter));
        };
        const float before = shown();
        for (int level = 1; level <= kMaxCardLevel; ++level) {
            IncreaseCardLevel(card);
            const std::string text = GetCard(card)->GetLevelEffect(level)->Description();
            SCOPED_TRACE(text);
            EXPECT_NEAR(std::stof(text.substr(text.find_first_of("123456789"))), shown() - before, 0.01f);
        }
    }
}

namespace {

struct Assistance : LevelObjects {
    static AdaptiveAssist& Start(const std::string& blocks, std::int32_t lose_streak = 0) {
        AdaptiveAssistManager::Load(
            ParseDocument("<AdaptiveAssistParameters><GlobalSettings><DisableAfterRunsCount>5"
                          "</DisableAfterRunsCount></GlobalSettings><Parameters difficulty='Normal'>" +
                          blocks + "</Parameters></AdaptiveAssistParameters>"));
        LevelsStatistics::GetLevelStatistics()->LoseStreak = lose_streak;
        Hero().Assist().OnLevelStart(LevelDifficulty::Normal);
        return Hero().Assist();
    }
};

}  // namespace

TEST_F(Assistance, GrowsWithFailedAttempts) {
    const struct {
        const char* step;
        std::int32_t lose_streak, completes;
        std::uint64_t hit, taken, dealt;
    } cases[] = {
        {"0.3", 0, 0, 100, 100, 100}, {"0.3", 1, 5, 100, 70, 130},  {"0.3", 1, 6, 100, 100, 100},
        {"0.05", 1, 0, 100, 95, 104}, {"0.125", 8, 0, 80, 30, 130}, {"0.5", 2, 0, 100, 30, 200},
        {"0.5", 2, 0, 1, 1, 2},       {"0.5", 2, 0, 0, 0, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        const std::string step = c.step;
        LevelsStatistics::GetLevelStatistics()->Completes = c.completes;
        const AdaptiveAssist& assist = Start("<RetryAssist enabled='true'><DamageReceivedReduction>" + step +
                                                 "</DamageReceivedReduction><DamageDealtBonus>" + step +
                                                 "</DamageDealtBonus></RetryAssist>",
                                             c.lose_streak);
        Damage taken, dealt;
        taken.damage = dealt.damage = c.hit;
        assist.ModifyDamageToPlayer(taken);
        assist.ModifyDamageFromPlayer(dealt);
        EXPECT_EQ(taken.damage, c.taken);
        EXPECT_EQ(dealt.damage, c.dealt);
    }
}

TEST_F(Assistance, ALongAttemptCountsAsFailedUntilItIsWon) {
    Start("<RetryAssist enabled='true'><RetryTimeThreshold>1</RetryTimeThreshold></RetryAssist>");
    const auto& statistics = *LevelsStatistics::GetLevelStatistics();
    Run(0.9f);
    EXPECT_EQ(statistics.LoseStreak, 0);
    Run(2);
    EXPECT_EQ(statistics.LoseStreak, 1);
    Level::Instance()->OnLevelEnd();
    EXPECT_EQ(statistics.LoseStreak, 0);
}

TEST_F(Assistance, HelpsWhoHasNearlyMadeItAndIsNearlyDead) {
    AdaptiveAssist& assist = Start(
        "<InLevelAssist enabled='true'><CritChanceBonus>0.5</CritChanceBonus></InLevelAssist><ChestAssist "
        "enabled='true'/>");
    const auto finds_potion = [&](Chest& chest) {
        const std::int32_t places = chest.EmptyCells();
        assist.TryInjectExtraPotion(chest);
        return chest.EmptyCells() < places;
    };
    Level& level = *Level::Instance();
    Hero().SetHP(10);
    while (10 * (level.DeadEnemyCount() + 1) < 7 * level.TotalEnemyCount()) level.EnemyDied();
    EXPECT_EQ(assist.GetCritChanceBonus(), 0);
    EXPECT_FALSE(finds_potion(PlaceChest()));
    level.EnemyDied();
    EXPECT_EQ(assist.GetCritChanceBonus(), 0.5f);

    Chest &full = PlaceChest(), &restored = PlaceChest();
    for (const std::uint16_t id : {1, 2, 201, 501}) full.AddItem(NewItem(id), 1);
    BinaryUnit saved = SavedBy([&](BinaryUnit& unit) { full.Save(unit); });
    saved.Stream().Seek(4);
    ASSERT_TRUE(restored.Load(saved));
    EXPECT_FALSE(finds_potion(restored));
    EXPECT_TRUE(finds_potion(PlaceChest()));
    EXPECT_FALSE(finds_potion(PlaceChest())) << "one for a run";
}
