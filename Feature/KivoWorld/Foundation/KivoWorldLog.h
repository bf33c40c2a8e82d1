#pragma once
#include "Logging/LoggerChannel.h"

// The world's log: KivoWorldLog.Error("…").
inline const LoggerChannel KivoWorldLog("KivoWorld");
