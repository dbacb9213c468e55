#include "ai/ai_manager.h"

#include <algorithm>
#include <exception>
#include <list>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "ai/character_info.h"
#include "ai/controllers/ai_character.h"
#include "characters/character_base.h"
#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/directions.h"
#include "core/math/ordered_map.h"
#include "core/math/scene_math.h"
#include "core/save/binary_unit.h"
#include "core/save/saved_values.h"
#include "core/texts/xml_extensions.h"
#include "levels/level.h"

namespace AIManager {
namespace {

/// Out of everybody's sight and way.
constexpr Vec3 kInstantiatePosition{0, 1000, 0};
constexpr float kAttackDistance = 15;

struct Registry {
    std::vector<std::shared_ptr<AIBase>> container;  // in the order of their arrival
    std::vector<std::uint16_t> reserved_ids;
    std::uint16_t auto_character_id = 1;
    std::list<BinaryUnit> awaited_corpses;  // restored, and still on their way
};

OrderedMap<std::uint16_t, std::unique_ptr<CharacterInfo>> infos;
Registry registry;
std::uint64_t clearings = 0;
GameEvent::EventInvoker<AIBase*> event_character_created;

/// Bears with enemies that join meanwhile, and with a registry that is cleared.
template <class Visit>
void for_each_enemy(Visit visit) {
    for (std::size_t i = 0; i < registry.container.size(); ++i) {
        const std::shared_ptr<AIBase> held = registry.container[i];
        visit(*held);
    }
}

float sqr_distance(const AIBase& ai, Vec3 point) {
    return UtilsMath::SqrLength(ai.Position() - point);
}

template <class Visit>
void for_each_within(Vec3 center, float radius, Visit visit) {
    for_each_enemy([&](AIBase& ai) {
        if (sqr_distance(ai, center) <= radius * radius) visit(ai);
    });
}

template <class Test>
bool any_enemy(Test test) {
    return std::ranges::any_of(registry.container, [&test](const auto& ai) { return test(*ai); });
}

bool is_hostile(const AIBase& ai) {
    return ai.IsAggressive() && !ai.IsDead();
}

bool is_openly_hostile(const AIBase& ai) {
    return is_hostile(ai) && ai.CurrentCharacter() && !ai.CurrentCharacter()->IsHidden();
}

void set_mod(AIBase& ai, std::string_view mod, bool enabled) {
    if (enabled)
        ai.ActivateMod(mod);
    else
        ai.DeactivateMod(mod);
}

/// One enemy's error is no reason for the others to stand still.
template <class Work>
void log_errors(Work work) {
    try {
        work();
    } catch (const std::exception& error) {
        GameLog::Error(error.what());
    }
}

/// One enemy on its way: first comes its model, then its mind.
struct Request {
    void OnModel(const std::shared_ptr<Request>& self, engine::SceneObject* instance) {
        model = instance;
        if (IsOutdated()) return Fail();
        if (!instance) return Fail("can't load prefab " + info->PrefabAddress());
        AIBase::CreateAIAsync(*info, *instance, character_id, level, inventory ? &*inventory : nullptr,
                              chest ? &*chest : nullptr,
                              [self](LoadResult, std::shared_ptr<AIBase> ai) { self->OnMind(ai); });
    }

    void OnMind(const std::shared_ptr<AIBase>& ai) const {
        if (IsOutdated()) return Fail();
        if (!ai) return Fail("can't create ai from info id = " + std::to_string(info->InfoId()));
        if (GetCharacter(character_id))
            GameLog::Error("AIManager::CreateCharacterAsync: dublicate character id: " +
                           std::to_string(character_id));
        registry.container.push_back(ai);
        log_errors([&] { event_character_created.Run(ai.get()); });
        Report(LoadResult::Ok, ai.get());
    }

    /// Its scene is over. The definition may be gone as well.
    bool IsOutdated() const { return clearings_then != clearings; }

    void Fail(const std::string& reason = {}) const {
        if (model) model->Destroy();  // a fighter is not made for a second use
        Report(LoadResult::Fail, nullptr);
        if (!reason.empty()) GameLog::Error("AIManager::CreateCharacterAsync: " + reason);
    }

    void Report(LoadResult result, AIBase* ai) const {
        if (completion) log_errors([&] { completion(result, ai); });
    }

    const CharacterInfo* info = nullptr;
    std::uint16_t character_id = 0;
    std::uint64_t level = 1;
    std::optional<BinaryUnit> inventory, chest;
    OnAICreated completion;
    std::uint64_t clearings_then = clearings;
    engine::Ref<engine::SceneObject> model;
};

std::unique_ptr<CharacterInfo> load_info(const XmlNode& element) {
    using CharacterType = CharacterInfo::CharacterType;
    const auto type = CharacterInfo::GetCharacterType(XmlExtensions::GetAttributeString(element, "type"));
    if (type == CharacterType::Unknown)
        throw AssetLoadException(
            "AIManager::LoadCharactersInfo: can't load custom character: unknown character type, line " +
            std::to_string(element.line));
    std::unique_ptr<CharacterInfo> info = type == CharacterType::DemonBat ? std::make_unique<DemonBatInfo>()
                                                                          : std::make_unique<CharacterInfo>();
    try {
        info->Load(element, type);
    } catch (AssetLoadException& error) {
        error.AddMessage("AIManager::LoadCharactersInfo: can't load character info, line " +
                         std::to_string(element.line));
        throw;
    }
    return info;
}

/// The payload of a unit `DeadEnemy`.
struct Corpse {
    std::uint16_t info_id = 0, character_id = 0;
    Vec3 position{0}, direction{0};

    bool ListValues(const auto& save) { return save(info_id, character_id, position, direction); }
};

const BinaryUnit* last_child(const BinaryUnit& unit, BinaryUnitType type) {
    for (int i = unit.NumChildren() - 1; i >= 0; --i)
        if (unit.GetChild(i).Type() == type) return &unit.GetChild(i);
    return nullptr;
}

}  // namespace

void Reset() {
    OnDestroy();
    infos.Clear();
}

void LoadCharactersInfo(const XmlNode& root) {
    for (const XmlNode& child : root.children) {
        if (child.name != "Character") continue;
        auto info = load_info(child);
        const std::uint16_t id = info->InfoId();
        if (!infos.Add(id, std::move(info)))
            throw AssetLoadException("AIManager::LoadCharactersInfo: dublicate character info id: " +
                                     std::to_string(id));
    }
}

const CharacterInfo* GetCharacterInfo(std::uint16_t info_id) {
    if (const auto* info = infos.Find(info_id)) return info->get();
    GameLog::Error("AIManager::GetCharacterInfo: can't find character info with id = " +
                   std::to_string(info_id));
    return nullptr;
}

std::uint16_t GenerateId() {
    while (std::ranges::count(registry.reserved_ids, registry.auto_character_id) > 0)
        ++registry.auto_character_id;
    return registry.auto_character_id++;
}

void ReserveId(std::uint16_t character_id) {
    if (std::ranges::count(registry.reserved_ids, character_id) > 0)
        return GameLog::Error("AIManager::ReserveId: dublicate character id: " +
                              std::to_string(character_id));
    registry.reserved_ids.push_back(character_id);
}

void CreateCharacterAsync(std::uint16_t info_id, std::uint16_t character_id, std::uint64_t level,
                          const BinaryUnit* inventory, const BinaryUnit* chest, OnAICreated completion) {
    const auto request = std::make_shared<Request>();
    request->info = GetCharacterInfo(info_id);
    request->character_id = character_id;
    request->level = level;
    if (inventory) request->inventory.emplace(*inventory);
    if (chest) request->chest.emplace(*chest);
    request->completion = std::move(completion);
    if (!request->info) return request->Fail();

    AssetsManager::InstantiateAsync(
        request->info->PrefabAddress(), kInstantiatePosition,
        [request](LoadResult, engine::SceneObject* model) { request->OnModel(request, model); });
}

GameEvent::Event<AIBase*>& EventCharacterCreated() {
    return event_character_created;
}

AIBase* GetCharacter(std::uint16_t character_id) {
    const auto found = std::ranges::find(registry.container, character_id, &AIBase::CharacterId);
    return found == registry.container.end() ? nullptr : found->get();
}

void Update() {
    for_each_enemy([](AIBase& ai) { log_errors([&ai] { ai.Update(); }); });
}

void OnDestroy() {
    ++clearings;
    for (const auto& ai : std::exchange(registry, {}).container) ai->OnAIDestroy();
}

void DestroyAllAIs() {
    for (const auto& ai : registry.container)
        if (const CharacterBase* character = ai->CurrentCharacter()) character->Object().Destroy();
    OnDestroy();
}

std::uint64_t NumClearings() {
    return clearings;
}

void SetCharacterBehavior(std::uint16_t character_id, std::string_view behavior) {
    if (AIBase* ai = GetCharacter(character_id)) ai->SetBehavior(behavior, true, false);
}

void SetCharacterDefaultBehavior(std::uint16_t character_id) {
    if (AIBase* ai = GetCharacter(character_id)) ai->SetDefaultBehavior();
}

void SetCharacterBehaviorMod(std::uint16_t character_id, std::string_view mod, bool enabled) {
    if (AIBase* ai = GetCharacter(character_id)) set_mod(*ai, mod, enabled);
}

void SetCharacterSignalsEnabled(std::uint16_t character_id, bool enabled) {
    if (AIBase* ai = GetCharacter(character_id)) ai->SetSignalsEnabled(enabled);
}

void SetCharacterGodMode(std::uint16_t character_id, bool enabled) {
    if (AIBase* ai = GetCharacter(character_id)) ai->SetGodModeEnabled(enabled);
}

void SetAggressive(std::uint16_t character_id, bool is_aggressive) {
    if (AIBase* ai = GetCharacter(character_id)) ai->SetAggressive(is_aggressive);
}

void TeleportCharacter(std::uint16_t character_id, Vec3 position, Vec3 look_direction,
                       bool override_default_position) {
    if (AIBase* ai = GetCharacter(character_id))
        ai->Teleport(position, look_direction, override_default_position);
}

void Signal(CharacterBase* sender, AISignalType signal, std::uint16_t character_id) {
    AIBase* const ai = GetCharacter(character_id);
    if (ai && ai->IsSignalsEnabled()) ai->Signal(sender, signal);
}

void SetCharactersBehavior(std::string_view behavior, Vec3 center, float radius) {
    for_each_within(center, radius, [&](AIBase& ai) { ai.SetBehavior(behavior, true, false); });
}

void SetCharactersBehaviorMod(std::string_view mod, bool enabled, Vec3 center, float radius) {
    for_each_within(center, radius, [&](AIBase& ai) { set_mod(ai, mod, enabled); });
}

void SetAggressive(bool is_aggressive, Vec3 center, float radius) {
    for_each_within(center, radius, [&](AIBase& ai) { ai.SetAggressive(is_aggressive); });
}

void Signal(CharacterBase* sender, AISignalType signal, Vec3 center, float radius) {
    for_each_within(center, radius, [&](AIBase& ai) {
        if (!ai.IsDead() && ai.IsSignalsEnabled()) ai.Signal(sender, signal);
    });
}

void RemoveLevelEffectsForAllAIs() {
    for_each_enemy([](AIBase& ai) {
        if (CharacterBase* character = ai.CurrentCharacter()) character->RemoveLevelEffects();
    });
}

std::string GetCharacterCurrentBehavior(std::uint16_t character_id) {
    const AIBase* ai = GetCharacter(character_id);
    return ai ? std::string(ai->CurrentBehavior()) : "";
}

std::uint64_t GetAllEnemiesExp() {
    std::uint64_t experience = 0;
    for (const auto& ai : registry.container)
        if (const CharacterBase* character = ai->CurrentCharacter())
            experience += character->KillExperience();
    return experience;
}

bool HaveAliveEnemy() {
    return any_enemy(is_hostile);
}

bool IsEnemyAtRadius(Vec3 position, float radius) {
    return any_enemy(
        [&](const AIBase& ai) { return is_hostile(ai) && sqr_distance(ai, position) < radius * radius; });
}

CharacterBase* GetNearestEnemy(Vec3 position, float radius, FindEnemyMode mode) {
    CharacterBase* nearest = nullptr;
    float sqr_limit = radius * radius;
    for (const auto& ai : registry.container) {
        const float sqr = sqr_distance(*ai, position);
        if (sqr > sqr_limit || !is_openly_hostile(*ai)) continue;
        if (mode == FindEnemyMode::AtScreenAgro && !ai->CurrentCharacter()->AttackTarget()) continue;
        if (mode != FindEnemyMode::Any && !UtilsMath::IsWorldPointAtScreen(ai->Position())) continue;
        nearest = ai->CurrentCharacter();
        sqr_limit = sqr;
    }
    return nearest;
}

bool IsAnyEnemyAtScreen() {
    return any_enemy([](const AIBase& ai) {
        return is_openly_hostile(ai) && UtilsMath::IsWorldPointAtScreen(ai.Position());
    });
}

bool IsAnyAiAttackingPlayer() {
    return any_enemy([](const AIBase& ai) {
        const auto* fighter = is_openly_hostile(ai) ? dynamic_cast<const AICharacter*>(&ai) : nullptr;
        return fighter && fighter->IsBattleTargetArePlayer() &&
               glm::distance(fighter->BattleTargetPosition(), ai.Position()) < kAttackDistance;
    });
}

void SaveDeadAIs(BinaryUnit& level_unit) {
    for (const auto& ai : registry.container) {
        CharacterBase* const character = ai->CurrentCharacter();
        if (!character || !ai->IsDead()) continue;
        BinaryUnit& unit = level_unit.CreateChildUnit(BinaryUnitType::DeadEnemy);
        Corpse corpse{ai->InfoId(), ai->CharacterId(), ai->Position(), ai->Direction()};
        corpse.ListValues(SaveWriter(unit.Stream()));
        character->SaveInventory(unit.CreateChildUnit(BinaryUnitType::Inventory));
        if (character->HasChest()) character->SaveChest(unit.CreateChildUnit(BinaryUnitType::Chest));
    }
    for (const BinaryUnit& corpse : registry.awaited_corpses) level_unit.AddChildUnit(BinaryUnit(corpse));
}

bool LoadDeadAI(BinaryUnit& unit) {
    Corpse corpse;
    unit.Stream().Seek(0);
    if (!corpse.ListValues(SaveReader(unit.Stream()))) return false;
    ReserveId(corpse.character_id);

    const auto awaited = registry.awaited_corpses.emplace(registry.awaited_corpses.end(), unit);
    const auto lay_down = [corpse, awaited, clearings_then = clearings](LoadResult, AIBase* ai) {
        if (clearings_then != clearings) return;
        registry.awaited_corpses.erase(awaited);
        if (!ai)
            return GameLog::Error("AIManager::LoadDeadAI: can't create ai " +
                                  std::to_string(corpse.character_id) +
                                  " (info id = " + std::to_string(corpse.info_id) + ")");
        ai->Teleport(corpse.position, corpse.direction, true);
        ai->LieDead();
    };
    // Its level is not saved, but what it wears goes by it.
    const std::uint64_t level = Level::Instance() ? Level::Instance()->LevelDifficulty() : 1;
    CreateCharacterAsync(corpse.info_id, corpse.character_id, level,
                         last_child(unit, BinaryUnitType::Inventory), last_child(unit, BinaryUnitType::Chest),
                         lay_down);
    return true;
}

}  // namespace AIManager
