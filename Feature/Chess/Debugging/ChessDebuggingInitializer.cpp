#include "Debugging/ChessDebuggingInitializer.h"

#include "Activity/ChessLog.h"
#include "Debugging/ChessMessageLogger.h"
#include "Input/Clipboard.h"

std::vector<DebugAction> ChessDebugOptions::Actions() {
    return {{"Chess", "CopyMessagesLog", [this] { CopyMessagesLog(); }}};
}

void ChessDebugOptions::CopyMessagesLog() {
    const std::string log = _messageLogger.ToReadableOutput();
    _clipboard.Copy(log);
    ChessLog.Log("Copied log of length " + std::to_string(log.size()));
}

void ChessDebuggingInitializer::Initialize() {
    if (!_panel.IsInitialised()) return;
    _messageLogger.Enable();
    _panel.Add(_options);
}
