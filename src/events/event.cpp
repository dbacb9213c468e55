#include "events/event.h"

#include <algorithm>
#include <stdexcept>

namespace GameEvent {

Invoke::Invoke(CallbackList& callbacks)
    : count(static_cast<int>(callbacks.callbacks.size())), list(callbacks), outer(callbacks.innermost) {
    list.innermost = this;
}

Invoke::~Invoke() {
    list.innermost = outer;
    if (!outer && !list.has_event) delete &list;
}

void Invoke::Remove(int index) {
    if (current >= index) --current;
    if (index < count) --count;
}

void CallbackList::Remove(CallbackBase& callback) {
    RemoveAt(static_cast<int>(std::find(callbacks.begin(), callbacks.end(), &callback) - callbacks.begin()));
}

void CallbackList::RemoveAt(int index) {
    for (Invoke* run = innermost; run; run = run->outer) run->Remove(index);
    CallbackBase* const callback = callbacks[index];
    callbacks.erase(callbacks.begin() + index);
    callback->Removed();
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
