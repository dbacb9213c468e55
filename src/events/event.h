#pragma once

#include <vector>

#include "events/callback.h"

/// How the game's parts tell each other what happened. The owner keeps an `EventInvoker` and runs it;
/// everybody else sees it as an `Event` and connects functions to it. All of it belongs to the main thread.
namespace GameEvent {

/// Handle of one connected callback. Copies stand for the same one; dropping them leaves it connected.
class EventConnection {
public:
    EventConnection() = default;
    explicit EventConnection(CallbackBase& connected) : callback(&connected) { callback->Hold(); }
    EventConnection(const EventConnection& other) : callback(other.callback) {
        if (callback) callback->Hold();
    }
    EventConnection(EventConnection&& other) noexcept : callback(std::exchange(other.callback, nullptr)) {}
    EventConnection& operator=(EventConnection other) noexcept {
        std::swap(callback, other.callback);
        return *this;
    }
    ~EventConnection() {
        if (callback) callback->Release();
    }

    bool IsValid() const { return callback && callback->event && callback->event->has_event; }
    void Disconnect();

    /// A muted callback keeps its place in the order.
    bool Enabled() const { return callback && callback->enabled; }
    void SetEnabled(bool enabled) {
        if (callback) callback->enabled = enabled;
    }

private:
    CallbackBase* callback = nullptr;
};

/// All connections of one listener. They end with it.
class EventConnections {
public:
    EventConnections() = default;
    EventConnections(const EventConnections&) = delete;
    EventConnections& operator=(const EventConnections&) = delete;
    ~EventConnections() { DisconnectAll(); }

    void Add(EventConnection connection);
    void DisconnectAll();

    /// Connections that ended one by one still count, until `DisconnectAll`.
    bool Empty() const { return connections.empty(); }

private:
    std::vector<EventConnection> connections;
};

class EventBase {
public:
    EventBase(const EventBase&) = delete;
    EventBase& operator=(const EventBase&) = delete;

    /// Running a disabled event does nothing.
    bool Enabled() const { return enabled; }
    void SetEnabled(bool value) { enabled = value; }

    /// Muted callbacks count.
    bool Empty() const { return !list || list->callbacks.empty(); }

    /// Removes the first callback with this function: a free function or an `EventDelegate`.
    template <class Function>
    bool Disconnect(const Function& function) {
        static_assert(kHasIdentity<std::decay_t<Function>>,
                      "a lambda can only be disconnected by its connection");
        const std::decay_t<Function> wanted = function;
        const int count = list ? static_cast<int>(list->callbacks.size()) : 0;
        for (int i = 0; i < count; ++i) {
            if (!list->callbacks[i]->Equals(wanted)) continue;
            list->RemoveAt(i);
            return true;
        }
        return false;
    }

protected:
    constexpr EventBase() = default;
    ~EventBase();

    EventConnection add(CallbackBase* callback);

    CallbackList* list = nullptr;  // made for the first callback: most events of a scene never get one
    bool enabled = true;
};

[[noreturn]] void ThrowMissing(const char* parameter);

/// What listeners see of an event.
template <class... Args>
class Event : public EventBase {
public:
    /// `function` takes the event's first arguments, as many as it likes, then the bound values. A bound
    /// value gives way to the event's argument in its place when all types up to there are equal.
    template <class Function, class... Bound>
    EventConnection Connect(Function function,
                            Bound... bound) requires(!std::is_same_v<Function, EventConnections>) {
        if (IsMissing(function)) ThrowMissing("EventDelegate");
        return add(
            new Callback<TypeList<Args...>, Function, Bound...>(std::move(function), std::move(bound)...));
    }

    template <class Function, class... Bound>
    EventConnection Connect(EventConnections& connections, Function function, Bound... bound) {
        EventConnection connection = Connect(std::move(function), std::move(bound)...);
        connections.Add(connection);
        return connection;
    }

protected:
    constexpr Event() = default;
    ~Event() = default;
};

/// The owner's side of an event.
template <class... Args>
class EventInvoker : public Event<Args...> {
public:
    constexpr EventInvoker() = default;

    /// Calls everything connected at this moment, in the order of connecting. Callbacks may connect,
    /// disconnect, run the event again or destroy it. The arguments are copies, since the first callback may
    /// end their source.
    void Run(Args... args) {
        if (!this->enabled || !this->list) return;
        CallbackList& callbacks = *this->list;  // the event itself may be gone after the first callback
        for (Invoke run(callbacks); run.current < run.count; ++run.current) {
            auto& callback = static_cast<CallbackOf<Args...>&>(*callbacks.callbacks[run.current]);
            if (!callback.enabled) continue;
            const Invoke::Call call(run, callback);
            callback.Run(args...);
        }
    }
};

}  // namespace GameEvent
