#include "platform/services.h"

#include <filesystem>

#include "engine/scene/main_thread.h"
#include "platform/answers.h"
#include "platform/local_files.h"
#include "platform/random_id.h"
#include "platform/web_client.h"

namespace platform {
namespace {

/// Drawn once and kept.
std::string device_id_in(const std::string& file) {
    std::string id = LocalFiles::Read(file);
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
    Answers::Reset();
    engine::MainThread::Reset();
    auto folder = std::filesystem::absolute(players_folder).lexically_normal();
    if (!folder.has_filename()) folder = folder.parent_path();  // it was written with a separator at its end
    const std::string own = folder.string() + "/Outside/", told = own + "statistics.txt";
    const std::string device_id = device_id_in(own + "device_id.txt");
    Outside() = {
        .main_shop = MakeTestShop(own + "purchases.txt"),
        .second_shop = MakeTestShop(own + "purchases_2.txt"),
        .advertising = MakeTestAdvertising(),
        .cloud_save = MakeLocalCloud(folder.string() + "_cloud"),
        .statistics = MakeLocalStatistics(told, device_id),
        .attribution = MakeLocalAttribution(told, device_id),
    };
}

}  // namespace platform
