#include "Account/AccountRoutes.h"

#include "Server/Learners.h"
#include "Server/RouteTable.h"

namespace {

Json UserRecord(std::int64_t id, const std::string& name) {
    return Json::Object{{"id", id},
                        {"username", name},
                        {"timezone", "Europe/Madrid"},
                        {"fromLanguage", "en"},
                        {"courses", Json::List{Json::Object{{"id", "es-en"},
                                                            {"title", "Spanish"},
                                                            {"learningLanguage", "es"},
                                                            {"fromLanguage", "en"},
                                                            {"xp", 120},
                                                            {"crowns", 3}}}}};
}

}  // namespace

void AddAccountRoutes(RouteTable& routes, Learners& learners) {
    // Anyone with a name and a password is let in, and gets a token for the calls that follow.
    routes.Add("POST", "/2023-05-23/login", Caller::Anybody, [&learners](const BackendCall& call) -> BackendAnswer {
        const Json login = Json::Parse(call.Body);
        const std::string& name = login["identifier"].Text();
        if (name.empty() || login["password"].Text().empty()) return {401, "The name or the password is missing"};
        const auto id = std::int64_t(std::hash<std::string>()(name) % 1'000'000) + 1;
        const std::string token = "session-of-" + std::to_string(id);
        learners.Add(id, token);
        BackendAnswer answer(UserRecord(id, name));
        answer.Headers.Set("jwt", token);
        return answer;
    });
    routes.Add("GET", "/2023-05-23/users/{0}", Caller::SameLearner,
               [](const BackendCall& call) -> BackendAnswer { return UserRecord(call.UserId, "Learner"); });
    routes.Add("POST", "/2023-05-23/ls/store", Caller::Learner, [](const BackendCall& call) -> BackendAnswer {
        const auto stored = std::int64_t(Json::Parse(call.Body)["payload"].Items().size());
        return Json(Json::Object{{"stored", stored}});
    });
}
