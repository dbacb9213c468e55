/*
 * Reads assets on worker threads and keeps one slot for each pair of reader and address, so that
 * requests for the same thing share one reading. A request queues its slot; a worker reads it, or
 * the thread that needs it at once does. ShowResults, on the main thread, settles a request when
 * its asset and everything that asset needs have been read or have failed. The store's mutex
 * guards the slots' states and the queue, while needs and running requests belong to the main
 * thread.
 */
#include "engine/assets/assets.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <set>
#include <stdexcept>
#include <thread>
#include <utility>

#include "engine/base/log.h"

namespace engine {
namespace detail {

/// One address as one kind: from the first request until nobody uses it any more.
struct AssetSlot {
    // A slot only moves forward and never leaves Read or Broken. Another try after a failure gets
    // a new slot from find_slot.
    enum class State { Waiting, Reading, Read, Broken };

    AssetSlot(const AssetReader& its_reader, std::string_view its_address)
        : reader(its_reader), address(its_address) {}

    // Its address is half of the key in the store, so a reader has to outlive its slots.
    const AssetReader& reader;
    std::string address;

    // These belong to the store's mutex.
    State state = State::Waiting;
    std::shared_ptr<const void> asset;
    std::string error;
    // Keeps a failure from being logged twice, and tells find_slot that it may be tried again.
    bool reported = false;
    const AssetSlot* waits_for = nullptr;  // what its reading has asked for

    // These belong to the main thread.
    bool needs_known = false;
    std::vector<std::shared_ptr<AssetSlot>> needs;

    // Call it without the lock and only after a successful reading: the reader's needs end in
    // find_slot, which takes the mutex and queues whatever is new.
    void FindNeeds() {
        if (needs_known) return;
        needs_known = true;
        if (!reader.needs) return;
        AssetNeeds found;
        reader.needs(asset.get(), found);
        needs = std::move(found.slots);
    }
};

}  // namespace detail

namespace {

using detail::AssetReader;
using detail::AssetRequest;
using detail::AssetSlot;
using State = AssetSlot::State;
using Slot = std::shared_ptr<AssetSlot>;

// Transparent, so that the map can be searched with a string_view without building a string.
// std::less gives unrelated pointers a dependable order, which a plain < doesn't promise.
struct SlotOrder {
    using is_transparent = void;
    bool operator()(const auto& a, const auto& b) const {
        if (a.first != b.first) return std::less<>()(a.first, b.first);
        return std::string_view(a.second) < std::string_view(b.second);
    }
};

struct Store {
    std::mutex mutex;
    // Workers wait here for the queue, wait_for for one slot and FinishAll for silence, so every
    // change has to wake all of them. The _any kind is needed for waiting with a stop token.
    std::condition_variable_any changed;
    std::map<std::pair<const AssetReader*, std::string>, Slot, SlotOrder> slots;
    std::deque<Slot> queue;
    // A slot leaves the queue before it is read, so an empty queue alone doesn't mean that the
    // work is done.
    int reading = 0;
    std::filesystem::path folder = "data";

    // Main thread only.
    std::vector<std::shared_ptr<AssetRequest>> running;
    bool holds_back = false;

    std::vector<std::jthread> workers;  // last, so that they end first
};

Store& store() {
    static Store only;
    return only;
}

/// What this thread is reading just now; null on the main thread unless it waits for a result.
thread_local AssetSlot* own_slot = nullptr;

AssetFile locate(const AssetSlot& slot) {
    AssetFile file;
    const std::size_t bracket = slot.address.find('[');
    file.address = slot.address.substr(0, bracket);
    // In ui/icons[star] the bracket is at 8 and the size is 14, so the part has 14 - 8 - 2 = 4
    // letters: star.
    if (bracket != std::string::npos)
        file.part = slot.address.substr(bracket + 1, slot.address.size() - bracket - 2);
    // The order of the extensions decides when several files fit; the first one found wins.
    for (const std::string_view extension : slot.reader.extensions) {
        const auto path = store().folder / (file.address + std::string(extension));
        if (!std::filesystem::is_regular_file(path)) continue;
        file.path = path.generic_string();
        return file;
    }
    throw std::runtime_error("no such file");
}

/// Called with the lock held and the slot still waiting.
void read_slot(std::unique_lock<std::mutex>& lock, AssetSlot& slot) {
    // Set before the lock is let go, so that no other thread starts on the same slot.
    slot.state = State::Reading;
    ++store().reading;
    lock.unlock();
    // Readings can nest on one thread when a reader asks for another asset; the outer slot is put
    // back afterwards.
    AssetSlot* const outer = std::exchange(own_slot, &slot);
    std::shared_ptr<const void> asset;
    std::string error;
    try {
        asset = slot.reader.read(locate(slot));
        if (!asset) error = "it can't be read";
    } catch (const std::exception& thrown) {
        error = thrown.what();
    }
    own_slot = outer;
    lock.lock();
    --store().reading;
    slot.state = asset ? State::Read : State::Broken;
    slot.asset = std::move(asset);
    slot.error = std::move(error);
    store().changed.notify_all();
}

void work(const std::stop_token& stop) {
    Store& all = store();
    std::unique_lock lock(all.mutex);
    while (true) {
        // The wait answers false when it is stopped with an empty queue. The second test ends the
        // worker even if there is still work queued.
        if (!all.changed.wait(lock, stop, [&] { return !all.queue.empty(); }) || stop.stop_requested())
            return;
        const Slot slot = std::move(all.queue.front());
        all.queue.pop_front();
        // wait_for may have read the slot already and leaves it in the queue, so it can turn up
        // here finished or in progress.
        if (slot->state == State::Waiting)
            read_slot(lock, *slot);
        else
            all.changed.notify_all();  // somebody may wait for the end of the queue
    }
}

// Explicit requests try a reported failure again. Needs and Use accept it, or a broken file would
// be read anew at every use.
enum class AfterFailure { TryAgain, Accept };

/// The slot of an address, which is queued for reading if it is new.
Slot find_slot(const AssetReader& reader, std::string_view address, AfterFailure after_failure) {
    Store& all = store();
    const std::lock_guard lock(all.mutex);
    const auto found = all.slots.find(std::pair(&reader, address));
    if (found != all.slots.end()) {
        const AssetSlot& slot = *found->second;
        if (after_failure == AfterFailure::Accept || slot.state != State::Broken || !slot.reported)
            return found->second;
        // Only the map forgets the old slot; requests that hold it keep their failure.
        all.slots.erase(found);
    }
    const auto slot = std::make_shared<AssetSlot>(reader, address);
    all.slots.emplace(std::pair(&reader, slot->address), slot);
    all.queue.push_back(slot);
    if (all.workers.empty()) {
        // Gives 1 to 4 workers and leaves a core to the main thread: 2 cores make 1 worker, 8 make
        // 4. An unknown count is 0 and makes 1.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
        for (unsigned i = 0; i < count; ++i) all.workers.emplace_back(work);
    }
    all.changed.notify_all();
    return slot;
}

State state_of(const AssetSlot& slot) {
    const std::lock_guard lock(store().mutex);
    return slot.state;
}

// Marks the slot under the lock but logs outside it, so that only one caller logs and nobody waits
// for the log.
void report(AssetSlot& slot) {
    {
        const std::lock_guard lock(store().mutex);
        if (slot.state != State::Broken || slot.reported) return;
        slot.reported = true;
    }
    log::Error(slot.address + ": " + slot.error);
}

/// Reads it here unless a worker is at it already.
void wait_for(AssetSlot& slot) {
    Store& all = store();
    std::unique_lock lock(all.mutex);
    if (own_slot) {
        // If A is being read and waits for B, and B now asks for A, the chain runs from A to B,
        // the slot of this thread. Without the exception both would wait for ever. Search and
        // entry happen under one lock, so two threads can't miss each other.
        for (const AssetSlot* at = &slot; at; at = at->waits_for)
            if (at == own_slot) throw std::runtime_error("it needs itself, by way of " + slot.address);
        own_slot->waits_for = &slot;
    }
    // Reading it here, not waiting for a worker, keeps things moving even when all workers wait
    // for other assets themselves.
    if (slot.state == State::Waiting) read_slot(lock, slot);
    all.changed.wait(lock, [&] { return slot.state != State::Reading; });
    if (own_slot) own_slot->waits_for = nullptr;
}

/// Whether it and everything it needs have been read, successfully or not. Needs may go in circles.
bool is_complete(const Slot& slot, std::set<const AssetSlot*>& seen) {
    // A slot met before counts as complete, which ends circles; its true answer comes from the
    // first visit.
    if (!seen.insert(slot.get()).second) return true;
    const State state = state_of(*slot);
    if (state == State::Broken) report(*slot);
    if (state != State::Read) return state == State::Broken;
    slot->FindNeeds();
    bool complete = true;
    // No short cut with &&: visiting every need finds and queues the next needs at once, even
    // while an earlier one is still being read.
    for (const Slot& need : slot->needs) complete &= is_complete(need, seen);
    return complete;
}

void complete_slot(const Slot& slot, std::set<const AssetSlot*>& seen) {
    if (!seen.insert(slot.get()).second) return;
    wait_for(*slot);
    // Inside a reader only the asset itself is waited for, as needs belong to the main thread.
    if (own_slot) return;
    report(*slot);
    if (state_of(*slot) != State::Read) return;
    slot->FindNeeds();
    for (const Slot& need : slot->needs) complete_slot(need, seen);
}

std::shared_ptr<const void> complete_now(const Slot& slot) {
    std::set<const AssetSlot*> seen;
    complete_slot(slot, seen);
    return slot->asset;
}

// Only for a finished slot. A broken need doesn't fail the request; its own asset alone decides.
void show(AssetRequest& request) {
    request.asset = request.slot->asset;
    request.status = request.asset ? LoadStatus::Done : LoadStatus::Failed;
}

// maps/town and maps itself are below maps, maps2/town is not.
bool is_below(std::string_view address, std::string_view folder) {
    return address.starts_with(folder) && (address.size() == folder.size() || address[folder.size()] == '/');
}

/// Takes the running requests below an address out of the list.
std::vector<std::shared_ptr<AssetRequest>> take_running(std::string_view address) {
    auto& running = store().running;
    const auto middle = std::stable_partition(running.begin(), running.end(), [&](const auto& request) {
        return !is_below(request->address, address);
    });
    std::vector<std::shared_ptr<AssetRequest>> taken(middle, running.end());
    running.erase(middle, running.end());
    return taken;
}

}  // namespace

namespace detail {

std::shared_ptr<AssetRequest> Request(const AssetReader& reader, std::string_view address) {
    auto request = std::make_shared<AssetRequest>(std::string(address),
                                                  find_slot(reader, address, AfterFailure::TryAgain));
    // Even an asset that has long been read goes through the list, so its status changes in
    // ShowResults and not here.
    store().running.push_back(request);
    return request;
}

std::vector<std::shared_ptr<AssetRequest>> RequestAll(const AssetReader& reader, std::string_view label) {
    namespace fs = std::filesystem;
    std::vector<std::string> paths;
    std::error_code error;
    // With the error code a missing folder gives an empty loop instead of an exception.
    for (const auto& entry : fs::recursive_directory_iterator(store().folder / label, error)) {
        const std::string extension = entry.path().extension().string();
        if (entry.is_regular_file() &&
            std::ranges::find(reader.extensions, extension) != reader.extensions.end())
            paths.push_back(entry.path().lexically_relative(store().folder).generic_string());
    }
    // Directories come in no fixed order; sorting makes the requests the same everywhere.
    std::ranges::sort(paths);
    std::vector<std::shared_ptr<AssetRequest>> requests;
    for (const std::string& path : paths)
        requests.push_back(Request(reader, path.substr(0, path.rfind('.'))));
    // An empty result still yields one request, which fails and is logged like others. Its slot
    // isn't in the map, so the next call looks at the folder afresh.
    if (requests.empty()) {
        const auto missing = std::make_shared<AssetSlot>(reader, label);
        missing->state = State::Broken;
        missing->error = "nothing is in it";
        requests.push_back(std::make_shared<AssetRequest>(std::string(label), missing));
        store().running.push_back(requests.back());
    }
    return requests;
}

std::shared_ptr<const void> LoadNow(const AssetReader& reader, std::string_view address) {
    const Slot slot = find_slot(reader, address, AfterFailure::TryAgain);
    const auto asset = complete_now(slot);
    // Inside a reader the exception breaks the outer asset with the same error. On the main thread
    // the caller gets null, and the failure has been logged.
    if (!asset && own_slot) throw std::runtime_error(slot->error);
    return asset;
}

std::shared_ptr<const void> Use(const AssetReader& reader, std::string_view address) {
    const Slot slot = find_slot(reader, address, AfterFailure::Accept);
    const State state = state_of(*slot);
    if (state != State::Read && state != State::Broken) complete_now(slot);
    // Needed for calls from a reader, where complete_slot leaves before it reports.
    report(*slot);
    return slot->asset;
}

}  // namespace detail

void AssetNeeds::add(const detail::AssetReader& reader, std::string_view address) {
    slots.push_back(find_slot(reader, address, AfterFailure::Accept));
}

std::string AssetFile::Read() const {
    std::ifstream file(path, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(file), {});
    // Tested after reading, yet it catches a file that didn't open: the buffer iterators leave the
    // stream's state alone, so reaching the end is no failure.
    if (!file) throw std::runtime_error("it can't be read");
    return bytes;
}

std::shared_ptr<std::string> AssetKind<std::string>::Read(const AssetFile& file) {
    return std::make_shared<std::string>(file.Read());
}

std::shared_ptr<XmlNode> AssetKind<XmlNode>::Read(const AssetFile& file) {
    XmlError error;
    auto root = ParseXml(file.Read(), error);
    // read_slot catches this and keeps the message as the slot's error.
    if (!root) throw std::runtime_error(error.Message());
    return std::make_shared<XmlNode>(std::move(*root));
}

namespace Assets {

void Reset() {
    Store& all = store();
    // Stops and joins the threads, after any reading in progress has ended. It must come first,
    // since the rest changes the store without the lock. The next new slot starts workers again.
    all.workers.clear();
    for (const auto& [key, slot] : all.slots) slot->needs.clear();  // they may go in circles
    all.slots.clear();
    all.queue.clear();
    all.running.clear();
    all.holds_back = false;
    all.folder = "data";
}

void SetFolder(std::string_view path) {
    const std::lock_guard lock(store().mutex);
    store().folder = path;
}

void ShowResults() {
    Store& all = store();
    if (all.holds_back || all.running.empty()) return;
    // Looking for needs runs the readers' code, which may add requests. They land in the emptied
    // list, and the unfinished older ones go back in front of them.
    const auto requests = std::exchange(all.running, {});
    std::vector<std::shared_ptr<AssetRequest>> still_running;
    for (const auto& request : requests) {
        // Fresh for each request: a slot that is still being read but was seen for an earlier one
        // would otherwise count as complete.
        std::set<const AssetSlot*> seen;
        if (is_complete(request->slot, seen))
            show(*request);
        else
            still_running.push_back(request);
    }
    all.running.insert(all.running.begin(), still_running.begin(), still_running.end());
}

void ReleaseUnused() {
    Store& all = store();
    const std::lock_guard lock(all.mutex);
    std::vector<AssetSlot*> used;
    // The slot's own pointer counts as 1, so more means that somebody outside holds the asset. A
    // broken slot has none and goes, unless a request or a kept slot still needs it.
    for (const auto& [key, slot] : all.slots)
        if (slot->state == State::Waiting || slot->state == State::Reading || slot->asset.use_count() > 1)
            used.push_back(slot.get());
    for (const auto& request : all.running) used.push_back(request->slot.get());
    std::set<const AssetSlot*> kept;
    while (!used.empty()) {
        AssetSlot* const slot = used.back();
        used.pop_back();
        if (!kept.insert(slot).second) continue;
        for (const Slot& need : slot->needs) used.push_back(need.get());
    }
    std::erase_if(all.slots, [&](const auto& entry) {
        if (kept.contains(entry.second.get())) return false;
        // Slots that need each other would keep themselves alive after leaving the map.
        entry.second->needs.clear();
        return true;
    });
}

void FinishAll() {
    Store& all = store();
    // Showing results can discover needs and queue them, so one round may not be enough. While
    // results are held back the list never empties, hence the second condition.
    do {
        {
            std::unique_lock lock(all.mutex);
            all.changed.wait(lock, [&] { return all.queue.empty() && all.reading == 0; });
        }
        ShowResults();
    } while (!all.running.empty() && !all.holds_back);
}

// Reading goes on meanwhile; only ShowResults pauses. Finish and Fail still work and settle single
// requests.
void HoldBack(bool on) {
    store().holds_back = on;
}

void Finish(std::string_view address) {
    // The requests leave the list first, so ShowResults won't settle them a second time.
    for (const auto& request : take_running(address)) {
        complete_now(request->slot);
        show(*request);
    }
}

void Fail(std::string_view address) {
    for (const auto& request : take_running(address)) {
        // Only the request fails; its slot stays in the store, and its reading carries on.
        request->status = LoadStatus::Failed;
        log::Error(request->address + ": failed as a test asked for");
    }
}

}  // namespace Assets
}  // namespace engine
