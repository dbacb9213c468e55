#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

/// Where the engine's lines go. They reach standard error until the game sets a place of its own.
namespace engine::log {

enum class Level { Message, Warning, Error };

/// May be called from any thread, as the functions below may.
using Sink = std::function<void(Level, std::string_view line)>;
void SetSink(Sink sink);  // an empty one restores standard error
/// To standard error, whatever the sink.
void Print(Level level, std::string_view line);
int PrintedErrors();

void Message(std::string_view line);
void Warning(std::string_view line);
void Error(std::string_view line);

/// An error in `call` becomes a line that begins with `about`, and the caller goes on.
template <class Call>
void Guarded(std::string_view about, const Call& call) {
    try {
        call();
    } catch (const std::exception& error) {
        Error(std::string(about) + ": " + error.what());
    }
}

}  // namespace engine::log
