#pragma once

#include <memory>
#include <string>

#include "platform/advertising.h"
#include "platform/attribution.h"
#include "platform/cloud_save.h"
#include "platform/shop.h"
#include "platform/statistics.h"

namespace platform {

/// Everything outside that the game talks to:
///     platform::Outside().advertising->Load(AdKind::Rewarded, unit);
struct Services {
    std::unique_ptr<Shop> main_shop, second_shop;  // the player chooses
    std::unique_ptr<Advertising> advertising;
    std::unique_ptr<CloudSave> cloud_save;  // null while the player has named no folder
    std::unique_ptr<Statistics> statistics;
    std::unique_ptr<Attribution> attribution;
};
/// Holds nothing before the start of the program has filled it.
Services& Outside();

/// Begins anew with services that live on this machine. They keep their files in the player's folder.
void StartLocalServices(const std::string& players_folder);

/// Remembers where the cloud is, from the next start of the services on; an empty path forgets it. False when
/// that can't be noted.
bool SetCloudFolder(const std::string& players_folder, const std::string& full_path);

}  // namespace platform
