// Offers the log of messages in the debug panel. Without the panel nothing is recorded.
#pragma once
#include "DebugPanel/DebugPanel.h"
#include "Injection/EntryPoints.h"
#include "Tasks/Living.h"

class ChessMessageLogger;
class Display;

class ChessDebugOptions final : public DebugOptionContainer {
public:
    ChessDebugOptions(ChessMessageLogger& messageLogger, Display& display) : _messageLogger(messageLogger), _display(display) {}
    std::vector<DebugAction> Actions() override;

private:
    void CopyMessagesLog();

    ChessMessageLogger& _messageLogger;
    Display& _display;
};

class ChessDebuggingInitializer final : public Living, public IInitializable {
public:
    ChessDebuggingInitializer(DebugPanel& panel, ChessMessageLogger& messageLogger, Display& display)
        : _panel(panel), _messageLogger(messageLogger), _options(messageLogger, display) {}

    void Initialize() override;
    void Dispose() { _panel.Remove(_options); }

private:
    DebugPanel& _panel;
    ChessMessageLogger& _messageLogger;
    ChessDebugOptions _options;
};
