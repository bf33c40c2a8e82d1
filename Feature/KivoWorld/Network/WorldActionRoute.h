#pragma once
#include "Korvalin/AbstractKorvalinRoute.h"
#include "PlayerState/ActionResponse.h"

#include <chrono>

// Something that the backend has to hear of. It answers an id that comes again as it did the first time.
struct WorldAction {
    std::int64_t UserId = 0;
    std::string ActionId;
    std::string Type;             // "quest_accepted"
    std::string ClientCreatedAt;  // "2026-12-26T09:30:05.1250000+00:00"
    Json Payload;
    std::string FailsSince = {};  // when the backend first had nothing but errors for it in a whole visit

    static std::string ToWireTime(std::chrono::system_clock::time_point time);
    // The members that every action's payload begins with.
    static Json BeginPayload(const std::string& timezone, const PlayerStateSnapshot& state);
    // Actions about the same thing keep their order.
    std::string Subject() const;
};

class WorldActionRoute final : public AbstractKorvalinRoute<ActionResponse> {
public:
    WorldActionRoute(WorldAction action, float timeoutSeconds) : _action(std::move(action)), _timeoutSeconds(timeoutSeconds) {}
    ApiRouteDetails Details() const override;
    std::optional<float> TimeoutSeconds() const override { return _timeoutSeconds; }
    ServiceRequestResult<ActionResponse> ParseResponse(int statusCode, const std::string& json) override;

private:
    const WorldAction _action;
    const float _timeoutSeconds;
};
