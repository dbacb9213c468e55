#include "engine/base/log.h"

#include <cstdio>
#include <mutex>

namespace engine::log {
namespace {

std::mutex mutex;
Sink& current_sink() {
    static Sink sink;
    return sink;
}

void write(Level level, std::string_view line) {
    Sink sink;
    {
        const std::lock_guard lock(mutex);
        sink = current_sink();
        if (!sink) {
            const char* const marks[] = {"", "warning: ", "error: "};
            std::fprintf(stderr, "%s%.*s\n", marks[static_cast<int>(level)], static_cast<int>(line.size()),
                         line.data());
        }
    }
    if (sink) sink(level, line);
}

}  // namespace

void SetSink(Sink sink) {
    const std::lock_guard lock(mutex);
    current_sink() = std::move(sink);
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
