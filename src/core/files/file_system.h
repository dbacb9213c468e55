#pragma once

#include <string>
#include <string_view>

/// The folder that holds everything the player keeps. All paths of the game are relative to it and never
/// begin with a separator.
namespace FileSystem {

void Reset();

/// The game's start names the folder before `Init`.
void SetPersistentPath(std::string_view path);
/// Claims that folder until the program ends, in whatever way. False while another copy of the game has it.
bool Lock();

/// Fixes the folder for this run. From here on there is a log; later calls do nothing.
void Init();
bool IsInit();

/// Both end with a separator and are empty before `Init`.
const std::string& RootPath();
const std::string& DataPath();

/// False before `Init`.
bool IsFile(std::string_view path);
bool IsDir(std::string_view path);

/// With its missing parents; true when the folder exists afterwards.
bool MKDir(std::string_view path);

}  // namespace FileSystem
