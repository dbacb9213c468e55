#pragma once

#include <cstdint>
#include <cstdlib>
#include <string>

namespace IAP {

/// A shop's price as a number, with a point in every language: "4.99".
inline std::string PriceText(std::int64_t hundredths) {
    const auto [whole, rest] = std::div(hundredths, std::int64_t{100});
    return (hundredths < 0 ? "-" : "") + std::to_string(std::abs(whole)) +
           (std::abs(rest) < 10 ? ".0" : ".") + std::to_string(std::abs(rest));
}

}  // namespace IAP
