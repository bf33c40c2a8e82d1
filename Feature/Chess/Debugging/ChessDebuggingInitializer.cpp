/*
 * Once the debug panel is initialised, turns on the recording of messages and adds an action that
 * copies the log to the clipboard.
 */
#include "Debugging/ChessDebuggingInitializer.h"

#include "Activity/ChessLog.h"
#include "Debugging/ChessMessageLogger.h"
#include "Input/Clipboard.h"

#include <algorithm>

std::vector<DebugAction> ChessDebugOptions::Actions() {
    return {{"Chess", "CopyMessagesLog", [this] { CopyMessagesLog(); }}};
}

void ChessDebugOptions::CopyMessagesLog() {
    const std::string log = _messageLogger.ToReadableOutput();
    _clipboard.Copy(log);
    // Skips UTF-8 continuation bytes, whose top bits are 10: the arrow "▶" has three bytes and
    // counts once.
    const auto length = std::ranges::count_if(log, [](char byte) { return (byte & 0xC0) != 0x80; });  // in characters
    ChessLog.Log("Copied log of length " + std::to_string(length));
}

void ChessDebuggingInitializer::Initialize() {
    if (!_panel.IsInitialised()) return;
    _messageLogger.Enable();
    _panel.Add(_options);
}
