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

    static std::string ToWireTime(std::chrono::system_clock::time_point time);
    // The members that every action's payload begins with.
    static Json BeginPayload(const std::string& timezone, const PlayerStateSnapshot& state);
};

class WorldActionRoute final : public AbstractKorvalinRoute<ActionResponse> {
public:
    explicit WorldActionRoute(WorldAction action) : _action(std::move(action)) {}
    ApiRouteDetails Details() const override;
    ServiceRequestResult<ActionResponse> ParseResponse(int statusCode, const std::string& json) override;

private:
    const WorldAction _action;
};
