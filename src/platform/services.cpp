/*
 * Holds the one set of outside services and fills it with local ones, whose files lie in the
 * player's "Outside" folder. StartLocalServices resets what may still answer, reads the device id
 * and the cloud's path, then replaces the whole set. SetCloudFolder only writes that path for the
 * next start to read.
 */
#include "platform/services.h"

#include <filesystem>

#include "engine/scene/main_thread.h"
#include "platform/answers.h"
#include "platform/local_files.h"
#include "platform/random_id.h"
#include "platform/web_client.h"

namespace platform {
namespace {

constexpr const char* kCloudFolderFile = "cloud_folder.txt";

/// Ends with a separator.
std::string outside_folder(const std::string& players_folder) {
    // Being absolute, the path doesn't shift when the working directory changes later.
    return (std::filesystem::absolute(players_folder) / "Outside/").string();
}

/// Drawn once and kept.
std::string device_id_in(const std::string& file) {
    std::string id = LocalFiles::Read(file);
    // An empty file counts as having no id, just like a missing one.
    if (!id.empty()) return id;
    id = RandomId();
    LocalFiles::Write(file, id);
    return id;
}

}  // namespace

Services& Outside() {
    static Services services;
    return services;
}

void StartLocalServices(const std::string& players_folder) {
    WebClient::Reset();
    Outside().cloud_save.reset();  // its thread answers no more
    // Callbacks of the old services hold bare pointers to them, so this comes before the
    // assignment below destroys those objects.
    Answers::Reset();
    engine::MainThread::Reset();
    const std::string own = outside_folder(players_folder), told = own + "statistics.txt";
    // Writing a new id also makes the folder, which AddLine needs for statistics.txt.
    const std::string device_id = device_id_in(own + "device_id.txt");
    const std::string cloud = LocalFiles::Read(own + kCloudFolderFile);
    Outside() = {
        .main_shop = MakeTestShop(own + "purchases.txt"),
        .second_shop = MakeTestShop(own + "purchases_2.txt"),
        .advertising = MakeTestAdvertising(),
        .cloud_save = cloud.empty() ? nullptr : MakeFolderCloud(cloud, device_id),
        .statistics = MakeLocalStatistics(told, device_id),
        .attribution = MakeLocalAttribution(told, device_id),
    };
}

bool SetCloudFolder(const std::string& players_folder, const std::string& full_path) {
    return LocalFiles::Write(outside_folder(players_folder) + kCloudFolderFile, full_path);
}

}  // namespace platform
