#pragma once
#include "Dialogue/DialogueContent.h"

class DialogueManager;

// One running conversation. A surface shows Current, and after a line or a wait it calls Advance, after options Choose, until the
// end. The conversation also ends with its session, and when another one begins.
class [[nodiscard]] DialogueSession {
public:
    DialogueSession(DialogueManager& manager, int id, DialogueContent first);
    DialogueSession(DialogueSession&& other) noexcept;
    DialogueSession& operator=(DialogueSession&& other) noexcept;
    ~DialogueSession() { Cancel(); }

    const DialogueContent& Current() const { return *_current; }
    // Both run the script's commands, whose handlers may destroy, move or replace this session.
    DialogueContent Advance();
    DialogueContent Choose(int optionId);
    void Cancel();
    void Dispose() { Cancel(); }

private:
    Ref<DialogueManager> _manager;  // none after the conversation was cancelled
    int _id;
    std::shared_ptr<DialogueContent> _current;  // also held by a running Advance or Choose
};
