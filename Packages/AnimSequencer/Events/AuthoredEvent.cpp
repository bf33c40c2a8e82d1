/*
 * Rebuilds an event from its listeners in a scene file, each bound to its operation and owned by
 * its target.
 */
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

void JsonForm<AuthoredEvent>::Read(const Json& json, AuthoredEvent& event, const JsonPlace& place) {
    // Brings a new listener list, so reading again doesn't add to the old one, which earlier
    // copies still share.
    event = {};
    for (std::size_t index = 0; const Json& item : place.ItemsOf(json)) {
        const JsonPlace itemPlace(place, index++);
        AuthoredListener listener;
        ReadValue(item, listener, itemPlace);
        if (!listener.Target) JsonPlace(itemPlace, "target").Fail("the path of an object", item["target"]);
        event.Subscribe(*listener.Target, BindAuthoredOperation(listener.Operation, *listener.Target, listener.With, itemPlace));
    }
}
