#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace platform {

/// Money that a player has spent.
struct Revenue {
    std::int64_t price_micros = 0;  // millionths of the currency's unit
    std::string currency;
    std::string product;
    int quantity = 1;
    std::string receipt, signature;
};

/// Tells the game's makers how it is played.
class Statistics {
public:
    virtual ~Statistics() = default;

    struct Settings {
        std::string key{};         // names the game to the service
        int session_seconds = 90;  // a longer pause begins a new session
        bool tracks_revenue = false;
    };
    virtual void Start(const Settings& settings) = 0;

    /// The service's name for this device. Without one there may be a reason, or none.
    virtual void FetchDeviceId(
        std::function<void(const std::optional<std::string>& id, const std::string& reason)> answer) = 0;

    /// `parameters` is a JSON text.
    virtual void SendEvent(const std::string& name, const std::string& parameters) = 0;
    virtual void SendRevenue(const Revenue& revenue) = 0;
};

/// Writes everything into a text file of this machine.
std::unique_ptr<Statistics> MakeLocalStatistics(std::string file, std::string device_id);

}  // namespace platform
