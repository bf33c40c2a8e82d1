// Offers the log of messages in the debug panel. Without the panel nothing is recorded.
#pragma once
#include "DebugPanel/DebugPanel.h"
#include "Injection/EntryPoints.h"
#include "Tasks/Living.h"

class ChessMessageLogger;
class Clipboard;

// The panel's entry for the message log. It keeps only references, so the logger and the clipboard
// must outlive it, and its action captures this, so the action must not be run after the container
// is gone.
class ChessDebugOptions final : public DebugOptionContainer {
public:
    ChessDebugOptions(ChessMessageLogger& messageLogger, Clipboard& clipboard)
        : _messageLogger(messageLogger), _clipboard(clipboard) {}
    std::vector<DebugAction> Actions() override;
    void CopyMessagesLog();

private:
    ChessMessageLogger& _messageLogger;
    Clipboard& _clipboard;
};

// Owns the options that it puts into the panel, and takes them out again in Dispose.
class ChessDebuggingInitializer final : public Living, public IInitializable {
public:
    ChessDebuggingInitializer(DebugPanel& panel, ChessMessageLogger& messageLogger, Clipboard& clipboard)
        : _panel(panel), _messageLogger(messageLogger), _options(messageLogger, clipboard) {}

    void Initialize() override;
    void Dispose() { _panel.Remove(_options); }

private:
    DebugPanel& _panel;
    ChessMessageLogger& _messageLogger;
    ChessDebugOptions _options;
};
