/*
 * Plays the attribution service on this machine. Events and ad revenue become lines of a text file
 * at once, while conversion data and opened links arrive through Answers. Start asks for both, and
 * a bad reply reaches the listener's failure call with its own text or "no answer".
 */
#include "engine/base/numbers.h"
#include "platform/answers.h"
#include "platform/attribution.h"
#include "platform/local_files.h"

namespace platform {
namespace {

class LocalAttribution : public Attribution {
public:
    LocalAttribution(std::string path, std::string id) : file(std::move(path)), device_id(std::move(id)) {}

    // The callbacks keep a reference to the listener, so it must outlive both answers.
    void Start(const std::string&, const std::string&, Listener& listener) override {
        Answers::Ask(Request::FetchConversionData, "", [&listener](const Reply& reply) {
            if (reply.IsGood())
                listener.ConversionDataArrived(reply.ValueOr(std::string(R"({"source":"this computer"})")));
            else
                listener.ConversionDataFailed(reply.ValueOr(std::string("no answer")));
        });
        const auto opened = [&listener](const Reply& reply) {
            if (reply.IsGood())
                listener.OpenedByLink(reply.ValueOr(std::string()));
            else
                listener.OpenedByLinkFailed(reply.ValueOr(std::string("no answer")));
        };
        // The last function leaves its Answer unused, so it doesn't settle the request itself.
        Answers::Ask(Request::OpenLink, "", opened, [](const Answers::Answer&) {});
    }

    std::string DeviceId() const override { return device_id; }

    void SendEvent(const std::string& name, const Values& values) override { write(name, values); }
    void SendAdRevenue(const std::string& network, const std::string& currency, double revenue,
                       const Values& values) override {
        write("Ad revenue " + engine::NumberText(revenue) + " " + currency + " from " + network, values);
    }

private:
    // Values follow the line as name=value: "level" with n = 3 becomes "level n=3". Without values
    // the line stays as it was.
    void write(std::string line, const Values& values) const {
        for (const auto& [name, value] : values) line += " " + name + "=" + value;
        LocalFiles::AddLine(file, line);
    }

    std::string file, device_id;
};

}  // namespace

std::unique_ptr<Attribution> MakeLocalAttribution(std::string file, std::string device_id) {
    return std::make_unique<LocalAttribution>(std::move(file), std::move(device_id));
}

}  // namespace platform
