/*
 * Keeps a rolling list of messages as JSON, each with its time since Initialize, and prints them
 * as text. Both Record methods go through Add, which does nothing until Enable has been called.
 */
#include "Debugging/ChessMessageLogger.h"

#include "Loop/Clocks.h"
#include "Records/Record.h"

#include <fmt/format.h>

void ChessMessageLogger::Initialize() { _startupTime = _clocks.Real(); }

template <class Message>
void ChessMessageLogger::Add(RecordDirection direction, const Message& message) {
    if (!_enabled) return;
    _records.push_back({direction, _clocks.Real() - _startupTime, ToJson(message, Dialect::Bridge)});
    // One goes for each that comes: the 301st record pushes out the oldest, and 300 remain.
    if (_records.size() > MaxRecords) _records.pop_front();
}

void ChessMessageLogger::RecordIncomingMessage(const BridgeMessage::Generic& message) { Add(RecordDirection::Incoming, message); }
void ChessMessageLogger::RecordOutgoingMessage(const ChessActivityCommand& message) { Add(RecordDirection::Outgoing, message); }

std::string ChessMessageLogger::ToReadableOutput() const {
    std::string output;
    for (const auto& [direction, time, payload] : _records)
        output += fmt::format("{} | {} | {}\n", direction == RecordDirection::Incoming ? "▶ Incoming" : "◀ Outgoing", time,
                              payload.Print());
    return output;
}
