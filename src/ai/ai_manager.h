#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "core/assets/assets_manager.h"
#include "core/engine_types.h"
#include "events/event.h"
#include "rules/ai_signal_type.h"

class AIBase;
class BinaryUnit;
class CharacterBase;
class CharacterInfo;

/// Ok and the new enemy's controller, or Fail and null. It may come inside the call, and when it comes later
/// whoever asked may be gone: capture a Ref.
using OnAICreated = std::function<void(LoadResult, AIBase*)>;

/// Creates the enemies from their definitions and knows all of the scene, the dead ones too. An info id names
/// a kind of enemy, a character id one enemy.
namespace AIManager {

enum class FindEnemyMode { AtScreen, AtScreenAgro, Any };

void Reset();

/// The document "Characters". The behaviour lists must be there already.
void LoadCharactersInfo(const XmlNode& root);
/// Null when there is none; the miss is logged.
const CharacterInfo* GetCharacterInfo(std::uint16_t info_id);

/// The next character id that is not reserved.
std::uint16_t GenerateId();
void ReserveId(std::uint16_t character_id);

/// Reports once and throws nothing. The enemy hangs high above the level until the completion teleports it.
/// Without a saved inventory it gets a new one. The units are copied.
void CreateCharacterAsync(std::uint16_t info_id, std::uint16_t character_id, std::uint64_t level,
                          const BinaryUnit* inventory, const BinaryUnit* chest, OnAICreated completion);
GameEvent::Event<AIBase*>& EventCharacterCreated();
/// Null when there is none.
AIBase* GetCharacter(std::uint16_t character_id);

/// Lets every enemy think, once a frame.
void Update();
/// A scene goes, and its enemies with it. Those still on their way never arrive.
void OnDestroy();
/// The same for a scene that stays: the enemies' objects are destroyed too.
void DestroyAllAIs();
/// Rises each time these two empty the registry. What was learnt under another number is out of date.
std::uint64_t NumClearings();

// Orders for one enemy; an id that nobody has is no error.
void SetCharacterBehavior(std::uint16_t character_id, std::string_view behavior);
void SetCharacterDefaultBehavior(std::uint16_t character_id);
void SetCharacterBehaviorMod(std::uint16_t character_id, std::string_view mod, bool enabled);
void SetCharacterSignalsEnabled(std::uint16_t character_id, bool enabled);
void SetCharacterGodMode(std::uint16_t character_id, bool enabled);
void SetAggressive(std::uint16_t character_id, bool is_aggressive);
void TeleportCharacter(std::uint16_t character_id, Vec3 position, Vec3 look_direction,
                       bool override_default_position);
/// The sender may be null.
void Signal(CharacterBase* sender, AISignalType signal, std::uint16_t character_id);

// Orders for all within a radius, its border included. Only signals leave out the dead.
void SetCharactersBehavior(std::string_view behavior, Vec3 center, float radius);
void SetCharactersBehaviorMod(std::string_view mod, bool enabled, Vec3 center, float radius);
void SetAggressive(bool is_aggressive, Vec3 center, float radius);
void Signal(CharacterBase* sender, AISignalType signal, Vec3 center, float radius);
void RemoveLevelEffectsForAllAIs();

/// Empty when there is no such enemy or it has no behaviour.
std::string GetCharacterCurrentBehavior(std::uint16_t character_id);
/// Of the living and the dead.
std::uint64_t GetAllEnemiesExp();

// Here only those count as enemies who live and are aggressive.
bool HaveAliveEnemy();
bool IsEnemyAtRadius(Vec3 position, float radius);  // strictly inside
// And here they must not be hidden either.
CharacterBase* GetNearestEnemy(Vec3 position, float radius, FindEnemyMode mode);
bool IsAnyEnemyAtScreen();
bool IsAnyAiAttackingPlayer();

/// One child `DeadEnemy` for each corpse.
void SaveDeadAIs(BinaryUnit& level_unit);
/// Has the corpse laid down again where it fell. False when the unit is cut short.
bool LoadDeadAI(BinaryUnit& unit);

}  // namespace AIManager
