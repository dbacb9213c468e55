#pragma once

#include <string>
#include <string_view>

#include "core/assets/assets_manager.h"

/// Loads everything that the content says of the game. The documents lie in folders, the labels; the name of
/// a document's root element tells who reads it. Three phases follow each other, and the labels of one phase
/// load together.
namespace GameSystemData {

void Reset();

/// Reports once: Ok when all is there, Fail as soon as one label has failed.
void LoadDataAsync(OnAsyncResult callback);
/// For the test of the content, before the load: each value that no loader asks for or can read is an error
/// in the log, with file and line.
void AuditDocuments();
bool IsLoaded();
/// What was wrong with the first label that failed; the game can't start then. Empty while all is well.
const std::string& Failure();

/// All documents of one label.
void LoadAsync(std::string_view label, OnAsyncResult callback);
/// Hands a document to its owner; throws AssetLoadException.
void LoadAsset(const XmlNode& root);

}  // namespace GameSystemData
