#include "World/WorldRoutes.h"

#include "Server/RouteTable.h"
#include "Storage/Files.h"
#include "World/DayBuilder.h"

#include <chrono>
#include <map>

#include <fmt/chrono.h>
#include <fmt/ranges.h>

namespace {

std::string Today() { return fmt::format("{:%Y-%m-%d}", std::chrono::system_clock::now()); }

// A new learner's state, with those members replaced that the chosen progress names.
Json PreparedState(const BackendSettings& settings) {
    auto state = Json::Parse(ReadFile(settings.Content / "PlayerState.json").value());
    const auto progress = Json::Parse(ReadFile(settings.Content / "Progress" / (settings.From + ".json")).value_or("{}"));
    for (const auto& [name, value] : progress.Members()) state.Set(name, value);
    return state;
}

}  // namespace

BackendAnswer AnswerWithDay(const std::filesystem::path& data, const std::vector<std::string>& folders, std::int64_t number) {
    const DayBuilder day(data, folders);
    if (!day.Problems().empty()) return {500, fmt::format("{}", fmt::join(day.Problems(), "\n"))};
    auto content = day.Content();
    content.Set("date", Today());
    content.Set("contentProgress", Json(content["contentProgress"]).Set("activeDayCount", number));
    return content;
}

void AddWorldRoutes(RouteTable& routes, const BackendSettings& settings) {
    const auto data = settings.Content;
    routes.Add("GET", "/v1/kivoworld/users/{0}/state", Caller::SameLearner, [settings](const BackendCall& call) -> BackendAnswer {
        auto state = PreparedState(settings);
        state.Set("userId", call.UserId);
        return state;
    });

    const auto daysPassed = std::make_shared<std::map<std::int64_t, std::int64_t>>();  // by learner
    routes.Add("POST", "/v1/kivoworld/content", Caller::Learner, [data, daysPassed](const BackendCall& call) {
        const auto day = (*daysPassed)[call.UserId] + 1;
        return AnswerWithDay(data, DayBuilder::FoldersOfDay(data, day), day);
    });
    routes.Add("POST", "/v1/kivoworld/debug/content/advance-day", Caller::Learner,
               [daysPassed](const BackendCall& call) -> BackendAnswer {
                   return Json(Json::Object{{"activeDayCount", ++(*daysPassed)[call.UserId] + 1}, {"activeLocalDate", Today()}});
               });
}
