#pragma once

#include <string>

#include "core/assets/assets_manager.h"
#include "core/documents.h"
#include "core/player_folder.h"
#include "items/items_manager.h"

/// Makes these the only items that there are.
inline void LoadItems(const std::string& infos) {
    ItemsManager::Reset();
    ItemsManager::Load(ParseDocument("<GameInfo>" + infos + "</GameInfo>"));
}

/// Each update delivers some of them.
inline void FinishIcons() {
    engine::Assets::FinishAll();
    for (int i = 0; i < 10; ++i) AssetsManager::Update();
}

/// Whether the log has any warning or error.
inline bool HasComplaints(const PlayerFolder& folder) {
    const std::string log = folder.Log();
    return log.find("<div class=\"w\">") != std::string::npos ||
           log.find("<div class=\"e\">") != std::string::npos;
}
