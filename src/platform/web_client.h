#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct WebRequest {
    std::string url{};                   // https only
    std::vector<std::string> headers{};  // "Content-Type: application/json"
    std::string body{};
    int timeout_seconds = 20;
    std::string trusted_certificate{};  // as PEM; one more besides those of the system
};

struct WebAnswer {
    int status = 0;       // 0 when there was no answer
    std::string body{};   // a longer one than 64 KB is broken off, and counts as no answer
    std::string error{};  // why there was none
};

/// Sends requests to web servers, one after the other and without keeping the game waiting.
namespace WebClient {

/// Breaks off what is under way and forgets the rest.
void Reset();

/// The answer comes at the start of a later frame. It always comes, at the latest after the time-out.
void Post(WebRequest request, std::function<void(const WebAnswer&)> answer);

}  // namespace WebClient

/// The HMAC-SHA256 of a text, in 64 small hexadecimal digits.
std::string Sign(std::string_view key, std::string_view text);

}  // namespace platform
