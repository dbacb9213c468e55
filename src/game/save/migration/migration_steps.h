#pragma once

#include "game/save/migration/migration_manager.h"

/// The steps of the migration. Each turns the units of one version into those of the next. A step whose units
/// are missing or too short does nothing, or writes the values of a new game.
namespace MigrationManager {

void Migrate_2_3(BinaryData& save, const MigrationContent& content);  // levels are told apart from map points
void Migrate_3_4(BinaryData& save, const MigrationContent& content);  // locks; marks on the map and on skills
void Migrate_4_5(BinaryData& save, const MigrationContent& content);  // "unknown" in effects becomes 255
void Migrate_5_6(BinaryData& save, const MigrationContent& content);  // purchases outlive the dungeon run
void Migrate_6_7(BinaryData& save, const MigrationContent& content);  // started and left levels are counted
void Migrate_7_8(BinaryData& save, const MigrationContent& content);  // levels of items can be raised
void Migrate_8_9(BinaryData& save, const MigrationContent& content);  // effects are known by one type
void Migrate_9_10(BinaryData& save, const MigrationContent& content);   // invitations, salary
void Migrate_10_11(BinaryData& save, const MigrationContent& content);  // the daily challenge is locked
void Migrate_11_12(BinaryData& save, const MigrationContent& content);  // stats can be reset
void Migrate_12_13(BinaryData& save, const MigrationContent& content);  // repairs lessons that were stuck
void Migrate_13_14(BinaryData& save, const MigrationContent& content);  // two effects of the alchemy ring
void Migrate_14_15(BinaryData& save, const MigrationContent& content);  // the Christmas chest
void Migrate_15_16(BinaryData& save, const MigrationContent& content);  // the map in dungeons is locked
void Migrate_16_17(BinaryData& save, const MigrationContent& content);  // a stat that nobody used goes
void Migrate_17_18(BinaryData& save, const MigrationContent& content);  // another pack in the store
void Migrate_18_19(BinaryData& save, const MigrationContent& content);  // defeats in a row
void Migrate_19_20(BinaryData& save, const MigrationContent& content);  // found secrets
void Migrate_20_21(BinaryData& save, const MigrationContent& content);  // the shield can be worn on the back
void Migrate_21_22(BinaryData& save,
                   const MigrationContent& content);  // new games are told from continued ones
void Migrate_22_23(BinaryData& save, const MigrationContent& content);  // two more map points
void Migrate_23_24(BinaryData& save, const MigrationContent& content);  // diamonds of the dungeon run
void Migrate_24_25(BinaryData& save, const MigrationContent& content);  // potions have a bag of their own

}  // namespace MigrationManager
