// Keeps the last messages to and from the host, for developers who open the debug panel.
#pragma once
#include "Activity/ChessCommands.h"
#include "Bridge/BridgeMessage.h"
#include "Injection/EntryPoints.h"
#include "Tasks/Living.h"

#include <deque>
#include <string>

class Clocks;

class ChessMessageLogger final : public Living, public IInitializable {
public:
    explicit ChessMessageLogger(const Clocks& clocks) : _clocks(clocks) {}

    void Initialize() override;
    void Dispose() { _records.clear(); }
    void Enable() { _enabled = true; }

    void RecordIncomingMessage(const BridgeMessage::Generic& message);
    void RecordOutgoingMessage(const ChessActivityCommand& message);

    // A line for each message, oldest first.
    std::string ToReadableOutput() const;

private:
    static constexpr std::size_t MaxRecords = 300;
    enum class RecordDirection { Incoming, Outgoing };
    struct Record {
        RecordDirection Direction;
        double Time;  // seconds since the activity began
        Json Payload;
    };
    template <class Message>
    void Add(RecordDirection direction, const Message& message);

    const Clocks& _clocks;
    double _startupTime = 0;
    std::deque<Record> _records;
    bool _enabled = false;
};
