#pragma once

// For whatever must not interrupt a conversation.
class IPostDialogueGate {
public:
    virtual ~IPostDialogueGate() = default;
    // From the start of a conversation, or of a screen that counts as one, until it is completed or cancelled.
    virtual bool IsDialogueGateActive() const = 0;
};
