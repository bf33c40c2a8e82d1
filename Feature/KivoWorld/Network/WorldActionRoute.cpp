#include "Network/WorldActionRoute.h"

#include <fmt/chrono.h>

namespace {

// "2026-12-26T09:30:05.1250000+00:00"
std::string ToRoundTripText(std::chrono::system_clock::time_point time) {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    const auto seconds = std::chrono::floor<std::chrono::seconds>(time);
    return fmt::format("{:%Y-%m-%dT%H:%M:%S}.{:07}+00:00", fmt::gmtime(std::chrono::system_clock::to_time_t(seconds)),
                       std::chrono::floor<Ticks>(time - seconds).count());
}

}  // namespace

Json WorldAction::BeginPayload(const std::string& timezone, const PlayerStateSnapshot& state) {
    const auto profile = state.Profile.value_or(ProfileState());
    return Json::Object{{"timezone", timezone},
                        {"courseId", state.CourseId()},
                        {"learningLanguage", profile.LearningLanguage},
                        {"fromLanguage", profile.FromLanguage}};
}

ApiRouteDetails WorldActionRoute::Details() const {
    return {
        fmt::format("/v1/kivoworld/users/{}/actions/{}", _action.UserId, _action.ActionId),
        HttpMethod::PUT,
        ParameterEncoding::Json,
        {{"type", _action.Type}, {"clientCreatedAt", ToRoundTripText(_action.ClientCreatedAt)}, {"payload", _action.Payload}}};
}
