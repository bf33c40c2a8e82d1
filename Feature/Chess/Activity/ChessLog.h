/*
 * Gives the chess code one shared log channel, named Chess.
 */
#pragma once
#include "Logging/LoggerChannel.h"

inline const LoggerChannel ChessLog("Chess");
