/*
 * Writes what a statistics service would receive into a text file. The start, events and revenue
 * become lines at once; only the device id is asked for through Answers, so its fetch can fail or
 * bring another id.
 */
#include <algorithm>

#include "platform/answers.h"
#include "platform/local_files.h"
#include "platform/statistics.h"

namespace platform {
namespace {

class LocalStatistics : public Statistics {
public:
    LocalStatistics(std::string path, std::string id) : file(std::move(path)), device_id(std::move(id)) {}

    void Start(const Settings&) override { LocalFiles::AddLine(file, "The game starts"); }

    void FetchDeviceId(
        std::function<void(const std::optional<std::string>&, const std::string&)> answer) override {
        Answers::Ask(Request::FetchDeviceId, "", [this, answer](const Reply& reply) {
            if (reply.IsGood())
                answer(reply.ValueOr(device_id), "");
            else
                answer({}, reply.ValueOr(std::string("no answer")));
        });
    }

    void SendEvent(const std::string& name, const std::string& parameters) override {
        std::string line = name + " " + parameters;
        // Line breaks become spaces so that an event stays on one line.
        std::ranges::replace(line, '\n', ' ');
        // Cuts trailing spaces: "level" without parameters is "level ", whose last other character
        // is at 4, so 5 characters stay. If there are only spaces, npos + 1 is 0 and the line
        // becomes empty.
        LocalFiles::AddLine(file, line.substr(0, line.find_last_not_of(' ') + 1));
    }
    void SendRevenue(const Revenue& revenue) override {
        // A price of 4990000 in EUR for one "gems" reads "Revenue 4990000 millionths EUR for 1
        // gems"; receipt and signature are left out.
        LocalFiles::AddLine(file, "Revenue " + std::to_string(revenue.price_micros) + " millionths " +
                                      revenue.currency + " for " + std::to_string(revenue.quantity) + " " +
                                      revenue.product);
    }

private:
    std::string file, device_id;
};

}  // namespace

std::unique_ptr<Statistics> MakeLocalStatistics(std::string file, std::string device_id) {
    return std::make_unique<LocalStatistics>(std::move(file), std::move(device_id));
}

}  // namespace platform
