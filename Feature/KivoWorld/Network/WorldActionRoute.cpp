/*
 * Builds the PUT request that carries one action, reads its answer, and gives actions their time
 * format and their subject. The action's id is part of the path, so a repeated attempt addresses
 * the same action again.
 */
#include "Network/WorldActionRoute.h"

#include <fmt/chrono.h>

std::string WorldAction::ToWireTime(std::chrono::system_clock::time_point time) {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    // Rounding down keeps the fraction from being negative, even before 1970. A fraction of 0.125
    // s is 1250000 ticks and is written as ".1250000".
    const auto seconds = std::chrono::floor<std::chrono::seconds>(time);
    return fmt::format("{:%Y-%m-%dT%H:%M:%S}.{:07}+00:00", fmt::gmtime(std::chrono::system_clock::to_time_t(seconds)),
                       std::chrono::floor<Ticks>(time - seconds).count());
}

Json WorldAction::BeginPayload(const std::string& timezone, const PlayerStateSnapshot& state) {
    const auto profile = state.Profile.value_or(ProfileState());
    return Json::Object{{"timezone", timezone},
                        {"courseId", state.CourseId()},
                        {"learningLanguage", profile.LearningLanguage},
                        {"fromLanguage", profile.FromLanguage}};
}

// The queue sends one action per subject at a time. Gems have a subject each and don't wait for
// one another, actions with a questId share that of their quest instance, and others share one per
// type.
std::string WorldAction::Subject() const {
    if (Type.starts_with("gem")) return ActionId;
    return Payload["questId"].IsText() ? Payload["questId"].Print() + Payload["questInstanceId"].Print() : Type;
}

// A conflict is a refusal: the learner's progress has no room for the action.
ServiceRequestResult<ActionResponse> WorldActionRoute::ParseResponse(int statusCode, const std::string& json) {
    if (statusCode == 409) return ServiceRequestResult<ActionResponse>::Failure(NetworkClientError::RouteError, json);
    return AbstractKorvalinRoute::ParseResponse(statusCode, json);
}

ApiRouteDetails WorldActionRoute::Details() const {
    return {fmt::format("/v1/kivoworld/users/{}/actions/{}", _action.UserId, _action.ActionId),
            HttpMethod::PUT,
            ParameterEncoding::Json,
            {{"type", _action.Type}, {"clientCreatedAt", _action.ClientCreatedAt}, {"payload", _action.Payload}}};
}
