#pragma once
#include "Activity/ChessMessages.h"
#include "Lifecycle/ActivityMessageFilter.h"

// The host's messages for the chess board.
class ChessActivityFilter final : public ActivityMessageFilter<ChessActivityMessage> {
public:
    using ActivityMessageFilter::ActivityMessageFilter;
};
