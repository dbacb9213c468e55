#include "events/event.h"

#include <algorithm>
#include <stdexcept>

namespace GameEvent {

void CallbackList::Remove(CallbackBase& callback) {
    RemoveAt(static_cast<int>(std::find(callbacks.begin(), callbacks.end(), &callback) - callbacks.begin()));
}

void CallbackList::RemoveAt(int index) {
    for (Invoke* run = innermost; run; run = run->outer) run->Remove(index);
    CallbackBase* const callback = callbacks[index];
    callbacks.erase(callbacks.begin() + index);
    callback->event = nullptr;
    RetireUnlessRunning(*callback);
}

void CallbackList::RetireUnlessRunning(CallbackBase& callback) {
    for (Invoke* run = innermost; run; run = run->outer) {
        if (run->running == &callback) return;
    }
    callback.Retire();
}

CallbackList::~CallbackList() {
    // One at a time: what a function captured may disconnect others as it goes.
    while (!callbacks.empty()) RemoveAt(static_cast<int>(callbacks.size()) - 1);
}

void EventConnection::Disconnect() {
    if (callback && callback->event) callback->event->Remove(*callback);
}

void EventConnections::Add(EventConnection connection) {
    connections.push_back(std::move(connection));
}

void EventConnections::DisconnectAll() {
    for (EventConnection& connection : std::exchange(connections, {})) connection.Disconnect();
}

EventBase::~EventBase() {
    if (!list) return;
    list->has_event = false;
    if (!list->innermost) delete list;
}

EventConnection EventBase::add(CallbackBase* callback) {
    if (!list) list = new CallbackList;
    callback->event = list;
    list->callbacks.push_back(callback);
    return EventConnection(*callback);
}

void ThrowMissing(const char* parameter) {
    throw std::invalid_argument(parameter);
}

}  // namespace GameEvent
