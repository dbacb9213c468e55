#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace platform {

/// Finds out what has brought a player to the game.
class Attribution {
public:
    virtual ~Attribution() = default;

    using Values = std::vector<std::pair<std::string, std::string>>;

    class Listener {
    public:
        virtual void ConversionDataArrived(const std::string& data) = 0;
        virtual void ConversionDataFailed(const std::string& error) = 0;
        /// The player has followed a link into the game.
        virtual void OpenedByLink(const std::string& data) = 0;
        virtual void OpenedByLinkFailed(const std::string& error) = 0;

    protected:
        ~Listener() = default;
    };
    /// The listener is told at the start of later frames and must outlive the service.
    virtual void Start(const std::string& key, const std::string& app_id, Listener& listener) = 0;

    /// The service's name for this device.
    virtual std::string DeviceId() const = 0;

    virtual void SendEvent(const std::string& name, const Values& values) = 0;
    virtual void SendAdRevenue(const std::string& network, const std::string& currency, double revenue,
                               const Values& values) = 0;
};

/// Writes everything into a text file of this machine.
std::unique_ptr<Attribution> MakeLocalAttribution(std::string file, std::string device_id);

}  // namespace platform
