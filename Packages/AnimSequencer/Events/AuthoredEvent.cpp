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
    const auto shared = _shared;                 // a listener may replace this event
    if (const auto authored = shared->Authored)  // or remove the listeners
        for (const auto& listener : *authored) listener();
    shared->Subscribed.Raise();
}

void AuthoredEvent::RemoveAllListeners() {
    _shared->Authored = nullptr;
    _shared->Subscribed.Clear();
}

void JsonForm<AuthoredEvent>::Read(const Json& json, AuthoredEvent& event, const JsonPlace& place) {
    std::vector<std::function<void()>> authored;
    for (std::size_t index = 0; const Json& item : place.ItemsOf(json)) {
        const JsonPlace itemPlace(place, index++);
        AuthoredListener listener;
        ReadValue(item, listener, itemPlace);
        if (!listener.Target) JsonPlace(itemPlace, "target").Fail("the path of an object", item["target"]);
        authored.push_back(BindAuthoredOperation(listener.Operation, *listener.Target, listener.With, itemPlace));
    }
    event = {};
    event._shared->Authored = std::make_shared<const std::vector<std::function<void()>>>(std::move(authored));
}
