/*
 * Ties each path of the world to one WorldService method, handing over the caller's user id and,
 * where there is a body, the parsed JSON.
 */
#include "World/WorldRoutes.h"

#include "Server/RouteTable.h"
#include "World/WorldService.h"

// The handlers keep a reference to the service, so it has to outlive the routes.
void AddWorldRoutes(RouteTable& routes, WorldService& world) {
    routes.Add("GET", "/v1/kivoworld/users/{0}/state", Caller::SameLearner,
               [&world](const BackendCall& call) { return world.State(call.UserId); });
    // The second placeholder is the action's id, by which Act recognises a repeated request and
    // gives the earlier answer.
    routes.Add("PUT", "/v1/kivoworld/users/{0}/actions/{1}", Caller::SameLearner, [&world](const BackendCall& call) {
        return world.Act(call.UserId, call.Arguments.at(1), Json::Parse(call.Body));
    });
    routes.Add("POST", "/v1/kivoworld/content", Caller::Learner,
               [&world](const BackendCall& call) { return world.Content(call.UserId, Json::Parse(call.Body)); });
    routes.Add("POST", "/v1/kivoworld/debug/content", Caller::Learner,
               [&world](const BackendCall& call) { return world.ForcedContent(call.UserId, Json::Parse(call.Body)); });
    routes.Add("POST", "/v1/kivoworld/debug/content/advance-day", Caller::Learner,
               [&world](const BackendCall& call) { return world.AdvanceDay(call.UserId, Json::Parse(call.Body)); });
}
