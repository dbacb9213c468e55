#include "engine/scene/main_thread.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/base/log.h"

namespace engine::MainThread {
namespace {

std::mutex mutex;
// Never destroyed: a thread may still post while the program ends.
auto& posted = *new std::vector<std::function<void()>>;

std::vector<std::function<void()>> take_posted() {
    const std::lock_guard lock(mutex);
    return std::exchange(posted, {});
}

}  // namespace

void Reset() {
    take_posted();
}

void Post(std::function<void()> call) {
    const std::lock_guard lock(mutex);
    posted.push_back(std::move(call));
}

void RunPosted() {
    for (const auto& call : take_posted()) log::Guarded("An answer from outside can't be dealt with", call);
}

}  // namespace engine::MainThread
