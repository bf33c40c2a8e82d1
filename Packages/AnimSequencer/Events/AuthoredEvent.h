#pragma once
#include "Messaging/Event.h"
#include "Records/JsonForm.h"

#include <memory>
#include <vector>

// An event whose listeners can stand in a scene file. Each names an object, an operation and, if that takes one, a constant:
//
//   "onFinish": [{"target": "../Panel", "operation": "FlowTransition.SetActive", "with": false}]
//
// AuthoredOperations.cpp lists the operations. The file's listeners run first, then those that code has subscribed.
// A copy is the same event.
class AuthoredEvent {
public:
    Subscription Subscribe(const Living& owner, std::function<void()> listener) {
        return _shared->Subscribed.Subscribe(owner, std::move(listener));
    }
    void Raise() const;
    void RemoveAllListeners();  // the file's too

private:
    friend struct JsonForm<AuthoredEvent>;
    struct Shared {
        std::shared_ptr<const std::vector<std::function<void()>>> Authored;
        Event<> Subscribed;
    };

    std::shared_ptr<Shared> _shared = std::make_shared<Shared>();
};

template <>
struct JsonForm<AuthoredEvent> {
    static void Read(const Json& json, AuthoredEvent& event, const JsonPlace& place);
    static Json Write(const AuthoredEvent&, Dialect) { return {}; }
};
