#pragma once

#include <functional>
#include <memory>
#include <string>

#include "events/event.h"

namespace platform {

enum class AdKind { Rewarded, Interstitial };

/// News of one advertisement.
struct AdReport {
    enum class What { Loaded, LoadFailed, Displayed, DisplayFailed, Paid, Rewarded, Hidden };

    What what = What::Loaded;
    AdKind kind = AdKind::Rewarded;
    std::string unit{};
    std::string placement{};  // what the game has named when it showed it
    std::string network{};    // who has paid for it
    double revenue = 0;       // in US dollars
};

/// Advertisements that cover the screen. One is loaded first and then shown; a unit is the place that
/// somebody books for it.
class Advertising {
public:
    virtual ~Advertising() = default;

    virtual void Start(std::function<void()> started) = 0;
    virtual void Load(AdKind kind, const std::string& unit) = 0;
    virtual bool IsReady(const std::string& unit) const = 0;
    /// A rewarded one reports Displayed, Rewarded unless it was closed early, and Hidden; an interstitial
    /// never rewards.
    virtual void Show(AdKind kind, const std::string& unit, const std::string& placement = "") = 0;

    /// Runs at the start of a frame, in the order in which things happen.
    virtual GameEvent::Event<AdReport>& Reported() = 0;
};

/// Covers the screen for 3 seconds with an advice and a countdown, and is always ready.
std::unique_ptr<Advertising> MakeTestAdvertising();

}  // namespace platform
