#pragma once
#include "Messaging/Event.h"
#include "Records/JsonForm.h"

#include <memory>

// An event whose listeners can stand in a scene file. Each names an object, an operation and, if that takes one, a constant:
//
//   "onFinish": [{"target": "../Panel", "operation": "FlowTransition.SetActive", "with": false}]
//
// AuthoredOperations.cpp lists the operations. The file's listeners run first, then those that code has subscribed.
// A copy is the same event.
class AuthoredEvent {
public:
    Subscription Subscribe(const Living& owner, std::function<void()> listener) {
        return _listeners->Subscribe(owner, std::move(listener));
    }
    void Raise() const {
        const auto listeners = _listeners;  // one of them may replace this event
        listeners->Raise();
    }
    void RemoveAllListeners() { _listeners->Clear(); }  // the file's too

private:
    std::shared_ptr<Event<>> _listeners = std::make_shared<Event<>>();
};

template <>
struct JsonForm<AuthoredEvent> {
    static void Read(const Json& json, AuthoredEvent& event, const JsonPlace& place);
    static Json Write(const AuthoredEvent&, Dialect) { return {}; }
};
