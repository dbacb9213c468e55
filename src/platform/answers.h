#pragma once

#include <any>
#include <functional>
#include <string>

/// Every question to an outside service passes through here, so that tests can decide how, when and whether
/// it is answered. All answers arrive at the start of a later frame.
///
///     Answers::HoldBack();
///     GameAds::ShowRewardedAd(...);
///     EXPECT_EQ(Answers::Asked(Request::ShowAd), "rewarded Resurrection");
///     Answers::Give(Request::ShowAd, Outcome::Failure);   // or later, or never
///     Frame::Step(0.02f);
namespace platform {

enum class Request {
    ConnectShop,
    StayConnected,  // waits as long as the shop can be reached; a failure ends the connection
    CheckSignIn,
    FetchProducts,
    FetchPurchases,
    Buy,
    ConfirmPurchase,
    CancelPurchase,
    StartAds,
    LoadAd,
    ShowAd,
    WatchAd,  // follows a ShowAd that succeeded; cancelled when the player closes it early
    SignIn,
    OpenSavedGame,
    ReadSavedGame,
    WriteSavedGame,
    FetchDeviceId,
    FetchConversionData,
    OpenLink,  // somebody follows a link into the game; waits for that
    PostToWeb,
};

enum class Outcome { Success, Failure, Cancelled };

struct Reply {
    Outcome outcome = Outcome::Success;
    std::any value;

    bool IsGood() const { return outcome == Outcome::Success; }
    /// What a test has given along, or else the service's own answer.
    template <class T>
    T ValueOr(T own) const {
        return value.has_value() ? std::any_cast<T>(value) : own;
    }
};

namespace Answers {

void Reset();

/// For tests: from now on every request waits for its answer.
void HoldBack();
/// Answers the oldest waiting request of this kind; false when there is none. `value` replaces what the
/// service would answer itself and has exactly the type that its interface names: std::vector<Purchase>,
/// ShopError, WebAnswer.
bool Give(Request request, Outcome outcome = Outcome::Success, std::any value = {});
/// What the oldest waiting request of this kind is about; empty when there is none.
std::string Asked(Request request);

/// For the services. `work` finds the answer when no test does; without it the request succeeds at once.
using Answer = std::function<void(Reply reply)>;
void Ask(Request request, std::string about, Answer answer, const std::function<void(Answer)>& work = {});

}  // namespace Answers
}  // namespace platform
