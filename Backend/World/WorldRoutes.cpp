#include "World/WorldRoutes.h"

#include "Server/RouteTable.h"
#include "Storage/Files.h"
#include "World/DayBuilder.h"

#include <chrono>

#include <fmt/chrono.h>
#include <fmt/ranges.h>

namespace {

// Reads the files at each call, so that a day can be written while the world runs.
BackendAnswer GetContent(const std::filesystem::path& folder) {
    const DayBuilder day(folder);
    if (!day.Problems().empty()) return {500, fmt::format("{}", fmt::join(day.Problems(), "\n"))};
    auto content = day.Content();
    content.Set("date", fmt::format("{:%Y-%m-%d}", std::chrono::system_clock::now()));
    return content;
}

}  // namespace

void AddWorldRoutes(RouteTable& routes, const std::filesystem::path& data) {
    routes.Add("GET", "/v1/kivoworld/users/{0}/state", Caller::SameLearner, [data](const BackendCall& call) -> BackendAnswer {
        auto state = Json::Parse(ReadFile(data / "PlayerState.json").value());
        state.Set("userId", call.UserId);
        return state;
    });
    routes.Add("POST", "/v1/kivoworld/content", Caller::Learner,
               [data](const BackendCall&) { return GetContent(data / "Days" / "First"); });
}
