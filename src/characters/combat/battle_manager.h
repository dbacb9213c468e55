#pragma once

class CharacterBase;
class CharacterBattle;

/// Begins a battle when a blow lands, merges those that meet, and ends those in which one is left alone.
namespace BattleManager {

void Reset();

/// Afterwards both are in the same battle, unless the target is dead.
void SetBattle(CharacterBase& attacker, CharacterBase& target);
void RemoveFighter(CharacterBattle& battle, const CharacterBase& fighter);

/// Once a frame, after all fighters have acted.
void Update();
/// When a level ends.
void Clear();

}  // namespace BattleManager
