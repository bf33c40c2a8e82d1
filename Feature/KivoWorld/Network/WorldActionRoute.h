#pragma once
#include "Korvalin/AbstractKorvalinRoute.h"
#include "PlayerState/ActionResponse.h"

#include <chrono>

// Something that the learner has done. The backend answers an id that comes again as it did the first time.
struct WorldAction {
    std::int64_t UserId = 0;
    std::string ActionId;
    std::string Type;  // "quest_accepted"
    std::chrono::system_clock::time_point ClientCreatedAt;
    Json Payload;

    // The members that every action's payload begins with.
    static Json BeginPayload(const std::string& timezone, const PlayerStateSnapshot& state);
};

class WorldActionRoute final : public AbstractKorvalinRoute<ActionResponse> {
public:
    explicit WorldActionRoute(WorldAction action) : _action(std::move(action)) {}
    ApiRouteDetails Details() const override;

private:
    const WorldAction _action;
};
