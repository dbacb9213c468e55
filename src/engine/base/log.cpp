#include "engine/base/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace engine::log {
namespace {

std::mutex mutex;
std::atomic<int> printed_errors = 0;
Sink& current_sink() {
    static Sink sink;
    return sink;
}

void write(Level level, std::string_view line) {
    Sink sink;
    {
        const std::lock_guard lock(mutex);
        sink = current_sink();
        if (!sink) Print(level, line);
    }
    if (sink) sink(level, line);
}

}  // namespace

void SetSink(Sink sink) {
    const std::lock_guard lock(mutex);
    current_sink() = std::move(sink);
}

void Print(Level level, std::string_view line) {
    const char* const marks[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%.*s\n", marks[static_cast<int>(level)], static_cast<int>(line.size()),
                 line.data());
    printed_errors += level == Level::Error;
}

int PrintedErrors() {
    return printed_errors;
}

void Message(std::string_view line) {
    write(Level::Message, line);
}
void Warning(std::string_view line) {
    write(Level::Warning, line);
}
void Error(std::string_view line) {
    write(Level::Error, line);
}

}  // namespace engine::log
