#include "AnimSequencer/Events/AuthoredEvent.h"

#include "AnimSequencer/Events/AuthoredOperations.h"
#include "Records/Record.h"
#include "Scene/SceneForms.h"

namespace {

struct AuthoredListener {
    Ref<SceneObject> Target;
    std::string Operation;
    Json With;
};

}  // namespace

void AuthoredEvent::Raise() const {
    const auto shared = _shared;  // a listener may replace this event
    for (const auto& listener : shared->Authored) listener();
    shared->Subscribed.Raise();
}

void JsonForm<AuthoredEvent>::Read(const Json& json, AuthoredEvent& event, const JsonPlace& place) {
    event = {};
    for (std::size_t index = 0; const Json& item : place.ItemsOf(json)) {
        const JsonPlace itemPlace(place, index++);
        AuthoredListener listener;
        ReadValue(item, listener, itemPlace);
        if (!listener.Target) JsonPlace(itemPlace, "target").Fail("the path of an object", item["target"]);
        event._shared->Authored.push_back(BindAuthoredOperation(listener.Operation, *listener.Target, listener.With, itemPlace));
    }
}
